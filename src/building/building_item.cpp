/*
 * Ties a stored record to its blueprint and to its place in the grid. The item keeps only the
 * blueprint's name and the cell's indices and side, and looks the rest up again at each question.
 * So a save stays readable after a blueprint is gone, and each method that needs one has an answer
 * for that case.
 */
#include "building/building_item.hpp"

#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

BuildingItem::BuildingItem(std::string name, const CraftingBlueprint& blueprint, const Cell& cell,
                           float angle)
    : uniqueName(std::move(name)), rotateAngle(angle), durability(blueprint.maxDurability) {
    SetBuildingInventoryItem(blueprint);
    SetCellItem(cell);
}

std::span<const FieldRule> BuildingItem::FieldRules() {
    static constexpr FieldRule rules[] = {{.field = "blueprintName", .omitEmpty = true},
                                          {.field = "uniqueName", .omitEmpty = true}};
    return rules;
}

std::string BuildingItem::Key() const {
    return fmt::format("{}_{}_{}_{}", blueprintName, cellJ, cellI, EnumName(position));
}

const CraftingBlueprint* BuildingItem::BuildingInventoryItem() const {
    return InventoryManager::GetBuildingBlueprint(blueprintName);
}

void BuildingItem::SetBuildingInventoryItem(const CraftingBlueprint& blueprint) {
    blueprintName = blueprint.name();
}

bool BuildingItem::IsBroken() const {
    if (durability > 0)
        return false;
    const CraftingBlueprint* blueprint = BuildingInventoryItem();
    return blueprint && blueprint->isCanBeRuined;
}

// The item spreads from its own cell towards smaller indices: with cellI 21 and col 3 it covers
// columns 19 to 21, so this gives 19. One column gives cellI itself.
int BuildingItem::OppositeCellI() const {
    const CraftingBlueprint* blueprint = BuildingInventoryItem();
    return blueprint ? cellI - blueprint->col + 1 : cellI;
}
int BuildingItem::OppositeCellJ() const {
    const CraftingBlueprint* blueprint = BuildingInventoryItem();
    return blueprint ? cellJ - blueprint->row + 1 : cellJ;
}

Cell BuildingItem::CellItem(const BuildingGrid& grid) const {
    const Cell* found = grid.Find(cellJ, cellI);
    if (!found)
        return {};
    Cell cell = *found;
    cell.position = position;
    // The cells that Fill makes carry no offsets of their own, and DeltaPosition would give zero
    // without these two.
    cell.deltaX = grid.cellOffsetX;
    cell.deltaZ = grid.cellOffsetZ;
    return cell;
}

void BuildingItem::SetCellItem(const Cell& cell) {
    cellI = cell.mapI;
    cellJ = cell.mapJ;
    position = cell.position;
}

} // namespace game
