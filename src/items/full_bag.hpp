#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

void TellFull(const InventoryItemBase& item); // the player, that there is no room for it

} // namespace game
