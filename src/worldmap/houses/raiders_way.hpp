// The way through a neighbour's yard and rooms that costs raiders the least.
#pragma once

#include "worldmap/houses/neighbor_house.hpp"

#include <array>

namespace game::Neighbor {

struct Tile {
    int row = 0, column = 0;
    bool operator==(const Tile&) const = default;
};
using Costs = std::array<std::array<int, kGrid>, kGrid>; // of a step onto each [row][column]

// From the first tile after the start up to the goal.
std::vector<Tile> CheapestWay(const Costs& costs, Tile from, Tile to);

} // namespace game::Neighbor
