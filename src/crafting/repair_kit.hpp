// What a repair kit does to worn things. Each repair takes some of what an item can ever have: it comes back
// to 90 parts of a hundred, the next time to 80.
#pragma once

#include "items/inventory_item_base.hpp"

namespace game::RepairKit {

inline constexpr int incrementRepair = 10; // percent that a repair takes for good

// What such a kit is for: weapons, or clothes and armour. In the bag, then what he wears.
ItemList Candidates(const InventoryItemBase& kit);

int LifeAfter(const InventoryItemBase& item);         // percent of its life that a repair would give it
bool CanRepair(const InventoryItemBase& item);        // not what is gone: a bite may break what he wears
bool Repair(const ItemPtr& item, const ItemPtr& kit); // uses up one kit; false: nothing has changed

} // namespace game::RepairKit
