// Where to go for the running quests, on the map of the world.
#pragma once

#include "quests/quest_location.hpp"

namespace game {

class FindWayToLocation;

const FindWayToLocation* PlaceOnMap(const QuestLocation& goal); // none: no map, or no such place on it now

} // namespace game
