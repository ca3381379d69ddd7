/*
 * Instantiates the roofs, floors, walls and benches of a house, and can break a way through it for
 * raiders. BuildLocation makes the roofs before the walls that refer to them, and fills _walls,
 * _benches and _grid by unique name. DestroyLocation looks things up in these, so it needs a house
 * that has been built. The boxes found on the way wait in _loot until OnCreate, when their names
 * and numbers are settled.
 */
#include "worldmap/houses/neighbor_location_builder.hpp"

#include "building/anothers_wall_object.hpp"
#include "building/cell.hpp"
#include "inventory/generator_selection.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"
#include "worldmap/houses/raiders_way.hpp"

#include <algorithm>
#include <optional>

namespace game {
using namespace rt;
using Neighbor::kGrid;

REGISTER_COMPONENT(NeighborLocationBuilder)

namespace {

constexpr const char* kBigBox = "Big Box";

// One side of a cell. The same wall is entered in two cells: `here` is its field in the cell
// itself, `beyond` the field in the cell across. The right wall of row 3, column 4 is thus the
// left wall of row 3, column 5.
struct Side {
    const char* name;
    float turn;      // degrees
    int row, column; // to the cell beyond
    std::string Neighbor::Cell::*here, Neighbor::Cell::*beyond;
};
using HouseCell = Neighbor::Cell;
constexpr Side kSides[] = {{"Top", 180, 1, 0, &HouseCell::TopWall, &HouseCell::BottomWall},
                           {"Left", 90, 0, -1, &HouseCell::LeftWall, &HouseCell::RightWall},
                           {"Right", 270, 0, 1, &HouseCell::RightWall, &HouseCell::LeftWall},
                           {"Bottom", 0, -1, 0, &HouseCell::BottomWall, &HouseCell::TopWall}};

// Cells are 2 units wide, the column runs along x and the row along z: row 3, column 4 has its
// middle at x 9, z 7.
Vec3 Middle(int row, int column) {
    return {2 * column + 1, 0, 2 * row + 1};
}

bool OnGrid(int row, int column) {
    return row >= 0 && row < kGrid && column >= 0 && column < kGrid;
}

} // namespace

// The place counts from the position of LocationParent, whose own turn is not added. Null if there
// is no such template, so callers check before they use the piece.
Object* NeighborLocationBuilder::Place(const std::string& piece, Vec3 place, float turn) const {
    const Object* source = LoadTemplate("StaticNeighborPrefabs/" + piece);
    const Transform& parent = LocationParent->transform;
    return source ? &Instantiate(*source, parent.Position() + place, FromYaw(turn), LocationParent.Get())
                  : nullptr;
}

void NeighborLocationBuilder::BuildLocation(const Neighbor::Location& house, bool isFirstTime) {
    const Object* tile = LoadTemplate("NeighborPrefabs/Roof");
    for (const Neighbor::Room& room : house.Rooms) {
        // Rooms with the same number share one roof object.
        Ref<Object>& roof = _roofs[room.RoomNumber];
        if (!roof)
            roof = Create("Roof" + std::to_string(room.RoomNumber));
        roof->transform.SetPosition(LocationParent->transform.Position());
        for (const HouseCell& cell : room.RoomCells)
            if (tile)
                Instantiate(*tile, roof->transform.Position() + Middle(cell.cellJ, cell.cellI), FromYaw(0),
                            roof.Get());
    }
    // Floors keep the row in PosZ and the column in PosX; walls and benches have it the other way
    // round.
    for (const Neighbor::Floor& floor : house.Floors)
        Place(floor.Name, Middle(floor.PosZ, floor.PosX), 0);
    for (const Neighbor::Wall& wall : house.Walls)
        InstantiateWall(wall);
    for (const Neighbor::Bench& bench : house.Benches)
        InstantiateBench(bench, isFirstTime);
    // Only now are all the boxes known that it chooses from.
    ChooseBigBox();
}

void NeighborLocationBuilder::InstantiateWall(const Neighbor::Wall& wall) {
    const auto* const side = std::ranges::find(kSides, wall.Rotation, &Side::name);
    // A wall whose Rotation is none of the four names is still put up, in the middle of its cell
    // and unturned, but gets no entry in the grid.
    const bool known = side != std::end(kSides);
    if (!OnGrid(wall.PosX, wall.PosZ) || _walls.contains(wall.UniqueName) ||
        (known && !OnGrid(wall.PosX + side->row, wall.PosZ + side->column)))
        return Log::Warning("{}: left out, it stands twice or off the grid", wall.UniqueName);
    // One unit from the middle is the edge between two cells: the right wall of row 3, column 4
    // stands at x 10, z 7.
    const Vec3 place = Middle(wall.PosX, wall.PosZ) + (known ? Vec3(side->column, 0, side->row) : Vec3(0));
    const Object* made = Place(wall.Name, place, known ? side->turn : 0);
    auto* breakable = made ? made->GetInChildren<AnothersWallObject>() : nullptr;
    // Without a breakable part the wall stands, but neither the grid nor _walls knows it, so
    // raiders do not break it.
    if (!breakable)
        return;
    if (known) {
        _grid[wall.PosX][wall.PosZ].*side->here = wall.UniqueName;
        _grid[wall.PosX + side->row][wall.PosZ + side->column].*side->beyond = wall.UniqueName;
    }
    _walls[wall.UniqueName] = breakable;
    breakable->_uniqueName = wall.UniqueName;
    // The number of roofs also tells WaysInto what kind of wall this is: one for an outer wall,
    // two between rooms.
    for (const int number : wall.Roofs)
        if (const auto roof = _roofs.find(number); roof != _roofs.end())
            breakable->RoofObjects.push_back(roof->second);
        else
            Log::Warning("{}: there is no room {}", wall.UniqueName, number);
}

void NeighborLocationBuilder::InstantiateBench(const Neighbor::Bench& bench, bool isFirstTime) {
    if (!OnGrid(bench.PosX, bench.PosZ) || _benches.contains(bench.UniqueName))
        return Log::Warning("{}: left out, it stands twice or off the grid", bench.UniqueName);
    const Object* made = Place(bench.Name, Middle(bench.PosX, bench.PosZ), bench.Rotation);
    if (!made)
        return;
    if (auto* breakable = made->GetInChildren<AnothersWallObject>()) {
        // This name leads DestroyLocation from a cell on the way to the bench standing there.
        _grid[bench.PosX][bench.PosZ].Blueprint = bench.UniqueName;
        breakable->_uniqueName = bench.UniqueName + "_shut"; // the box in it bears the name
        breakable->ObjectName = bench.Name;
        _benches[bench.UniqueName] = breakable;
    }
    auto* loot = made->GetInChildren<GeneratorSelection>();
    if (!loot)
        return;
    loot->UniqueName = bench.UniqueName;
    _loot.emplace_back(loot);
    if (bench.Name != kBigBox)
        return;
    // Each big box starts with number 1; those of a house filled anew may have it changed by
    // ChooseBigBox.
    loot->BigBoxNumber = 1;
    if (isFirstTime)
        _bigBoxes.emplace_back(loot);
}

// One of them holds something else.
void NeighborLocationBuilder::ChooseBigBox() {
    if (_bigBoxes.empty())
        return;
    GeneratorSelection& box = *_bigBoxes[Random::Int(0, static_cast<int>(_bigBoxes.size()))];
    // The upper bound is not drawn itself: four options give 2 or 3. With two or fewer there is
    // nothing to draw and the box keeps 1.
    if (const int options = static_cast<int>(box.LootOptions.size()); options > 2)
        box.BigBoxNumber = Random::Int(2, options);
}

void NeighborLocationBuilder::OnCreate() {
    for (const auto& loot : _loot)
        loot->OnCreate(); // the place is about to look for the boxes by their names
}

// --- the raid

void NeighborLocationBuilder::BreakOpen(const std::string& bench) {
    const auto found = _benches.find(bench);
    // Cells without a bench end here too, so callers can pass any Blueprint unchecked.
    if (found == _benches.end())
        return;
    found->second->Restore(false, true);
    if (auto* loot = found->second->object->Get<GeneratorSelection>())
        loot->IsFirst = false; // only what they left
}

// Its cells below an outer wall, once for each.
std::vector<HouseCell> NeighborLocationBuilder::WaysInto(const Neighbor::Room& room) const {
    // A corner cell with two outer walls is listed twice and so is drawn more often as the goal. A
    // cell whose Blueprint names something that is not among the benches put up is left out.
    std::vector<HouseCell> ways;
    for (const HouseCell& cell : room.RoomCells)
        for (const Side& side : kSides)
            if (const auto wall = _walls.find(cell.*side.here);
                wall != _walls.end() && wall->second->RoofObjects.size() == 1 &&
                OnGrid(cell.cellJ, cell.cellI) &&
                (cell.Blueprint.empty() || _benches.contains(cell.Blueprint)))
                ways.push_back(cell);
    return ways;
}

void NeighborLocationBuilder::DestroyLocation(const Neighbor::Location& house) {
    std::vector<const Neighbor::Room*> weak;
    // Raiders choose only among rooms with a wall level of 2 or less that have at least one way
    // in.
    for (const Neighbor::Room& room : house.Rooms)
        if (room.MinimumWallLevel <= 2 && !WaysInto(room).empty())
            weak.push_back(&room);
    if (weak.empty())
        return; // nobody gets in
    const Neighbor::Room& room = *weak[Random::Int(0, static_cast<int>(weak.size()))];
    const std::vector<HouseCell> ways = WaysInto(room);
    const HouseCell& goal = ways[Random::Int(0, static_cast<int>(ways.size()))];
    // All that stands in the chosen room is opened, not just what is on the way to the goal.
    for (const HouseCell& cell : room.RoomCells)
        BreakOpen(cell.Blueprint);

    constexpr int furniture = 40, weakRoom = 50, strongRoom = 100;
    // What neither a bench nor a room covers costs nothing to cross.
    Neighbor::Costs costs{};
    for (const Neighbor::Bench& bench : house.Benches)
        if (OnGrid(bench.PosX, bench.PosZ))
            costs[bench.PosX][bench.PosZ] = furniture;
    // This comes after the benches and overwrites them: a bench inside a room costs as much as the
    // room, and 40 holds only for one outside. Two cells of a weak room cost as much as one of a
    // strong room.
    for (const Neighbor::Room& each : house.Rooms)
        for (const HouseCell& cell : each.RoomCells)
            if (OnGrid(cell.cellJ, cell.cellI))
                costs[cell.cellJ][cell.cellI] = each.MinimumWallLevel > 2 ? strongRoom : weakRoom;

    constexpr Neighbor::Tile wood{2, 27}; // where they come from
    std::optional<Neighbor::Tile> before;
    for (const Neighbor::Tile& tile : Neighbor::CheapestWay(costs, wood, {goal.cellJ, goal.cellI})) {
        const HouseCell& cell = _grid[tile.row][tile.column];
        BreakOpen(cell.Blueprint);
        // Finds the side facing the tile they came from and breaks the wall there. From row 3,
        // column 4 to row 3, column 5 that is the left side of the new cell. One lookup is enough,
        // as a wall is entered in the cells on both its sides.
        for (const Side& side : kSides)
            if (before && *before == Neighbor::Tile{tile.row + side.row, tile.column + side.column})
                if (const auto wall = _walls.find(cell.*side.here); wall != _walls.end())
                    wall->second->Restore(false, true);
        before = tile;
    }
}

} // namespace game
