#pragma once

#include "building/cell_search.hpp"

#include <functional>

namespace game {

// Where the first floor of a hut belongs, near the cell: the next ones, each on the place proposed, close a
// square of four, with room all round it unless that lies much farther. None: so much is free nowhere.
CellSearch::Found FindFreeGround(const Placement& rules, const Cell& near);

// Where the floors near the cell go on: the place that keeps their house most compact, and of several the one
// nearest to the cell. None: they lie too far away to be meant.
CellSearch::Found FindPlaceBesideFloors(const Placement& rules, const Cell& near);

// For furniture, the nearest place that leaves the ways through doors free, and suits. Indoors: on the floors
// near the cell, as long as there is room. None: there is no such place, at least not near.
CellSearch::Found FindPlaceOffDoors(const Placement& rules, const Cell& near, bool indoors,
                                    const std::function<bool(const Cell&)>& suits = {});

} // namespace game
