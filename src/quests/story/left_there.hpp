#pragma once

#include "quests/story/still_needed.hpp"

namespace game {

// What lay in his boxes and stations when he last left home: elsewhere the story doesn't ask him for what he
// has there.
Needs LeftAtHome();

// He is in that place, or on the map before it, and it holds none of these things: it won't before he has
// been in another one.
bool HoldsNoMore(const QuestLocation& place, const Needs& wanted);

} // namespace game
