// Where to go for the running quests, on the map of the world.
#pragma once

#include "quests/quest_location.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

namespace game {

class FindWayToLocation;

const FindWayToLocation* PlaceOnMap(const QuestLocation& goal); // none: no map, or no such place on it now

std::vector<const FindWayToLocation*> AllPlaces(); // as templates: also where there is no map

DangerLook DangerAt(const QuestLocation& goal); // in the map's words, also where there is no map

} // namespace game
