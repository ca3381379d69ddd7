// Where a quest's place is on the map of the world, and what the player calls it.
#pragma once

#include "quests/quest_location.hpp"

#include <vector>

namespace game {

class FindWayToLocation;

// Also to a floor below the place: one enters through it.
bool LeadsTo(const QuestLocation& goal, const FindWayToLocation& place);
const FindWayToLocation* PlaceOnMap(const QuestLocation& goal); // none: no map, or no such place on it now

std::vector<const FindWayToLocation*> AllPlaces(); // as templates: also where there is no map

std::string PlaceName(const QuestLocation& location);

} // namespace game
