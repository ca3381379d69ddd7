// Colours as texts: "#RRGGBB", or "#RRGGBBAA" when not opaque.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>
#include <string_view>

namespace rt {

std::optional<Colour> ParseColour(std::string_view text);

} // namespace rt
