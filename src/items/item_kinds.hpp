// A kind of item that does something of its own enters its class here, in the file of that class; others are
// an InventoryItemBase.
#pragma once

#include "items/inventory_item_base.hpp"
#include "items/item_definition.hpp"

#include <map>

namespace game {

inline std::map<ItemKind, ItemPtr (*)(const ItemDefinition&)> itemKinds;

template<class Item> bool RegisterItemKind(ItemKind kind) {
    return itemKinds
        .emplace(kind, [](const ItemDefinition& of) -> ItemPtr { return std::make_shared<Item>(of); })
        .second;
}

} // namespace game
