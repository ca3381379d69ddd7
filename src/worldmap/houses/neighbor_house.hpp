// How a neighbour's house stands after each thing he built. tools/neighbours makes ten buildings:
//
//   content/Neighbor/Building3/Step0.json, Step1.json, ...
//   {"Floors": [...], "Walls": [...], "Benches": [...], "Rooms": [...]}
//
// Each piece stands on a cell of a grid, 2 x 2 m each, and is a template of content/templates/
// StaticNeighborPrefabs. Rows run along z, columns along x: the records don't name them alike.
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>
#include <vector>

namespace game::Neighbor {

inline constexpr int kGrid = 30; // cells each way
inline constexpr int kBuildings = 10;

struct Floor {
    int PosX = 0, PosZ = 0; // column, row
    std::string Name;
    DESCRIBE(Floor, (), PosX, PosZ, Name)
};
struct Wall {
    std::string Name;
    int PosX = 0, PosZ = 0; // row, column
    std::string Rotation;   // the side of the cell: "Top" (+z), "Left", "Right" or "Bottom"
    std::string UniqueName; // by which it is kept: the same in every step in which it stands
    std::vector<int> Roofs; // numbers of the rooms that lose their roof when it falls
    DESCRIBE(Wall, (), Name, PosX, PosZ, Rotation, UniqueName, Roofs)
};
struct Bench { // anything that stands on a cell
    std::string Name;
    int PosX = 0, PosZ = 0; // row, column
    float Rotation = 0;     // degrees
    std::string UniqueName; // like a wall's
    DESCRIBE(Bench, (), Name, PosX, PosZ, Rotation, UniqueName)
};
struct Cell {
    int cellI = 0, cellJ = 0;                                        // column, row
    std::string TopWall, LeftWall, RightWall, BottomWall, Blueprint; // unique names of what stands there
    DESCRIBE(Cell, (), cellI, cellJ, TopWall, LeftWall, RightWall, BottomWall, Blueprint)
};
struct Room {
    int MinimumWallLevel = 0; // of its weakest wall. Raiders don't get through 3, which is steel
    bool IsOuterWall = false;
    int RoomNumber = 0;
    std::vector<Cell> RoomCells;
    DESCRIBE(Room, (), MinimumWallLevel, IsOuterWall, RoomNumber, RoomCells)
};
struct Location {
    std::vector<Floor> Floors;
    std::vector<Wall> Walls;
    std::vector<Bench> Benches;
    std::vector<Room> Rooms;
    DESCRIBE(Location, (), Floors, Walls, Benches, Rooms)
};

bool HasStep(int building, int step);
const Location* GetLocationFile(int building, int step); // none: there is no such step

} // namespace game::Neighbor
