/*
 * Compares the stacks that lie on a crafting grid with the layouts of a recipe category, and can
 * move stacks so that a layout fits. The tests start from NeededCells, which flattens the rows of
 * a layout into slots with an item and an amount, and mostly read the grid back through AmountAt.
 * SuppliedLayout, GetBlueprintFromCurrentLayout and FindLack only look. PutIn changes the grid in
 * a fixed order: choose the cells, lay out what is there, pour in the new stack, then divide it
 * among cells of the same item. Nothing is remembered between calls.
 */
#include "items/grid_recipes.hpp"

#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"

#include <algorithm>
#include <set>
#include <tuple>

namespace game {

namespace {

// Stacks in other cells do not matter here, unlike in Suits. A layout that needs nothing passes
// with any grid.
bool Supplies(const ItemCollectionBase& grid, const CraftingBlueprintLayout& layout) {
    return std::ranges::all_of(NeededCells(layout), [&](const NeededCell& needed) {
        return AmountAt(grid, needed) >= needed.amount;
    });
}

// All that lies on the grid lies where the layout wants it.
bool Suits(const ItemCollectionBase& grid, const std::vector<NeededCell>& cells) {
    // Needed cells are all different slots, so the count reaches the number of stacks only if no
    // stack lies elsewhere. With three stacks of which two lie well, 2 is not 3. Cells may still
    // be empty: an empty grid suits every layout.
    const auto matched =
        std::ranges::count_if(cells, [&](const NeededCell& needed) { return AmountAt(grid, needed) > 0; });
    return matched == std::ssize(grid.GetItems());
}

// In all its cells together.
std::uint32_t Needed(const std::vector<NeededCell>& cells, ItemName item) {
    std::uint32_t total = 0;
    for (const NeededCell& needed : cells)
        total += needed.item == item ? needed.amount : 0;
    return total;
}

bool Recognised(const ItemCollectionBase& grid, const CraftingBlueprintLayout& layout) {
    const std::vector<NeededCell> cells = NeededCells(layout);
    // Equal numbers and Suits together mean that each needed cell is filled with its own item, so
    // only amounts are left to test. If two cells need 2 and 1 of one item, stacks of 1 and 2
    // pass, as 3 covers 3.
    return std::size(cells) == grid.GetItems().size() && Suits(grid, cells) &&
           std::ranges::all_of(cells, [&](const NeededCell& needed) {
               return grid.GetItemCount(needed.item) >= Needed(cells, needed.item);
           });
}

// Of the recipes that take all that lies there and some of this too: the one under way, else the one that
// uses up the most of it, and rather one for which all lies well. None: nothing takes it.
std::vector<NeededCell> CellsWith(const ItemCollectionBase& grid, const CraftingCategory& category,
                                  const ItemPtr& more, const CraftingBlueprint* underWay) {
    ItemList all = grid.GetItems();
    all.push_back(more);
    // The amount on the grid as if `coming` units of the new stack lay there already.
    const auto with = [&](ItemName item, std::uint32_t coming) {
        return grid.GetItemCount(item) + (item == more->ID() ? coming : 0);
    };
    std::vector<NeededCell> best;
    std::tuple<bool, std::uint32_t, bool> most;
    for (const CraftingBlueprint& blueprint : category.blueprints)
        for (const CraftingBlueprintLayout& layout : blueprint.blueprintLayouts) {
            const std::vector<NeededCell> cells = NeededCells(layout);
            // One unit of the new stack has to find room, not all of it. With a stack limit of 20
            // and one cell for the item, 20 lying there make 21 and the layout is out. An item
            // without a cell has room for 0, so it rules the layout out too.
            if (!layout.enabled || !std::ranges::all_of(all, [&](const ItemPtr& item) {
                    return with(item->ID(), 1) <=
                           item->maxStackSize * std::ranges::count(cells, item->ID(), &NeededCell::item);
                }))
                continue;
            const bool enough = std::ranges::all_of(cells, [&](const NeededCell& needed) {
                return with(needed.item, more->currentStackSize) >= Needed(cells, needed.item);
            });
            if (underWay && underWay != &blueprint && !enough)
                continue; // the work would stop for nothing
            // Stays 0 for a recipe that would still lack something, so it ranks below one that
            // could start.
            std::uint32_t used = 0;
            for (const NeededCell& needed : cells)
                used += enough ? needed.amount : 0;
            // Tuples compare from left to right: the recipe under way, then the amount used, then
            // whether all lies well. Only a greater value replaces the best, so the earlier layout
            // wins a tie. The test for an empty `best` lets in a first candidate whose values are
            // all zero.
            if (const std::tuple value{&blueprint == underWay, used, Suits(grid, cells)};
                best.empty() || value > most) {
                most = value;
                best = cells;
            }
        }
    return best;
}

// What lies in another's cell goes to its own.
void LayOut(ItemCollectionBase& grid, const std::vector<NeededCell>& cells) {
    const auto liesWell = [&](const ItemPtr& item) {
        return std::ranges::any_of(cells, [&](const NeededCell& needed) {
            return needed.cell == item->index && needed.item == item->ID();
        });
    };
    // The stacks are fetched again for each cell, so moves made for earlier cells are seen.
    // Merging or moving by FillSlot is tried first, and the swap follows only when that returns
    // false.
    for (const NeededCell& needed : cells)
        for (const ItemPtr& item : grid.GetItems())
            if (item->ID() == needed.item && !liesWell(item) &&
                !grid.FillSlot(item->index, grid, needed.cell, item->maxStackSize))
                grid.SwapSlots(item->index, grid, needed.cell);
}

// A fuel that is a material too lies in two cells: each gets its share.
void Share(ItemCollectionBase& grid, const std::vector<NeededCell>& cells) {
    // Each pair comes up in both orders, so either cell can receive from the other.
    for (const NeededCell& one : cells)
        for (const NeededCell& other : cells) {
            const ItemPtr there =
                one.cell != other.cell && one.item == other.item ? grid[other.cell] : nullptr;
            if (!there)
                continue;
            // The division comes first, to count whole makings. With 10 units and cells that need
            // 2 and 1, 10 / 3 gives 3, so the shares are 6 and 3 and one unit is left over.
            // NeededCells drops amounts of 0, so the divisor is above 0.
            const std::uint32_t share = grid.GetItemCount(one.item) / Needed(cells, one.item) * one.amount;
            if (AmountAt(grid, one) < share)
                grid.FillSlot(other.cell, grid, one.cell, std::min(share, there->maxStackSize));
        }
}

template<class Visit> void ForCells(const CraftingCategory& category, Visit visit) {
    for (const CraftingBlueprint& blueprint : category.blueprints)
        for (const CraftingBlueprintLayout& layout : blueprint.blueprintLayouts)
            if (layout.enabled)
                for (const NeededCell& needed : NeededCells(layout))
                    visit(needed);
}

} // namespace

// A slot beyond the end of the grid counts as empty, so a layout may be larger than the grid.
std::uint32_t AmountAt(const ItemCollectionBase& grid, const NeededCell& needed) {
    const ItemPtr there = needed.cell < grid.Size() ? grid[needed.cell] : nullptr;
    return there && there->ID() == needed.item ? there->currentStackSize : 0;
}

std::vector<NeededCell> NeededCells(const CraftingBlueprintLayout& layout) {
    std::vector<NeededCell> cells;
    // Counts on through empty columns and across rows, to match the slot numbers of the grid. With
    // rows of three, the middle of the second row is cell 4.
    std::uint32_t cell = 0;
    for (const auto& row : layout.rows)
        for (const auto& column : row.columns) {
            // Tested before the cast, as a negative amount would turn into a huge one.
            if (column.amount > 0)
                cells.push_back({cell, column.item, static_cast<std::uint32_t>(column.amount)});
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
    // The pointer leads into the blueprint's own list and is good only while that list stays
    // unchanged.
    return found == blueprint.blueprintLayouts.end() ? nullptr : &*found;
}

const CraftingBlueprint* GetBlueprintFromCurrentLayout(const ItemCollectionBase& grid,
                                                       const CraftingCategory& category) {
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
            // A layout that suits and lacks nothing is passed over, and the search goes on.
            if (!layout.enabled || !Suits(grid, cells))
                continue;
            for (const NeededCell& needed : cells)
                if (const std::uint32_t there = AmountAt(grid, needed); there < needed.amount)
                    return Lack{needed, there};
        }
    return {};
}

bool PutIn(ItemCollectionBase& grid, const CraftingCategory& category, ItemPtr item,
           const CraftingBlueprint* underWay) {
    const std::vector<NeededCell> cells = CellsWith(grid, category, item, underWay);
    LayOut(grid, cells);
    // Source and slot are kept for the whole loop, as the stack itself may have moved to the grid
    // after the first FillSlot. The item must lie in a collection.
    ItemCollectionBase& from = *item->itemCollection;
    const std::uint32_t slot = item->index;
    for (const NeededCell& needed : cells)
        if (needed.item == item->ID())
            from.FillSlot(slot, grid, needed.cell, item->maxStackSize);
    // The loop fills matching cells in layout order, so the first may have taken everything until
    // this step.
    Share(grid, cells);
    return !cells.empty();
}

bool MakesAnythingOf(const CraftingCategory& category, ItemName item) {
    bool found = false;
    ForCells(category, [&](const NeededCell& needed) { found = found || needed.item == item; });
    return found;
}

std::uint32_t UsedCells(const CraftingCategory& category) {
    std::uint32_t used = 0;
    // A slot number becomes a count: if the highest used slot is 4, the result is 5. Without
    // enabled layouts it is 0.
    ForCells(category, [&](const NeededCell& needed) { used = std::max(used, needed.cell + 1); });
    return used;
}

bool IsFuelCell(const CraftingCategory& category, std::uint32_t cell) {
    return std::ranges::any_of(category.blueprints, [&](const CraftingBlueprint& blueprint) {
        // One set for each recipe: two recipes with a single fuel each do not make a fuel cell,
        // but two layouts of one recipe with different fuels do. Disabled layouts count here.
        std::set<ItemName> burn;
        for (const CraftingBlueprintLayout& layout : blueprint.blueprintLayouts)
            for (const NeededCell& needed : NeededCells(layout))
                if (needed.cell == cell && ItemManager::database()[needed.item].fuel)
                    burn.insert(needed.item);
        return burn.size() > 1;
    });
}

std::string FuelNames(const CraftingCategory& category) {
    // A list rather than a set, so the names keep the order in which the recipes mention them.
    std::vector<ItemName> burn;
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
