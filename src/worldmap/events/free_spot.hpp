#pragma once

#include "runtime/math/math.hpp"

#include <optional>
#include <span>

namespace game {

// A place on the map of the world where nothing is near, outside the circles `closed` (x, y, radius): none
// when a long search finds no such.
std::optional<rt::Vec3> FreeSpot(rt::Vec2 least, rt::Vec2 most, std::span<const rt::Vec3> taken,
                                 std::span<const rt::Vec3> closed);

} // namespace game
