#include "building/free_ground.hpp"

#include "building/building_model.hpp"

#include <cstdlib>

namespace game {

CellSearch::Found FindFreeGround(const Placement& rules, const Cell& near) {
    const auto isFree = [&](int j, int i) {
        const Cell* there = rules.model.grid.Find(j, i);
        return there && rules.IsBuildingPermitted(*there, true);
    };
    const auto hasRoom = [&](const Cell& first) { // the second lies in the row below, the others to the right
        for (int j = first.mapJ - 2; j <= first.mapJ + 1; ++j)
            for (int i = first.mapI - 1; i <= first.mapI + 2; ++i)
                if (!isFree(j, i))
                    return false;
        return true;
    };
    const auto away = [&](const Cell& one) {
        return std::abs(one.mapJ - near.mapJ) + std::abs(one.mapI - near.mapI);
    };
    CellSearch::Found nearest;
    for (const Cell& one : rules.model.grid.cells)
        if ((!nearest || away(one) < away(*nearest)) && hasRoom(one))
            nearest = one;
    return nearest;
}

} // namespace game
