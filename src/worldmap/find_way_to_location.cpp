#include "worldmap/find_way_to_location.hpp"

namespace game {

REGISTER_COMPONENT(FindWayToLocation)
REGISTER_COMPONENT(LocationDangerAndLootToPopup)

void FindWayToLocation::FindVector2() {}

} // namespace game
