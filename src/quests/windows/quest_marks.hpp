// Where to go for the running quests, on the map of the world.
#pragma once

#include "quests/quest_location.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

namespace game {

DangerLook DangerAt(const QuestLocation& goal); // in the map's words, also where there is no map

} // namespace game
