// Answers whether several items would fit together, by filling a copy of the slots' amounts.
#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

class ItemCollectionBase;

// Food or medicine: it moves into the quick slots by itself once the bag is full, and leaves its place to
// other things. A weapon only gets there by his own hand.
bool ReadyToHand(const ItemDefinition& item);

class RoomPlan {
public:
    explicit RoomPlan(const std::vector<const ItemCollectionBase*>& collections);
    // Last of all, and only for what is ready to hand.
    void AddQuickSlots(const ItemCollectionBase& collection);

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
        bool quick = false, ready = false; // a quick slot; holds what may move into one

        void Lose(std::uint32_t count) {
            amount -= count;
            if (amount == 0) {
                id = kNoItem;
                ready = false;
            }
        }
    };
    bool MakeRoom();
    void AddPlaces(const ItemCollectionBase& collection, bool quick);
    std::vector<Place> places_;
};

RoomPlan PlanOfLoot(); // of his bags and quick slots

} // namespace game
