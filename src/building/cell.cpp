/*
 * Lays out the grid and does the arithmetic of cells and their sides. Fill writes the cells row by
 * row, and Find computes an index from that same order, so the two must change together. A side is
 * only a label on a copy of a cell, which DeltaPosition and DeltaRotation turn into a place and a
 * direction for a wall.
 */
#include "building/cell.hpp"

#include <cmath>

namespace game {
using namespace rt;

std::string Cell::Key() const {
    return std::to_string(mapJ) + "," + std::to_string(mapI) + "_" + std::string(EnumName(position));
}

Vec3 Cell::DeltaPosition() const {
    switch (position) {
    case Positions::Left:
        return {-deltaX, 0, 0};
    case Positions::Right:
        return {deltaX, 0, 0};
    case Positions::Top:
        return {0, 0, deltaZ};
    case Positions::Bottom:
        return {0, 0, -deltaZ};
    }
    return {};
}

Vec3 Cell::DeltaRotation() const {
    switch (position) {
    case Positions::Left:
        return {0, 90, 0};
    case Positions::Right:
        return {0, -90, 0};
    case Positions::Top:
        return {0, 180, 0};
    case Positions::Bottom:
        return {};
    }
    return {};
}

// Top of row 19, column 21 becomes Bottom of row 20, column 21, and a second call gives the first
// back. The result may lie outside the grid, as nothing is checked here.
Cell AcrossSide(Cell cell) {
    using enum Cell::Positions;
    switch (cell.position) {
    case Left:
        --cell.mapI, cell.position = Right;
        break;
    case Right:
        ++cell.mapI, cell.position = Left;
        break;
    case Top:
        ++cell.mapJ, cell.position = Bottom;
        break;
    case Bottom:
        --cell.mapJ, cell.position = Top;
        break;
    }
    return cell;
}

void BuildingGrid::Fill(float groundWidth, float groundDepth, float width, float depth, float y) {
    cellWidth = width;
    cellHeight = depth;
    cellOffsetX = width / 2;
    cellOffsetZ = depth / 2;
    // Ground 50 wide with cells of 2 gives 25 - 2 = 23, so columns 1 to 23 span 2 to 48 and one
    // cell stays free at each edge.
    rodaI = static_cast<int>(std::floor(groundWidth / width)) - 2;
    rodaJ = static_cast<int>(std::floor(groundDepth / depth)) - 2;
    cells.clear();
    for (int j = startJ; j <= rodaJ; ++j)
        for (int i = startI; i <= rodaI; ++i) {
            Cell& cell = cells.emplace_back();
            cell.PosX = width * static_cast<float>(i) + cellOffsetX;
            cell.PosY = y;
            cell.PosZ = depth * static_cast<float>(j) + cellOffsetZ;
            cell.mapI = i;
            cell.mapJ = j;
            cell.position = Cell::Positions::Right;
        }
}

Cell* BuildingGrid::Find(int j, int i) {
    // Before Fill the last indices are 0 and the first are 1, so each request ends here.
    if (j < startJ || j > rodaJ || i < startI || i > rodaI)
        return nullptr;
    // With 23 columns, row 2 and column 3 give 1 * 23 + 2 = 25. The pointer holds until the next
    // Fill, which rebuilds the cells.
    return &cells[static_cast<std::size_t>(j - startJ) * static_cast<std::size_t>(rodaI - startI + 1) +
                  static_cast<std::size_t>(i - startI)];
}

} // namespace game
