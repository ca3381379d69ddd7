// Colours as texts: "#RRGGBB", or "#RRGGBBAA" when not opaque.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>
#include <string>
#include <string_view>

namespace rt {

std::optional<Colour> ParseColour(std::string_view text);
std::string FormatColour(const Colour& colour); // parts outside 0 to 1 are cut off

} // namespace rt
