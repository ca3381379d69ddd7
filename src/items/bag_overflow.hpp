#pragma once

#include "core/hook.hpp"
#include "core/item_state.hpp"

namespace game::BagOverflow {

// Items that found no room when the bag was loaded. They wait in the store until there is a mailbox.
void Keep(const std::vector<ItemState>& items);
inline Hook<bool(const ItemState&)> Send; // false: there is no mailbox yet
void HandOver();                          // to the mailbox, when there is one

} // namespace game::BagOverflow
