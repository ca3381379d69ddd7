#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

// Why nothing goes in: "Your bag is full", or that he is dead; now and then also how to get a larger one,
// while he wears none.
std::string FullBagText();
void TellFull(const InventoryItemBase& item); // the player, that there is no room for it
// True: the worn backpack must stay on, since what he carries needs it, and he has read so. `to` and
// `replacement` as for ItemCollectionBase::CanLeave.
bool TellItIsNeeded(const InventoryItemBase& worn, const ItemCollectionBase* to,
                    const InventoryItemBase* replacement = nullptr);

} // namespace game
