#pragma once

#include "runtime/math/math.hpp"

namespace game {

constexpr float kMapUnit = 0.25f; // of the world's units: the scale of "MapCanvas"

// How much larger things are drawn on the map than on a screen of 960 x 540, where a unit of the map is a
// pixel.
float MapScaleCoef();
rt::Vec2 MapSeen(); // of the world, by the whole screen

} // namespace game
