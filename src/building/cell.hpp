// A square of the building grid. Floors and furniture fill whole cells, walls stand on one side of one.
#pragma once

#include "runtime/math/math.hpp"
#include "runtime/scene/describe.hpp"

#include <string>
#include <vector>

namespace game {

struct Cell {
    enum class Positions { Left, Right, Top, Bottom }; // towards smaller x, larger x, larger z, smaller z
    BOOST_DESCRIBE_NESTED_ENUM(Positions, Left, Right, Top, Bottom)

    bool isPlacedSomeResource = false;    // something of the place itself lies here: nothing can be built
    float PosX = 0, PosY = 0, PosZ = 0;   // of the centre, in the grid's container
    int mapI = 0, mapJ = 0;               // column along x, row along z
    Positions position = Positions::Left; // the chosen side
    float deltaX = 0, deltaZ = 0;         // half the width and depth

    bool IsAt(int j, int i) const { return mapJ == j && mapI == i; }
    std::string Key() const;        // "19,21_Top"
    rt::Vec3 DeltaPosition() const; // from the centre to the middle of the chosen side
    rt::Vec3 DeltaRotation() const; // of a wall there, in degrees: it faces inwards
};

constexpr bool IsVertical(Cell::Positions side) {
    return side == Cell::Positions::Left || side == Cell::Positions::Right;
}

// The same line between two cells, as the cell on its other side names it: Left of one is Right of its
// neighbour.
Cell AcrossSide(Cell cell);

// All cells, row by row.
class BuildingGrid {
public:
    std::vector<Cell> cells;
    float cellWidth = 1, cellHeight = 1;              // along x and z
    float cellOffsetX = 0.5f, cellOffsetZ = 0.5f;     // half of that
    int startI = 1, startJ = 1, rodaI = 0, rodaJ = 0; // first and last column and row

    // The edge of the ground stays free.
    void Fill(float groundWidth, float groundDepth, float width, float depth, float y);
    Cell* Find(int j, int i);
    const Cell* Find(int j, int i) const { return const_cast<BuildingGrid*>(this)->Find(j, i); }
};

} // namespace game
