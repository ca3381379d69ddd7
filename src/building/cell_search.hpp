// Finds a better cell where the chosen one is refused: the nearest for floors and furniture, another side for
// walls, and the next piece of a wall or floor while the player lays one after another. Cells are copies of
// the grid's, each with the side that was found.
#pragma once

#include "building/cell.hpp"
#include "building/placement.hpp"

#include <optional>

namespace game {

class BuildingModel;

// Of the house with one more floor there: first count the floors beside it, then those of the best square of
// four that it belongs to, if all of that can be built.
int Compactness(const Placement& rules, const Cell& cell);

class CellSearch {
public:
    CellSearch(const BuildingModel& model, const CraftingBlueprint& blueprint) : rules(model, blueprint) {}

    const Placement rules;
    using Found = std::optional<Cell>;

    // All that accept the blueprint in the nearest ring around (j, i) in which any does.
    std::vector<Cell> GetAvailableCells(int j, int i) const;
    Found GetNearestCell(const Cell& cell) const;
    // Among those next to the cell the one that keeps the house most compact, in line with what is there.
    Found GetNearestFloorCell(const std::vector<Cell>& nearestCells, const Cell& cell) const;

    // --- walls
    Found GetOuterSide(const Cell& cell) const; // the nearest free one with no floor beyond
    // For a door or window once the outline is closed: the nearest wall, which would have to go first.
    Found GetWallInTheWay(const Cell& cell) const;
    bool ShutsIn(const Cell& cell) const; // a wall there closes the outline, and there is no door
    Found CheckCorrectionCell(const Cell& cell) const; // the same line from the other side
    Found GetCorrectionConstructionCell(const Cell& cell) const;
    Found GetCorrectionCellCurrentContruction(const Cell& cell) const; // any side of this cell
    // Goes on where a wall on this cell ends: one of the outline never between two floors.
    Found NextConstructionCell(const Cell& cell) const;

private:
    std::vector<Cell> Gaps() const; // free sides of the outline
    bool LacksDoor() const;         // he lays walls or windows, and there is none yet
    Found Doorway() const;          // the only gap left where that one would have a step free on both sides
    Found At(int j, int i, Cell::Positions side) const; // if it is permitted there
    std::vector<Cell> FindAvailableCells(const std::vector<const Cell*>& candidates, int j, int i) const;
};

} // namespace game
