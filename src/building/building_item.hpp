// One thing that the player has built at home, as it is stored.
#pragma once

#include "building/cell.hpp"

#include <span>

namespace game {

struct CraftingBlueprint;

struct BuildingItem {
    std::string blueprintName;
    std::string uniqueName;   // under which what lies in it is stored
    int cellI = 0, cellJ = 0; // the corner of its cells with the largest indices
    float rotateAngle = 0;    // degrees
    Cell::Positions position = Cell::Positions::Left;
    float durability = 0;

    BuildingItem() = default;
    BuildingItem(std::string uniqueName, const CraftingBlueprint& blueprint, const Cell& cell,
                 float rotateAngle);

    std::string Key() const; // "Wall 1_19_21_Top": by it the standing object is found again
    const CraftingBlueprint* BuildingInventoryItem() const; // none when the game knows it no more
    void SetBuildingInventoryItem(const CraftingBlueprint& blueprint);
    bool IsBroken() const; // can be ruined, and is
    int OppositeCellI() const;
    int OppositeCellJ() const;
    // A copy of the grid's cell, with this one's side; cell (0, 0) when the grid has none such.
    Cell CellItem(const BuildingGrid& grid) const;
    void SetCellItem(const Cell& cell);

    static std::span<const rt::FieldRule> FieldRules();
    DESCRIBE(BuildingItem, (), blueprintName, uniqueName, cellI, cellJ, rotateAngle, position, durability)
};

} // namespace game
