#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/signal.hpp"

#include <cstdint>

namespace game {

struct CraftingBlueprint;
struct CraftingCategory;

struct ItemCrafted {
    const CraftingCategory& category;
    const CraftingBlueprint& blueprint;
    ItemName item;
    std::uint32_t amount;
    bool byHand; // else in a station
};

inline rt::Signal<const ItemCrafted&> OnItemCrafted; // once an item that the recipe gives

} // namespace game
