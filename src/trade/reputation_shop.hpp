// What the player's good name buys him.
#pragma once

#include "items/item_collection_base.hpp"

namespace game::ReputationShop {

int PriceOf(const InventoryItemBase& item); // of the whole stack
int PriceOf(const ItemCollectionBase& cart);

// All of the cart, or nothing when his reputation is too low. What finds no room stays there and costs
// nothing.
void Buy(ItemCollectionBase& cart);

} // namespace game::ReputationShop
