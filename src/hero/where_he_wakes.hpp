#pragma once

#include "runtime/math/math.hpp"

namespace game {

class LocationSettings;

// Where the drone sets him down who fell there: nobody reaches or sees him for a while, and he can go on.
rt::Vec3 WhereHeWakes(const LocationSettings& place, rt::Vec3 fell);

} // namespace game
