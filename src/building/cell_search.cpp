/*
 * Searches the grid for places where one blueprint may be built, asking rules and changing nothing
 * in the model. GetAvailableCells sorts out candidates by what the blueprint needs,
 * FindAvailableCells widens a ring until some accept it, and GetNearestCell picks one of those.
 * For walls, At puts a side on a copy of a grid cell and asks permission; Gaps and Doorway build
 * on it, so that laying walls leaves the last place for a door until the end. Rows are mapJ and
 * grow towards Top, columns are mapI and grow towards Right. An empty Found means that there is no
 * such place.
 */
#include "building/cell_search.hpp"

#include "building/building_item.hpp"
#include "building/building_model.hpp"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <tuple>
#include <utility>

namespace game {

using Types = CraftingBlueprint::ConstructionTypes;
using Sides = Cell::Positions;

namespace {

// Rows and columns, ends included.
struct Box {
    int rowFrom, colFrom, rowTo, colTo;
    bool operator==(const Box&) const = default;
    bool Holds(const Cell& cell) const {
        return cell.mapJ >= rowFrom && cell.mapJ <= rowTo && cell.mapI >= colFrom && cell.mapI <= colTo;
    }
};

// The order of the arguments is the order of preference: the first that holds a cell wins, and if
// none does the result is empty.
CellSearch::Found OneOf(std::initializer_list<CellSearch::Found> inOrder) {
    for (const CellSearch::Found& found : inOrder)
        if (found)
            return found;
    return {};
}

// From the middle of one side to that of another.
int HalfCellsBetween(const Cell& one, const Cell& other) {
    using enum Cell::Positions;
    // Coordinates are doubled so that the middle of a side is a whole number. Top of (2, 3) lies
    // at row 5, column 6 and Right of it at row 4, column 7, so they are 2 apart. Bottom of (3, 3)
    // is at row 5, column 6 too: the same line, at distance 0.
    const auto row = [](const Cell& of) {
        return 2 * of.mapJ + (of.position == Top) - (of.position == Bottom);
    };
    const auto column = [](const Cell& of) {
        return 2 * of.mapI + (of.position == Right) - (of.position == Left);
    };
    return std::abs(row(one) - row(other)) + std::abs(column(one) - column(other));
}

} // namespace

int Compactness(const Placement& rules, const Cell& cell) {
    const auto floor = [&](int j, int i) { return int(rules.IsFloorInCell(j, i)); };
    const auto open = [&](int j, int i) {
        const Cell* there = rules.model.grid.Find(j, i);
        return floor(j, i) || (there && rules.IsBuildingPermitted(*there, true));
    };
    const int j = cell.mapJ, i = cell.mapI;
    int square = 0;
    // Each of the four squares that the cell can be a corner of. One that can't be completed
    // counts for nothing, even if floors lie in it already.
    for (const int dj : {-1, 1})
        for (const int di : {-1, 1})
            if (open(j + dj, i) && open(j, i + di) && open(j + dj, i + di))
                square = std::max(square, floor(j + dj, i) + floor(j, i + di) + floor(j + dj, i + di));
    // The square gives at most 3, so the factor 4 lets one more floor beside the cell outweigh any
    // square. Floors on two adjoining sides and on the corner between them give 4 * 2 + 3 = 11; a
    // single floor beside it, in a square that is otherwise open, gives 4 + 1 = 5.
    return 4 * (floor(j + 1, i) + floor(j - 1, i) + floor(j, i + 1) + floor(j, i - 1)) + square;
}

// A place off the grid gives nothing, just like one that is refused, so callers may pass
// neighbours without checking the edge.
CellSearch::Found CellSearch::At(int j, int i, Sides side) const {
    const Cell* found = rules.model.grid.Find(j, i);
    if (!found)
        return {};
    // A copy, because the side and the offsets belong to this one question and must not change the
    // grid.
    Cell cell = *found;
    cell.position = side;
    cell.deltaX = rules.model.grid.cellOffsetX;
    cell.deltaZ = rules.model.grid.cellOffsetZ;
    return rules.IsBuildingPermitted(cell, true) ? Found(cell) : Found();
}

std::vector<Cell> CellSearch::GetAvailableCells(int j, int i) const {
    const CraftingBlueprint& blueprint = rules.blueprint;
    const bool furniture = IsFurniture(blueprint);
    std::vector<const Cell*> candidates;
    // The first condition that fits decides, so their order matters: a need for bare ground comes
    // before the type of the piece, and what needs neither is only kept off resources. This merely
    // narrows the choice; permission is asked ring by ring later.
    for (const Cell& cell : rules.model.grid.cells)
        if (blueprint.needConstructionType == Types::Ground     ? !rules.IsAnchorOfAny(cell)
            : blueprint.constructionType == Types::Construction ? rules.IsFloorInCell(cell.mapJ, cell.mapI)
            : furniture && blueprint.needConstructionType != Types::GroundOrFloor
                ? rules.IsAnchorOfSupport(cell) && !rules.IsAnchorOfFurniture(cell)
                : !cell.isPlacedSomeResource)
            candidates.push_back(&cell);
    return FindAvailableCells(candidates, j, i);
}

// Takes pointers into the grid and returns copies. All that accept in the first successful ring
// come back, in the order of the candidates, so that the caller can choose among them.
std::vector<Cell> CellSearch::FindAvailableCells(const std::vector<const Cell*>& candidates, int j,
                                                 int i) const {
    std::vector<Cell> found;
    if (candidates.empty())
        return found;
    // The search ends once the ring has grown to this box, so it must enclose every candidate. It
    // starts from the first one, which is why an empty list has to leave before.
    Box bounds{candidates[0]->mapJ, candidates[0]->mapI, candidates[0]->mapJ, candidates[0]->mapI};
    for (const Cell* cell : candidates)
        bounds = {std::min(bounds.rowFrom, cell->mapJ), std::min(bounds.colFrom, cell->mapI),
                  std::max(bounds.rowTo, cell->mapJ), std::max(bounds.colTo, cell->mapI)};

    std::vector<const Cell*> waiting = candidates; // a refused cell stays refused: no ring asks for it again
    for (int delta = 1;; ++delta) {
        // With bounds from row 0 and j = 0, delta 1 gives rows 0 to 1. Taking one row off each end
        // leaves rows 1 to 0, which hold nothing, so the middle cell is asked as well.
        const Box box{std::max(j - delta, bounds.rowFrom), std::max(i - delta, bounds.colFrom),
                      std::min(j + delta, bounds.rowTo), std::min(i + delta, bounds.colTo)};
        // Cut off at an edge, a ring takes in what lies inside of it too, even the cell in the middle.
        const Box inside{box.rowFrom + 1, box.colFrom + 1, box.rowTo - 1, box.colTo - 1};
        std::erase_if(waiting, [&](const Cell* cell) {
            if (!box.Holds(*cell) || inside.Holds(*cell))
                return false;
            // A wall needs a side too, so each cell contributes at most one: the first side that
            // is permitted.
            if (rules.blueprint.constructionType == Types::Construction) {
                if (const Found wall = GetCorrectionCellCurrentContruction(*cell))
                    found.push_back(*wall);
            } else if (rules.IsBuildingPermitted(*cell, false)) {
                found.push_back(*cell);
            }
            return true;
        });
        // The second condition stops the search when nothing accepts. Without it the loop would go
        // on for ever, as the clamped box grows no further.
        if (!found.empty() || box == bounds)
            return found;
    }
}

// Rings are square, so a corner of the first ring is 2 steps away and a cell beside the middle
// only 1; the minimum sorts that out. Floors first try to go on in line and fall back on plain
// distance when no neighbour is available.
CellSearch::Found CellSearch::GetNearestCell(const Cell& cell) const {
    const std::vector<Cell> cells = GetAvailableCells(cell.mapJ, cell.mapI);
    if (rules.blueprint.constructionType == Types::Floor)
        if (const Found inLine = GetNearestFloorCell(cells, cell))
            return inLine;
    const auto nearest = std::ranges::min_element(cells, {}, [&](const Cell& one) {
        // The cell itself, with a wall on another side, is no nearer than its neighbours.
        return std::max(std::abs(one.mapJ - cell.mapJ) + std::abs(one.mapI - cell.mapI), 1);
    });
    return nearest == cells.end() ? Found() : Found(*nearest);
}

CellSearch::Found CellSearch::GetNearestFloorCell(const std::vector<Cell>& nearestCells,
                                                  const Cell& cell) const {
    // Only neighbours with the highest score stay in the choice, so the switch below just settles
    // ties. If no neighbour is available, next finds nothing and the count is 0.
    int best = 0;
    for (const Cell& one : nearestCells)
        if (std::abs(one.mapJ - cell.mapJ) + std::abs(one.mapI - cell.mapI) == 1)
            best = std::max(best, Compactness(rules, one));
    const auto next = [&](int dj, int di) {
        const auto at = std::ranges::find_if(
            nearestCells, [&](const Cell& one) { return one.IsAt(cell.mapJ + dj, cell.mapI + di); });
        return at == nearestCells.end() || Compactness(rules, *at) < best ? Found() : Found(*at);
    };
    const auto floor = [&](int dj, int di) { return rules.IsFloorInCell(cell.mapJ + dj, cell.mapI + di); };
    const Found up = next(1, 0), down = next(-1, 0), left = next(0, -1), right = next(0, 1);
    switch (bool(up) + bool(down) + bool(left) + bool(right)) {
    case 0:
        return {};
    case 1:
        return OneOf({up, down, left, right});
    case 4:
        return down;
    case 2:
        // Two are tied, and floors diagonal to the cell decide. At (5, 5) with up and right tied,
        // a floor at (6, 4) or (6, 6) makes it up, which carries on row 6; otherwise it is right.
        if (up && down)
            return floor(-1, -1) || floor(-1, 1) ? down : up;
        if (left && right)
            return floor(-1, -1) || floor(1, -1) ? left : right;
        if (up)
            return floor(1, 1) || floor(1, -1) ? up : OneOf({right, left});
        return floor(-1, 1) || floor(-1, -1) ? down : OneOf({left, right});
    default:
        // Three are tied. The choice falls on one of the two that face each other, never on the
        // one opposite the missing direction: without up, it is left or right but not down.
        if (!up)
            return floor(1, -1) ? left : right;
        if (!down)
            return floor(-1, -1) ? left : floor(-1, 1) ? right : left;
        if (!right)
            return floor(1, 1) ? up : down;
        return floor(1, -1) ? up : floor(-1, -1) ? down : up;
    }
}

// Starts from cells with a floor, so every gap is named by the cell on the floor's side of the
// line.
std::vector<Cell> CellSearch::Gaps() const {
    using enum Cell::Positions;
    std::vector<Cell> gaps;
    for (const Cell& one : rules.model.grid.cells)
        if (rules.IsFloorInCell(one.mapJ, one.mapI))
            for (const Sides side : {Left, Right, Top, Bottom})
                if (const Found gap = At(one.mapJ, one.mapI, side); gap && rules.IsOnOutline(*gap))
                    gaps.push_back(*gap);
    return gaps;
}

// The cheap tests on the blueprint come first; the walk over all that is built follows only for
// walls and windows.
bool CellSearch::LacksDoor() const {
    return rules.blueprint.constructionType == Types::Construction && rules.blueprint.improveName != "Door" &&
           std::ranges::none_of(rules.model.GetAllBuildingItems(), [](const BuildingItem& item) {
               const CraftingBlueprint* built = item.BuildingInventoryItem();
               return built && built->improveName == "Door";
           });
}

CellSearch::Found CellSearch::Doorway() const {
    std::vector<Cell> gaps = LacksDoor() ? Gaps() : std::vector<Cell>();
    // What is left are gaps with nothing before a door there. While two or more remain, none has
    // to be kept; with exactly one, that one is the doorway.
    std::erase_if(gaps, [this](const Cell& gap) { return rules.BeforeDoor(gap).has_value(); });
    return gaps.size() == 1 ? Found(gaps.front()) : Found();
}

// Goes over every side of every floor and keeps the best by rank. The cell's own side is tried
// first, and as an equal rank doesn't replace the best, a piece keeps its direction on a tie
// within one cell.
CellSearch::Found CellSearch::GetOuterSide(const Cell& cell) const {
    using enum Cell::Positions;
    const Found doorway = Doorway();
    Found nearest;
    std::pair<bool, int> least; // what takes the way in comes last, however near
    for (const Cell& one : rules.model.grid.cells)
        if (rules.IsFloorInCell(one.mapJ, one.mapI))
            for (const Sides side : {cell.position, Left, Right, Top, Bottom}) {
                Cell wall = one;
                wall.position = side;
                // Pairs compare from the left, so (false, 6) beats (true, 1): a side 6 half cells
                // off is taken before one in the way at 1.
                const std::pair away(rules.InDoorway(wall) || (doorway && doorway->Key() == wall.Key()),
                                     HalfCellsBetween(wall, cell));
                // A side that can't win is dropped before the costlier questions. least means
                // nothing until nearest is set, hence the order of the test.
                if ((nearest && away >= least) || !rules.IsOnOutline(wall))
                    continue;
                if (const Found found = At(one.mapJ, one.mapI, side)) {
                    nearest = found;
                    least = away;
                }
            }
    return nearest;
}

CellSearch::Found CellSearch::GetWallInTheWay(const Cell& cell) const {
    // Ruins go first, then walls outside a doorway, then the nearer. A ruin at 9 half cells comes
    // before a whole wall at 1.
    const auto away = [&](const Cell& wall) {
        return std::tuple(!rules.IsRuinOn(wall), rules.InDoorway(wall).has_value(),
                          HalfCellsBetween(wall, cell));
    };
    Found nearest;
    for (const BuildingItem& item : rules.model.GetAllBuildingItems())
        if (const CraftingBlueprint* built = item.BuildingInventoryItem();
            built && built->constructionType == Types::Construction &&
            (item.IsBroken() || (built->improveName == "Wall" && rules.blueprint.improveName != "Wall")))
            if (const Cell wall = item.CellItem(rules.model.grid);
                rules.IsOnOutline(wall) && (!nearest || away(wall) < away(*nearest)))
                nearest = wall;
    return nearest;
}

// LacksDoor is asked first because Gaps asks permission for four sides of every floor.
bool CellSearch::ShutsIn(const Cell& cell) const {
    return LacksDoor() && rules.IsOnOutline(cell) && Gaps().size() == 1;
}

CellSearch::Found CellSearch::CheckCorrectionCell(const Cell& cell) const {
    const Cell across = AcrossSide(cell);
    return At(across.mapJ, across.mapI, across.position);
}

CellSearch::Found CellSearch::GetCorrectionConstructionCell(const Cell& cell) const {
    using enum Cell::Positions;
    // The position itself is the index, so the rows must follow the numeric values of Positions.
    // Each row begins with the side itself and ends with the opposite one, so a wall turns round
    // only as a last resort.
    static constexpr std::array<std::array<Sides, 4>, 4> orders{{{Left, Top, Bottom, Right},
                                                                 {Right, Top, Bottom, Left},
                                                                 {Top, Left, Right, Bottom},
                                                                 {Bottom, Left, Right, Top}}};
    for (const Sides side : orders[static_cast<std::size_t>(cell.position)]) {
        Cell turned = cell;
        turned.position = side;
        if (const Found found = CheckCorrectionCell(turned))
            return found;
    }
    return {};
}

CellSearch::Found CellSearch::GetCorrectionCellCurrentContruction(const Cell& cell) const {
    using enum Cell::Positions;
    for (const Sides side : {Left, Right, Top, Bottom})
        if (const Found found = At(cell.mapJ, cell.mapI, side))
            return found;
    return {};
}

CellSearch::Found CellSearch::NextConstructionCell(const Cell& cell) const {
    // A vertical wall goes on by rows and others by columns: from (2, 3) a vertical one tries (3,
    // 3), then (1, 3).
    const bool vertical = IsVertical(cell.position), outer = rules.IsOnOutline(cell);
    const Found doorway = Doorway();
    for (const int step : {1, -1}) // along the wall
        if (const Found ahead = At(cell.mapJ + step * vertical, cell.mapI + step * !vertical, cell.position);
            ahead && (!outer || rules.IsOnOutline(*ahead)) && !(doorway && doorway->Key() == ahead->Key()))
            return ahead;
    // Neither end can go on, so the outline is continued elsewhere. The doorway passed over above
    // can still come back from here, once no other side is free.
    return GetOuterSide(cell);
}

} // namespace game
