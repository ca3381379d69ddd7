#pragma once

#include "runtime/math/math.hpp"

namespace rt {

// Moves the list under the mouse. A positive notch turns away from the player: back to the list's beginning.
void TurnWheel(Vec2 pixel, float notches);

} // namespace rt
