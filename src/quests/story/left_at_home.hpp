#pragma once

#include "quests/story/still_needed.hpp"

namespace game {

// What lay in his boxes and stations when he last left home: elsewhere the story doesn't ask him for what he
// has there.
Needs LeftAtHome();

} // namespace game
