// Rooms of the base. The player builds only walls; what they enclose is found from them: walls that touch
// form a cluster, loose ends and bridges between clusters fall away, and the outline of each cluster that
// remains is a room. Walls inside an outline don't split it. A room's key is that of the wall at which its
// outline starts.
#pragma once

#include "building/building_item.hpp"
#include "building/building_model.hpp"
#include "building/room_map.hpp"

#include <memory>

namespace game {

using Wall = std::shared_ptr<Cell>; // a side of a cell; the same wall is the same object
using Walls = std::vector<Wall>;
using Rooms = RoomMap<Walls>;

Rooms CalculateRooms(const BuildingModel& model);

// --- the steps
Rooms GetRoomBranches(const BuildingModel& model); // clusters of walls that stand
Rooms CutOffExtraCell(const Rooms& rooms);         // without loose ends
Rooms SepareteConnectedRooms(Rooms rooms);         // and without what merely joins two of them
Rooms CutOffInternalRoomCell(const Rooms& rooms);  // the outlines, counter-clockwise
// The walls of the outlines as sides of the cells inside.
Rooms ReorganizeRooms(const Rooms& rooms);

// From wall to wall across the room, in rows or in columns; a wall without a counterpart is both ends.
std::vector<std::pair<Wall, Wall>> SpansOf(const Walls& room, bool rows);
bool IsBuildingItemInRoom(const BuildingItem& item, const Walls& room);

} // namespace game
