#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

// A preset item of a box in a scene file.
struct ItemInit {
    ItemName item{};
    std::uint32_t amount = 1;
    int durability = 0; // wear
    ItemPtr Create() const;
    DESCRIBE(ItemInit, (), item, amount, durability)
};

} // namespace game
