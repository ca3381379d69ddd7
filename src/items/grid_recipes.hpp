// What the items on a grid make.
#pragma once

#include "items/crafting_blueprint.hpp"
#include "items/inventory_item_base.hpp"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

class ItemCollectionBase;

struct NeededCell {
    std::uint32_t cell = 0; // slot of the grid
    ItemName item{};
    std::uint32_t amount = 0;
};
std::vector<NeededCell> NeededCells(const CraftingBlueprintLayout& layout);
std::uint32_t AmountAt(const ItemCollectionBase& grid, const NeededCell& needed); // of that item in that cell

// The first layout for which every cell holds enough; none: nothing can be made now.
const CraftingBlueprintLayout* SuppliedLayout(const ItemCollectionBase& grid,
                                              const CraftingBlueprint& blueprint);

// The first recipe whose materials lie in their cells with nothing beside them. The amounts count over the
// whole grid, so a recognised recipe may still not be supplied.
const CraftingBlueprint* GetBlueprintFromCurrentLayout(const ItemCollectionBase& grid,
                                                       const CraftingCategory& category);

// What is still missing for the first recipe that suits the items on the grid: a cell and how many lie in it.
struct Lack {
    NeededCell needed;
    std::uint32_t there = 0;
};
std::optional<Lack> FindLack(const ItemCollectionBase& grid, const CraftingCategory& category);

// As much of a stack as a recipe takes together with all that lies there, which is laid out anew for it: the
// one under way, if it can, else one that lacks nothing then. False: none does.
bool PutIn(ItemCollectionBase& grid, const CraftingCategory& category, ItemPtr item,
           const CraftingBlueprint* underWay = nullptr);
bool MakesAnythingOf(const CraftingCategory& category, ItemName item);

// Cells that any recipe of the category uses, from the first one on.
std::uint32_t UsedCells(const CraftingCategory& category);
// Some recipe takes one fuel as well as another there. Logs that only become boards are a material.
bool IsFuelCell(const CraftingCategory& category, std::uint32_t cell);
std::string FuelNames(const CraftingCategory& category); // all that burns there: "Pine logs, Charcoal"

} // namespace game
