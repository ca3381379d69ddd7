// Answers whether several items would fit together, by filling a copy of the slots' amounts.
#pragma once

#include "items/item_collection_base.hpp"

namespace game {

class RoomPlan {
public:
    explicit RoomPlan(const std::vector<const ItemCollectionBase*>& collections);

    bool Add(const InventoryItemBase& item, std::uint32_t amount); // false: not all of it fits
    bool Remove(ItemName item, std::uint32_t amount);              // false: there are not so many
    void TakeFrom(const InventoryItemBase& stack,
                  std::uint32_t amount); // that lies in one of the collections

private:
    struct Place {
        const ItemCollectionBase* collection;
        std::uint32_t slot;
        ItemName id;
        std::uint32_t amount, limit;
    };
    std::vector<Place> places_;
};

} // namespace game
