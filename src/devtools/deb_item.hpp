// What the developer's window gives, and how much of it at a press.
#pragma once

#include "core/item_name.hpp"

#include <span>

namespace game {

struct DebItem {
    ItemName itemName;
    int itemCount;
};

std::span<const DebItem> GrantList();

} // namespace game
