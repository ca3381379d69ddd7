#pragma once

#include "core/item_name.hpp"

namespace game {

class ItemCollectionBase;

std::uint32_t FreeSlots();                            // of the player's bags together
bool HasOpenStack(ItemName item);                     // in them or in a quick slot, not full yet
bool IsCarried(const ItemCollectionBase* collection); // a bag, or the quick slots

} // namespace game
