// Which cells the roofs of the rooms cover.
#pragma once

#include "building/cell.hpp"
#include "building/rooms.hpp"

namespace game {

// The roof over one cell.
struct RoofShingleItem {
    int cellJ = 0, cellI = 0;
    float posX = 0, posZ = 0;
    std::vector<Cell::Positions> positions; // sides with a gutter, since a wall runs there
};
using Shingles = RoomMap<std::vector<RoofShingleItem>>;

Shingles CreateRoofShingle(const Rooms& rooms, const BuildingGrid& grid);

// A room inside another one: it needs no roof of its own.
struct RAInternalRoomKey {
    std::string key, parentKey;
};
std::vector<RAInternalRoomKey> GetInternalRoomKeys(const Shingles& shingles);

} // namespace game
