/*
 * Decides whether a blueprint may be put on a cell, and why not. The constructor sorts everything
 * built into a map by cell, once under the cell where a thing is anchored and once under each cell
 * it covers; the questions then read that map and the model's grid. IsBuildingPermitted joins the
 * single rules according to what the blueprint must stand on, and the later questions find what is
 * in the way. The map isn't updated, so a change in the base needs a new Placement. The free
 * functions at the end compare blueprints and name missing materials.
 */
#include "building/placement.hpp"

#include "building/building_item.hpp"
#include "building/building_model.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {

using Types = CraftingBlueprint::ConstructionTypes;
using Sides = Cell::Positions;

namespace {

constexpr Sides kSides[] = {Sides::Left, Sides::Right, Sides::Top, Sides::Bottom};

bool IsDoor(const CraftingBlueprint* one) {
    // The levels of a thing share improveName, so a door of any level is found.
    return one && one->improveName == "Door";
}

constexpr std::int64_t KeyOf(int j, int i) {
    // The row fills the upper half and the column the lower: row 2, column 3 gives 8589934595. The
    // column is made unsigned first, as the sign bits of a column of -1 would otherwise overwrite
    // the row.
    return (static_cast<std::int64_t>(j) << 32) | static_cast<std::uint32_t>(i);
}

// The anchor is the last row and column, and the piece reaches back from it. Anchored at row 5,
// column 7, with 2 rows and 3 columns, it covers rows 4 to 5 and columns 5 to 7.
struct Footprint {
    int rowFrom, colFrom, rowTo, colTo;
    Footprint(int j, int i, const CraftingBlueprint& blueprint)
        : rowFrom(j - blueprint.row + 1), colFrom(i - blueprint.col + 1), rowTo(j), colTo(i) {}
    // An inner side lies between two cells of the same piece. Over columns 5 to 7, the left side
    // of 6 is inner and that of 5 is not. Top points towards higher rows.
    bool IsInner(int j, int i, Sides side) const {
        switch (side) {
        case Sides::Left:
            return i > colFrom;
        case Sides::Right:
            return i < colTo;
        case Sides::Bottom:
            return j > rowFrom;
        case Sides::Top:
            return j < rowTo;
        }
        return false;
    }
};

} // namespace

bool IsFurniture(const CraftingBlueprint& blueprint) {
    return blueprint.constructionType == Types::Furniture ||
           blueprint.constructionType == Types::FurnitureCompleted;
}

bool Placement::Standing::IsFurniture() const {
    return blueprint && game::IsFurniture(*blueprint);
}

// The number built is counted once here too. The map keeps pointers to the model's items, so these
// must stay where they are while the Placement is in use.
Placement::Placement(const BuildingModel& base, const CraftingBlueprint& placed)
    : model(base), blueprint(placed), built_(GetCountBuildedBlueprint(base, placed)) {
    for (const BuildingItem& item : base.GetAllBuildingItems()) {
        const Standing standing{&item, item.BuildingInventoryItem()};
        places_[KeyOf(item.cellJ, item.cellI)].anchored.push_back(standing);
        // A thing whose blueprint isn't found covers just its own cell.
        const int rows = standing.blueprint ? standing.blueprint->row : 1;
        const int cols = standing.blueprint ? standing.blueprint->col : 1;
        for (int j = item.cellJ - rows + 1; j <= item.cellJ; ++j)
            for (int i = item.cellI - cols + 1; i <= item.cellI; ++i)
                places_[KeyOf(j, i)].covering.push_back(standing);
    }
}

const Placement::Place& Placement::At(int j, int i) const {
    // A shared empty place serves for cells with nothing on them, so asking doesn't add entries to
    // the map and the reference stays good.
    static const Place empty;
    const auto found = places_.find(KeyOf(j, i));
    return found == places_.end() ? empty : found->second;
}

bool Placement::IsSupport(const Standing& standing) const {
    return standing.Is(blueprint.needConstructionType) &&
           standing.blueprint->level >= blueprint.needConstructionLevel;
}

bool Placement::IsBuildingPermitted(const Cell& cell, bool isTakeMaxCount) const {
    // The limit is asked only on request; a caller that passes false can place a piece although
    // maxCount is reached.
    if (isTakeMaxCount && blueprint.isLimitedCount && built_ >= blueprint.maxCount)
        return false;
    if (!IsBuildingOnGrid(cell) || IsBuildingOnCellWithSomeResouce(cell))
        return false;
    // Ground and GroundOrFloor have rules of their own. What needs anything else goes to
    // IsCanBuildingOnPlace, which looks for that support.
    if (blueprint.needConstructionType == Types::Ground)
        return IsCanBuildingOnGround(cell) && !IsCrossConstruction(cell);
    if (blueprint.needConstructionType == Types::GroundOrFloor)
        return IsCanBuildingOnGroundOrFloor(cell) && !IsHalfOnFloor(cell) && !IsCrossConstruction(cell) &&
               IsCanBuildFurnitureOnCellWithConstruction(cell);
    return IsCanBuildingOnPlace(cell);
}

bool Placement::IsBuildingOnGrid(const Cell& cell) const {
    // The piece reaches back from its anchor, so small numbers are refused: 2 columns need an
    // anchor at column 2 or higher and then cover 1 and 2. Column 0 and row 0 stay free.
    return cell.mapI - blueprint.col >= 0 && cell.mapJ - blueprint.row >= 0;
}

// A wall stands at the edge of its floor, beside what somebody has dropped there.
bool Placement::IsBuildingOnCellWithSomeResouce(const Cell& cell) const {
    return blueprint.constructionType != Types::Construction && AnyCell(cell, [this](int j, int i) {
               const Cell* found = model.grid.Find(j, i);
               return found && found->isPlacedSomeResource;
           });
}

bool Placement::IsCanBuildingOnPlace(const Cell& cell) const {
    if (blueprint.constructionType == Types::Construction)
        return IsCanBuilConstructionOnCell(cell);
    return IsEnoughNecessaryConstructions(cell) && !IsCrossConstruction(cell) &&
           IsCanBuildFurnitureOnCellWithConstruction(cell);
}

bool Placement::IsCanBuilConstructionOnCell(const Cell& cell) const {
    // The side is compared as well, so one cell can bear walls on different sides.
    const auto taken = [&](const Standing& standing) {
        return standing.Is(blueprint.constructionType) && standing.item->position == cell.position;
    };
    return IsAnchorOfSupport(cell) && std::ranges::none_of(At(cell.mapJ, cell.mapI).anchored, taken) &&
           !IsExistConstructionPositionOnNearCell(cell) && IsCanBuildConstructionOnCellWithFurniture(cell);
}

bool Placement::IsExistConstructionPositionOnNearCell(const Cell& cell) const {
    // The edge between two cells can be named from either of them. A wall stored under the
    // neighbour's name for it must block this one too.
    const Cell twin = AcrossSide(cell);
    return std::ranges::any_of(At(twin.mapJ, twin.mapI).anchored, [&](const Standing& standing) {
        return standing.Is(blueprint.constructionType) && standing.item->position == twin.position;
    });
}

bool Placement::IsCanBuildConstructionOnCellWithFurniture(const Cell& cell) const {
    // Looks at what covers the cell, not at what is anchored there, because a wide piece may reach
    // in from another cell. A wall along its outer edge is allowed; one through its middle isn't.
    for (const Standing& standing : At(cell.mapJ, cell.mapI).covering) {
        if (standing.IsFurniture() &&
            Footprint(standing.item->cellJ, standing.item->cellI, *standing.blueprint)
                .IsInner(cell.mapJ, cell.mapI, cell.position))
            return false;
    }
    return true;
}

// The counterpart of the rule above, for furniture placed after the walls. Looking at anchors is
// enough: both cells beside an inner side belong to the piece, so the wall is found under either
// name.
bool Placement::IsCanBuildFurnitureOnCellWithConstruction(const Cell& cell) const {
    const Footprint own(cell.mapJ, cell.mapI, blueprint);
    return !AnyCell(cell, [&](int j, int i) {
        return std::ranges::any_of(At(j, i).anchored, [&](const Standing& standing) {
            return standing.Is(Types::Construction) && own.IsInner(j, i, standing.item->position);
        });
    });
}

bool Placement::IsEnoughNecessaryConstructions(const Cell& cell) const {
    std::ptrdiff_t found = 0;
    // AnyCell serves as a plain loop here: returning false makes it go on to the next cell. A
    // piece of 2 by 3 needs 6 supports.
    AnyCell(cell, [&](int j, int i) {
        found +=
            std::ranges::count_if(At(j, i).anchored, [this](const Standing& one) { return IsSupport(one); });
        return false;
    });
    return found >= blueprint.row * blueprint.col;
}

bool Placement::IsCrossConstruction(const Cell& cell) const {
    // What gets in the way depends on the kind. A floor is blocked by floors and by whatever needs
    // the same ground as it does, furniture by furniture whether finished or not, and the rest by
    // its own type.
    const auto crosses = [this](const Standing& standing) {
        if (blueprint.constructionType == Types::Floor)
            return standing.Is(Types::Floor) ||
                   (standing.blueprint &&
                    standing.blueprint->needConstructionType == blueprint.needConstructionType);
        if (game::IsFurniture(blueprint))
            return standing.IsFurniture();
        return standing.Is(blueprint.constructionType);
    };
    return AnyCell(cell, [&](int j, int i) { return std::ranges::any_of(At(j, i).covering, crosses); });
}

bool Placement::IsCanBuildingOnGround(const Cell& cell) const {
    return !AnyCell(cell, [this](int j, int i) { return !At(j, i).covering.empty(); });
}

bool Placement::IsCanBuildingOnGroundOrFloor(const Cell& cell) const {
    // Floors and walls may be there, any other anchor refuses. Furniture that merely reaches in
    // from a neighbouring cell is left to IsCrossConstruction.
    return !AnyCell(cell, [this](int j, int i) {
        return std::ranges::any_of(At(j, i).anchored, [](const Standing& standing) {
            return !standing.Is(Types::Floor) && !standing.Is(Types::Construction);
        });
    });
}

bool Placement::IsHalfOnFloor(const Cell& cell) const {
    // The anchor sets the measure and the other cells must agree with it: three cells with floor
    // and one without give true, while all or none give false.
    const bool anchor = IsFloorInCell(cell.mapJ, cell.mapI);
    return AnyCell(cell, [&](int j, int i) { return IsFloorInCell(j, i) != anchor; });
}

bool Placement::IsFloorInCell(int j, int i) const {
    return std::ranges::any_of(At(j, i).anchored, [](const Standing& one) { return one.Is(Types::Floor); });
}
bool Placement::IsFloorUnderFurniture(const Cell& cell) const {
    // Tells whether furniture covers this one cell; the blueprint to be placed plays no part.
    return std::ranges::any_of(At(cell.mapJ, cell.mapI).covering, &Standing::IsFurniture);
}
bool Placement::IsConstructionOnFloor(const Cell& cell) const {
    return std::ranges::any_of(At(cell.mapJ, cell.mapI).anchored,
                               [](const Standing& one) { return one.Is(Types::Construction); });
}
const CraftingBlueprint* Placement::OnFloor(const Cell& cell) const {
    const Place& place = At(cell.mapJ, cell.mapI);
    // Furniture is named before a wall when both are there. Null means that neither was found.
    for (const Standing& one : place.covering)
        if (one.IsFurniture())
            return one.blueprint;
    for (const Standing& one : place.anchored)
        if (one.Is(Types::Construction))
            return one.blueprint;
    return nullptr;
}
bool Placement::IsRuinOn(const Cell& cell) const {
    const bool wall = blueprint.constructionType == Types::Construction;
    const auto ruined = [&](const Cell& on) {
        return std::ranges::any_of(At(on.mapJ, on.mapI).covering, [&](const Standing& one) {
            // A wall looks for a broken wall on the same edge; anything else looks for broken
            // things that aren't walls, wherever they lie on the cell.
            return one.item->IsBroken() && one.Is(Types::Construction) == wall &&
                   (!wall || one.item->position == on.position);
        });
    };
    // A wall has one edge with two names, so both are tried. Other pieces are tested over all the
    // cells they would cover.
    if (wall)
        return ruined(cell) || ruined(AcrossSide(cell));
    return AnyCell(cell, [&](int j, int i) {
        Cell on;
        on.mapJ = j;
        on.mapI = i;
        return ruined(on);
    });
}
bool Placement::IsOnOutline(const Cell& cell) const {
    const Cell across = AcrossSide(cell);
    // True when there is floor on exactly one side of the edge; with floor on both sides or on
    // neither it is false.
    return IsFloorInCell(cell.mapJ, cell.mapI) != IsFloorInCell(across.mapJ, across.mapI);
}
const CraftingBlueprint* Placement::WallOn(const Cell& cell) const {
    // Each of the two cells carries its own name for the edge, so the wall is found whichever cell
    // it was built from.
    for (const Cell& side : {cell, AcrossSide(cell)})
        for (const Standing& one : At(side.mapJ, side.mapI).anchored)
            if (one.Is(Types::Construction) && one.item->position == side.position)
                return one.blueprint;
    return nullptr;
}
std::optional<const CraftingBlueprint*> Placement::BeforeDoor(const Cell& cell) const {
    // There are three answers: empty when both sides are free, null inside when a resource lies
    // there, and a blueprint when furniture stands there. Furniture returns at once and so goes
    // before a resource found on the first side.
    std::optional<const CraftingBlueprint*> found;
    for (const Cell& side : {cell, AcrossSide(cell)}) {
        for (const Standing& one : At(side.mapJ, side.mapI).covering)
            if (one.IsFurniture())
                return one.blueprint;
        if (const Cell* there = model.grid.Find(side.mapJ, side.mapI); there && there->isPlacedSomeResource)
            found.emplace(nullptr);
    }
    return found;
}
// Works both ways: a door asks what stands before it, furniture asks for a door on any side of its
// cells. Other kinds get an empty answer.
std::optional<const CraftingBlueprint*> Placement::InDoorway(const Cell& cell) const {
    if (IsDoor(&blueprint))
        return BeforeDoor(cell);
    std::optional<const CraftingBlueprint*> found;
    if (game::IsFurniture(blueprint))
        AnyCell(cell, [&](int j, int i) {
            Cell below;
            below.mapJ = j;
            below.mapI = i;
            for (const Sides side : kSides) {
                below.position = side;
                if (const CraftingBlueprint* wall = WallOn(below); IsDoor(wall))
                    found = wall;
            }
            // Stops at the first cell that has a door beside it.
            return found.has_value();
        });
    return found;
}
bool Placement::BehindOpenDoor(const Cell& cell) const {
    return AnyCell(cell, [&](int j, int i) {
        Cell below;
        below.mapJ = j;
        below.mapI = i;
        // From each side without a wall it steps to the neighbouring cell and looks there for a
        // door at right angles to the step. If the right side is open, a door at the top or bottom
        // of the cell to the right counts.
        return std::ranges::any_of(kSides, [&](Sides toward) {
            below.position = toward;
            return !WallOn(below) &&
                   std::ranges::any_of(kSides, [&, next = AcrossSide(below)](Sides side) mutable {
                       next.position = side;
                       return IsVertical(side) != IsVertical(toward) && IsDoor(WallOn(next));
                   });
        });
    });
}
bool Placement::IsAnchorOfAny(const Cell& cell) const {
    return !At(cell.mapJ, cell.mapI).anchored.empty();
}
bool Placement::IsAnchorOfFurniture(const Cell& cell) const {
    return std::ranges::any_of(At(cell.mapJ, cell.mapI).anchored, &Standing::IsFurniture);
}
bool Placement::IsAnchorOfSupport(const Cell& cell) const {
    return std::ranges::any_of(At(cell.mapJ, cell.mapI).anchored,
                               [this](const Standing& one) { return IsSupport(one); });
}

// --- blueprints among each other

const CraftingBlueprint* GetNextLevelBuildingBleprint(const CraftingBlueprint& blueprint) {
    // The next level has the same improveName and a level higher by one. Null comes back for the
    // highest level and for kinds other than floors, walls and furniture.
    const std::vector<CraftingBlueprint>* among = nullptr;
    if (blueprint.constructionType == Types::Floor || blueprint.constructionType == Types::Construction)
        among = &InventoryManager::GetBuildingBlueprints();
    else if (IsFurniture(blueprint))
        among = &InventoryManager::GetFurnitureBlueprints();
    if (!among)
        return nullptr;
    const auto next = std::ranges::find_if(*among, [&](const CraftingBlueprint& one) {
        return one.level == blueprint.level + 1 && one.improveName == blueprint.improveName;
    });
    return next == among->end() ? nullptr : &*next;
}

const CraftingBlueprint* GetAssembledMechanismBleprint(const CraftingBlueprint& blueprint) {
    const auto& all = InventoryManager::GetMechanismBlueprints();
    // The frame and the finished machine share assembledName, so the type has to tell them apart;
    // without that test the frame itself could be found.
    const auto found = std::ranges::find_if(all, [&](const CraftingBlueprint& one) {
        return one.isCanAssembled && one.assembledName == blueprint.assembledName &&
               (one.constructionType == Types::VehicleCompleted ||
                one.constructionType == Types::FurnitureCompleted);
    });
    return found == all.end() ? nullptr : &*found;
}

int GetCountBuildedBlueprint(const BuildingModel& model, const CraftingBlueprint& blueprint) {
    const std::string name = blueprint.name();
    return static_cast<int>(std::ranges::count_if(model.GetAllBuildingItems(), [&](const BuildingItem& item) {
        // A thing that can be assembled is counted by assembledName, so the frame and the finished
        // one fall under the same limit: with maxCount 1, a standing frame already uses it up.
        if (!blueprint.isCanAssembled)
            return item.blueprintName == name;
        const CraftingBlueprint* built = item.BuildingInventoryItem();
        return built && built->assembledName == blueprint.assembledName;
    }));
}

static bool Has(const ItemAmountRow& row, const CraftingBlueprint* currBlueprint) {
    // When the item is the current blueprint itself, the row counts as met whatever its amount,
    // without a look at the inventory.
    return (currBlueprint && rt::EnumName(row.item) == currBlueprint->name()) ||
           InventoryManager::GetItemCount(row.item) >= row.amount;
}

bool IsRequiredInventoryEnough(const CraftingBlueprint& blueprint, const CraftingBlueprint* currBlueprint) {
    return std::ranges::all_of(blueprint.requiredItems,
                               [&](const ItemAmountRow& row) { return Has(row, currBlueprint); });
}

static std::string WithMissing(std::string told, const CraftingBlueprint& blueprint,
                               const CraftingBlueprint* currBlueprint) {
    const char* separator = ": ";
    for (const ItemAmountRow& row : blueprint.requiredItems)
        if (!Has(row, currBlueprint)) {
            // Names the whole amount required, not the part that is lacking: with 5 required and 3
            // at hand it says 5. The separator changes after the first entry, so the list opens
            // with a colon and goes on with commas.
            told += separator + ItemManager::database()[row.item].nameLocalize() + " " +
                    std::to_string(row.amount);
            separator = ", ";
        }
    return told;
}

std::string NotEnoughMaterials(const CraftingBlueprint& blueprint, const CraftingBlueprint* currBlueprint) {
    return WithMissing(rt::Locale::TextOr("Building_Popup/ResourcesIsNotEnough", "Resources isn't enough"),
                       blueprint, currBlueprint);
}

std::string BuiltTheLast(const CraftingBlueprint& blueprint) {
    // Null is passed, so each row is measured against the inventory alone. If nothing is missing,
    // the text stands without a list.
    return WithMissing(rt::Locale::TextOr("Building_Popup/BuiltTheLast", "Built. Another one needs"),
                       blueprint, nullptr);
}

std::string StandsHere(const CraftingBlueprint& inTheWay) {
    return rt::Replace(rt::Locale::TextOr("Building_Popup/Stands", "{0} stands here: remove it first"), "{0}",
                       inTheWay.nameLocalize());
}

} // namespace game
