#pragma once

#include "core/hook.hpp"
#include "core/item_name.hpp"

#include <cstdint>

namespace game {

class InventoryItemBase;

// Some of what he could eat or drink is wanted for his tasks. One press doesn't use that up.
struct Promised {
    static inline Hook<std::uint32_t(ItemName)> Count; // that his tasks take
    // False: he has just read what it is wanted for. When he presses again, he means it.
    static bool MayBeUsed(const InventoryItemBase& item);
};

} // namespace game
