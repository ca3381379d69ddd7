#pragma once

namespace game {

// The part of a blow that gets past clothes: all of it up to 1 point of armour, a fifth from 64 points on.
float PastArmour(int armour);

} // namespace game
