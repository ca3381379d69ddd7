/*
 * Compares what lies on a station's grid with the layouts of a category's recipes, and keeps no
 * state. NeededCells turns a layout into a list of cells with item and amount, and AmountAt reads
 * the grid for one such entry; the matching is built on these two. It has two degrees: a recipe is
 * recognised by the right places and the total of each item, but supplied only when each cell
 * holds its full amount. FindLack tells what is short between the two.
 */
#include "crafting/grid_recipes.hpp"

#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"

#include <algorithm>
#include <set>

namespace game {

namespace {

// Other things on the grid don't matter here, unlike in Suits.
bool Supplies(const ItemCollectionBase& grid, const CraftingBlueprintLayout& layout) {
    return std::ranges::all_of(NeededCells(layout), [&](const NeededCell& needed) {
        return AmountAt(grid, needed) >= needed.amount;
    });
}

// All that lies on the grid lies where the layout wants it.
bool Suits(const ItemCollectionBase& grid, const std::vector<NeededCell>& cells) {
    // The needed cells are all different, so if as many of them match as there are items on the
    // grid, nothing lies elsewhere. An empty grid suits any layout, as 0 equals 0.
    const auto matched =
        std::ranges::count_if(cells, [&](const NeededCell& needed) { return AmountAt(grid, needed) > 0; });
    return matched == std::ssize(grid.GetItems());
}

// The amounts may be spread wrongly over the right cells. Where 1 and 3 of an item are wanted and
// 2 and 2 lie there, the total of 4 is enough to recognise the recipe, though Supplies refuses it
// for the second cell.
bool Recognised(const ItemCollectionBase& grid, const CraftingBlueprintLayout& layout) {
    const std::vector<NeededCell> cells = NeededCells(layout);
    return std::size(cells) == grid.GetItems().size() && Suits(grid, cells) &&
           std::ranges::all_of(cells, [&](const NeededCell& needed) {
               std::uint32_t total = 0;
               for (const NeededCell& other : cells)
                   total += other.item == needed.item ? other.amount : 0;
               return grid.GetItemCount(needed.item) >= total;
           });
}

template<class Visit> void ForCells(const CraftingCategory& category, Visit visit) {
    for (const CraftingBlueprint& blueprint : category.blueprints)
        for (const CraftingBlueprintLayout& layout : blueprint.blueprintLayouts)
            if (layout.enabled)
                for (const NeededCell& needed : NeededCells(layout))
                    visit(needed);
}

} // namespace

std::uint32_t AmountAt(const ItemCollectionBase& grid, const NeededCell& needed) {
    // A layout may reach past the end of the grid; such a cell counts as empty, and so does one
    // that holds a different item.
    const ItemPtr there = needed.cell < grid.Size() ? grid[needed.cell] : nullptr;
    return there && there->ID() == needed.item ? there->currentStackSize : 0;
}

std::vector<NeededCell> NeededCells(const CraftingBlueprintLayout& layout) {
    std::vector<NeededCell> cells;
    std::uint32_t cell = 0;
    for (const auto& row : layout.rows)
        for (const auto& column : row.columns) {
            if (column.amount > 0)
                cells.push_back({cell, column.item, static_cast<std::uint32_t>(column.amount)});
            // Counted for unneeded columns too, because the number must be the cell's index on the
            // grid. With rows of three, the second row starts at 3.
            ++cell;
        }
    return cells;
}

const CraftingBlueprintLayout* SuppliedLayout(const ItemCollectionBase& grid,
                                              const CraftingBlueprint& blueprint) {
    const auto found =
        std::ranges::find_if(blueprint.blueprintLayouts, [&](const CraftingBlueprintLayout& layout) {
            return layout.enabled && Supplies(grid, layout);
        });
    // Points into the blueprint, so it holds only as long as those layouts stay where they are.
    return found == blueprint.blueprintLayouts.end() ? nullptr : &*found;
}

const CraftingBlueprint* GetBlueprintFromCurrentLayout(const ItemCollectionBase& grid,
                                                       const CraftingCategory& category) {
    // If several recipes match, the first in the category's order wins.
    const auto found = std::ranges::find_if(category.blueprints, [&](const CraftingBlueprint& blueprint) {
        return std::ranges::any_of(blueprint.blueprintLayouts, [&](const CraftingBlueprintLayout& layout) {
            return layout.enabled && Recognised(grid, layout);
        });
    });
    return found == category.blueprints.end() ? nullptr : &*found;
}

std::optional<Lack> FindLack(const ItemCollectionBase& grid, const CraftingCategory& category) {
    for (const CraftingBlueprint& blueprint : category.blueprints)
        for (const CraftingBlueprintLayout& layout : blueprint.blueprintLayouts) {
            const std::vector<NeededCell> cells = NeededCells(layout);
            // An empty grid suits too, so the answer is then the first needed cell of the first
            // enabled layout that has one.
            if (!layout.enabled || !Suits(grid, cells))
                continue;
            for (const NeededCell& needed : cells)
                if (const std::uint32_t there = AmountAt(grid, needed); there < needed.amount)
                    return Lack{needed, there};
        }
    return {};
}

std::uint32_t UsedCells(const CraftingCategory& category) {
    std::uint32_t used = 0;
    // One more than the highest index, so gaps below it are included; 0 if no cell is needed.
    ForCells(category, [&](const NeededCell& needed) { used = std::max(used, needed.cell + 1); });
    return used;
}

bool IsFuelCell(const CraftingCategory& category, std::uint32_t cell) {
    return std::ranges::any_of(category.blueprints, [&](const CraftingBlueprint& blueprint) {
        std::set<ItemName> burn;
        for (const CraftingBlueprintLayout& layout : blueprint.blueprintLayouts)
            for (const NeededCell& needed : NeededCells(layout))
                if (needed.cell == cell && ItemManager::database()[needed.item].fuel)
                    burn.insert(needed.item);
        // The layouts of one recipe must accept at least two different fuels in this cell. Wood
        // that is wanted there as the only burnable item is a material, not a choice of fuel.
        return burn.size() > 1;
    });
}

std::string FuelNames(const CraftingCategory& category) {
    std::vector<ItemName> burn;
    // Each name comes once, in the order in which the recipes first mention it.
    ForCells(category, [&](const NeededCell& needed) {
        if (ItemManager::database()[needed.item].fuel && IsFuelCell(category, needed.cell) &&
            std::ranges::find(burn, needed.item) == burn.end())
            burn.push_back(needed.item);
    });
    std::string names;
    for (const ItemName item : burn)
        names += (names.empty() ? "" : ", ") + ItemManager::database()[item].nameLocalize();
    return names;
}

} // namespace game
