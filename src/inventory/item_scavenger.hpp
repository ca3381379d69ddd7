#pragma once

#include "inventory/item_collection_slot.hpp"

namespace rt {
class Button;
class Toggle;
} // namespace rt

namespace game {

// On a slot of the scavenger's shop: chooses how many of its item to buy.
class ItemScavenger : public rt::Component {
public:
    rt::Ref<rt::Button> plusButton, minusButton;
    float shopPrice = 0;     // of what is chosen; 0: nothing
    rt::Signal<> OnSelected; // the choice changed: the shop adds up anew

    void SelectShopItem(bool selected);
    void AddShopItem();
    void SubstractShopItem();
    void CancelShopItem();

    void OnStart() override;
    DESCRIBE(ItemScavenger, (rt::Component), plusButton, minusButton, AddShopItem, SubstractShopItem)

private:
    void SetAmount(std::uint32_t amount);
    void ShowButtons(bool shown);
    rt::Ref<rt::Toggle> toggle;
    rt::Ref<ItemCollectionSlot> itemSlot;
};

} // namespace game
