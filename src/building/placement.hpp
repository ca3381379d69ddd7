// Whether a blueprint may stand on a cell, and for a wall on which side of it. Reads the base once, when it
// is made: build a new one after each change.
//
// Of its cells, the anchor is the one with the largest indices: `row` rows and `col` columns reach from it
// towards lower ones. A side inside such a footprint, where no wall may stand, is an inner side.
#pragma once

#include "building/cell.hpp"
#include "items/crafting_blueprint.hpp"

#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>

namespace game {

struct BuildingItem;
class BuildingModel;
struct Cell;

class Placement {
public:
    Placement(const BuildingModel& model, const CraftingBlueprint& blueprint);

    // All rules together. isTakeMaxCount: also that there may be no more than so many of it.
    bool IsBuildingPermitted(const Cell& cell, bool isTakeMaxCount) const;

    bool IsBuildingOnGrid(const Cell& cell) const;
    bool IsBuildingOnCellWithSomeResouce(const Cell& cell) const;
    bool IsCanBuildingOnPlace(const Cell& cell) const;
    bool IsCanBuilConstructionOnCell(const Cell& cell) const;
    bool IsExistConstructionPositionOnNearCell(const Cell& cell) const; // each line has a side on two cells
    bool IsCanBuildConstructionOnCellWithFurniture(const Cell& cell) const;
    bool IsCanBuildFurnitureOnCellWithConstruction(const Cell& cell) const;
    bool IsEnoughNecessaryConstructions(const Cell& cell) const;
    bool IsCrossConstruction(const Cell& cell) const;
    bool IsCanBuildingOnGround(const Cell& cell) const;
    bool IsCanBuildingOnGroundOrFloor(const Cell& cell) const;
    bool IsHalfOnFloor(const Cell& cell) const; // no wall could close the house there

    bool IsFloorInCell(int j, int i) const;
    bool IsFloorUnderFurniture(const Cell& cell) const;       // furniture stands on it
    bool IsConstructionOnFloor(const Cell& cell) const;       // a wall does
    const CraftingBlueprint* OnFloor(const Cell& cell) const; // one of these; none
    bool IsRuinOn(const Cell& cell) const;    // where the blueprint would stand; of walls, on that side
    bool IsOnOutline(const Cell& cell) const; // the cell's side has a floor on one side alone
    const CraftingBlueprint* WallOn(const Cell& cell) const; // takes that side, named from either cell; none
    // What would stand right before or behind a door on that side; null for something of the place itself.
    // None: a step stays free.
    std::optional<const CraftingBlueprint*> BeforeDoor(const Cell& cell) const;
    // The same for the blueprint, be it a door or furniture that may stand before one.
    std::optional<const CraftingBlueprint*> InDoorway(const Cell& cell) const;
    // Beside a doorway: who stands there to use the furniture has the open leaf in his back.
    bool BehindOpenDoor(const Cell& cell) const;
    bool IsAnchorOfAny(const Cell& cell) const;
    bool IsAnchorOfFurniture(const Cell& cell) const;
    bool IsAnchorOfSupport(const Cell& cell) const; // of the type and level that the blueprint needs below it

    // Whether `test` holds for any (cell's j, i) below the blueprint, if it stands on the cell.
    template<class Test> bool AnyCell(const Cell& cell, Test test) const {
        for (int j = cell.mapJ - blueprint.row + 1; j <= cell.mapJ; ++j)
            for (int i = cell.mapI - blueprint.col + 1; i <= cell.mapI; ++i)
                if (test(j, i))
                    return true;
        return false;
    }

    const BuildingModel& model;
    const CraftingBlueprint& blueprint;

private:
    struct Standing {
        const BuildingItem* item;
        const CraftingBlueprint* blueprint; // none: unknown, fills one cell and is of no type
        bool Is(CraftingBlueprint::ConstructionTypes type) const {
            return blueprint && blueprint->constructionType == type;
        }
        bool IsFurniture() const;
    };
    struct Place { // as the base was built
        std::vector<Standing> anchored, covering;
    };
    const Place& At(int j, int i) const;
    bool IsSupport(const Standing& standing) const;

    std::unordered_map<std::int64_t, Place> places_;
    int built_ = 0; // copies of the blueprint
};

bool IsFurniture(const CraftingBlueprint& blueprint); // a mechanism too, once it is assembled

// --- what one blueprint has to do with others; none when there is no such
const CraftingBlueprint* GetNextLevelBuildingBleprint(const CraftingBlueprint& blueprint);
const CraftingBlueprint* GetAssembledMechanismBleprint(const CraftingBlueprint& blueprint);
int GetCountBuildedBlueprint(const BuildingModel& model, const CraftingBlueprint& blueprint);
// Whether the player carries what it takes; to improve `currBlueprint`, that one itself need not be in the
// bag.
bool IsRequiredInventoryEnough(const CraftingBlueprint& blueprint,
                               const CraftingBlueprint* currBlueprint = nullptr);
std::string NotEnoughMaterials(const CraftingBlueprint& blueprint,
                               const CraftingBlueprint* currBlueprint = nullptr); // says which
std::string BuiltTheLast(const CraftingBlueprint& blueprint); // "Built. Another one needs: Pine logs 2"
std::string StandsHere(const CraftingBlueprint& inTheWay);    // "Wooden wall stands here: remove it first"

} // namespace game
