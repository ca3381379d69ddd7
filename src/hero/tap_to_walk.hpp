#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// He is on his way to something that he is to use: where that leads him past, or where he waits, he has no
// wish to be.
bool IsSentToUse(const rt::Object& hero);

// By a finger that rests on the ground before him: the player steers him as by the keys.
bool IsLed(const rt::Object& hero);

// Sends the hero there as if the player had tapped the thing itself.
void GoTo(rt::Object& thing);

} // namespace game
