#pragma once

#include "quests/story/mia_quest.hpp"

namespace game {

bool IsSo(StoryFact fact, const MiaQuest& step); // what that step may need before the hero can do it

} // namespace game
