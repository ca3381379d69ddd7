// Single values as XML writes them.
#pragma once

#include "runtime/scene/kind.hpp"

#include <string>
#include <string_view>

namespace rt {

std::string XmlScalar(const Kind& kind, void* value);
// False when the text is no such value; the value then stays as it was.
bool ReadXmlScalar(std::string_view text, const Kind& kind, void* value);

// Element name of a list's entry: int, string, the record's own name.
std::string XmlTypeName(const Kind& kind);

} // namespace rt
