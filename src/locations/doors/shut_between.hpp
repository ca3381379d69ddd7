#pragma once

#include "runtime/math/math.hpp"

namespace game {

bool ShutBetween(rt::Vec3 from, rt::Vec3 to); // by a door: rays pass through their leaves

} // namespace game
