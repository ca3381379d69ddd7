// What a damaged text still tells of a list of records that ToJson wrote on one line.
#pragma once

#include "runtime/scene/kind.hpp"

#include <string_view>
#include <vector>

namespace rt {

// The entries, found by how each begins. None when the text was cut off: then most of it may be missing.
std::vector<std::string_view> FindJsonEntries(std::string_view list, const Kind& entry);
// What can't be read of an entry keeps its default; a wrong byte in a text or number stays in it.
void ReadJsonRest(std::string_view text, const Kind& entry, void* value);

} // namespace rt
