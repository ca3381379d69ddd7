// Copies described values field by field.
#pragma once

#include "runtime/scene/describe.hpp"

#include <functional>

namespace rt {

// Says what a copied reference points at: the counterpart in the copied tree, or the same target when it is
// outside.
using Remap = std::function<Entity*(Entity*)>;

// `from` and `to` are two values of the record's type.
void CopyFields(const Record& record, void* from, void* to, const Remap& remap);
void CopyValue(const Kind& kind, void* from, void* to, const Remap& remap);

} // namespace rt
