#pragma once

#include "building/cell_search.hpp"

namespace game {

// Where the first floor of a hut belongs, near the cell: the next ones, each on the place proposed, close a
// square of four with room all round it. None: so much is free nowhere.
CellSearch::Found FindFreeGround(const Placement& rules, const Cell& near);

// Where the floors near the cell go on: a corner that they leave open comes first, then the free place beside
// them that is nearest to the cell. None: they lie too far away to be meant.
CellSearch::Found FindPlaceBesideFloors(const Placement& rules, const Cell& near);

// For furniture, the nearest place that leaves the ways through doors free. None: there is no such place.
CellSearch::Found FindPlaceOffDoors(const Placement& rules, const Cell& near);

} // namespace game
