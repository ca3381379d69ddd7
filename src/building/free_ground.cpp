/*
 * Proposes places for a first floor, for further floors and for furniture, by going over the whole
 * grid and ranking what rules permits. Distance is counted in steps along rows and columns, so (2,
 * 3) and (4, 2) are 3 apart. FloorsAt gathers the connected floors of the nearest house, which the
 * searches for further floors and for indoor furniture then work with. Nothing is changed in the
 * model, and among equals the cell that comes first in the grid wins.
 */
#include "building/free_ground.hpp"

#include "building/building_model.hpp"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <set>
#include <tuple>
#include <utility>
#include <vector>

namespace game {

namespace {

using Place = std::pair<int, int>; // row and column

int Away(const Cell& one, const Cell& other) {
    return std::abs(one.mapJ - other.mapJ) + std::abs(one.mapI - other.mapI);
}

std::array<Place, 4> Around(int j, int i) {
    return {{{j + 1, i}, {j - 1, i}, {j, i - 1}, {j, i + 1}}};
}

// Those that hang together with the nearest one.
std::set<Place> FloorsAt(const Placement& rules, const Cell& near) {
    constexpr int meant = 8; // cells: so far off his house may be and still be in view
    const Cell* nearest = nullptr;
    for (const Cell& one : rules.model.grid.cells)
        if (rules.IsFloorInCell(one.mapJ, one.mapI) && (!nearest || Away(one, near) < Away(*nearest, near)))
            nearest = &one;
    if (!nearest || Away(*nearest, near) > meant)
        return {};
    std::set<Place> floors{{nearest->mapJ, nearest->mapI}};
    // Spreads from floor to floor. The set also tells which were seen: insert succeeds once per
    // place, so each is pushed once and the loop ends.
    for (std::vector<Place> ends(floors.begin(), floors.end()); !ends.empty();) {
        const auto [j, i] = ends.back();
        ends.pop_back();
        for (const Place& next : Around(j, i))
            if (rules.IsFloorInCell(next.first, next.second) && floors.insert(next).second)
                ends.push_back(next);
    }
    return floors;
}

} // namespace

CellSearch::Found FindFreeGround(const Placement& rules, const Cell& near) {
    const auto isFree = [&](int j, int i) {
        const Cell* there = rules.model.grid.Find(j, i);
        return there && rules.IsBuildingPermitted(*there, true);
    };
    // Its second floor lies in the row below, the others to the right.
    const auto nearest = [&](int roomAround) {
        // Without room around, first = (5, 5) asks for rows 4 to 5 and columns 5 to 6; with 1 it
        // asks for rows 3 to 6 and columns 4 to 7. Cells off the grid count as not free.
        CellSearch::Found found;
        const auto fits = [&](const Cell& first) {
            for (int j = first.mapJ - 1 - roomAround; j <= first.mapJ + roomAround; ++j)
                for (int i = first.mapI - roomAround; i <= first.mapI + 1 + roomAround; ++i)
                    if (!isFree(j, i))
                        return false;
            return true;
        };
        for (const Cell& one : rules.model.grid.cells)
            if ((!found || Away(one, near) < Away(*found, near)) && fits(one))
                found = one;
        return found;
    };
    constexpr int worthIt = 3; // cells farther
    const CellSearch::Found roomy = nearest(1), any = nearest(0);
    // A roomy place also fits without the room, so any is set whenever roomy is. With any at 4
    // steps, roomy is taken up to 7.
    return roomy && Away(*roomy, near) <= Away(*any, near) + worthIt ? roomy : any;
}

CellSearch::Found FindPlaceBesideFloors(const Placement& rules, const Cell& near) {
    const std::set<Place> floors = FloorsAt(rules, near);
    CellSearch::Found best;
    int most = 0;
    for (const Cell& one : rules.model.grid.cells) {
        const auto beside = Around(one.mapJ, one.mapI);
        if (std::ranges::none_of(beside, [&](const Place& next) { return floors.contains(next); }) ||
            !rules.IsBuildingPermitted(one, true))
            continue;
        const int compact = Compactness(rules, one);
        // Each candidate touches a floor and so scores at least 4. The first one thus beats 0 and
        // sets best before a tie reads it.
        if (compact > most || (compact == most && Away(one, near) < Away(*best, near))) {
            best = one;
            most = compact;
        }
    }
    return best;
}

CellSearch::Found FindPlaceOffDoors(const Placement& rules, const Cell& near, bool indoors,
                                    const std::function<bool(const Cell&)>& suits) {
    constexpr std::ptrdiff_t few = 24; // a look at each costs time
    const std::set<Place> house = indoors ? FloorsAt(rules, near) : std::set<Place>{};
    const auto isOutside = [&house](int j, int i) { return !house.contains({j, i}); };
    struct Free {
        // False sorts before true: places wholly on the house's floors lead, then those not behind
        // an open door, then the nearer. Outdoors the house is empty, so the first part is the
        // same for all.
        std::tuple<bool, bool, int> rank; // the lowest first
        const Cell* cell;
    };
    std::vector<Free> free;
    for (const Cell& one : rules.model.grid.cells)
        if (!rules.InDoorway(one) && rules.IsBuildingPermitted(one, true))
            free.push_back(
                {{rules.AnyCell(one, isOutside), rules.BehindOpenDoor(one), Away(one, near)}, &one});
    std::ranges::stable_sort(free, {}, &Free::rank);
    const auto end = free.begin() + std::min(few, std::ssize(free));
    // Only the best 24 are shown to suits, so the result can be empty though a later place would
    // do. Without suits the first one is taken.
    const auto found =
        std::find_if(free.begin(), end, [&](const Free& one) { return !suits || suits(*one.cell); });
    return found == end ? CellSearch::Found() : *found->cell;
}

} // namespace game
