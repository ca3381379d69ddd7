#pragma once

#include "core/item_name.hpp"

namespace game {

std::uint32_t FreeSlots();        // of the player's bags together
bool HasOpenStack(ItemName item); // in them or in a quick slot, not full yet

} // namespace game
