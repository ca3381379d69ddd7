// Slots that behave or look otherwise than those of the bag.
#pragma once

#include "inventory/item_collection_slot.hpp"

namespace rt {
class Button;
class Image;
class Text;
} // namespace rt

namespace game {

// In a list of loot: gone when empty, a touch takes the item.
class ItemCollectionSlotLoot : public ItemCollectionSlot {
public:
    static inline bool hideWhenEmpty = true;
    void PickupItem();
    bool CheckMobileInput(int taps) override;
    void Repaint() override;
    DESCRIBE(ItemCollectionSlotLoot, (ItemCollectionSlot))
};

// In the window of a box: a tap takes the item, clothes go straight onto the body.
class ItemCollectionSlotUIBox : public ItemCollectionSlot {
public:
    void TriggerUse() override;
    DESCRIBE(ItemCollectionSlotUIBox, (ItemCollectionSlot))
};

// A quick slot: a tap uses the item where it lies.
class ItemCollectionSlotUIKeyTrigger : public ItemCollectionSlot {
public:
    rt::Ref<rt::Text> keyCombinationText;
    bool usesAtOnce = false; // with the first tap, as on the HUD
    std::string keyCombination() const;
    void SetKeyCombination(const std::string& keys);
    void TriggerUse() override;
    bool CheckMobileInput(int taps) override;
    DESCRIBE(ItemCollectionSlotUIKeyTrigger, (ItemCollectionSlot), keyCombinationText, usesAtOnce)
};

// A cell that asks for an amount of something: "3/5".
class ItemCollectionSlotTrader : public ItemCollectionSlot {
public:
    rt::Ref<rt::Image> iconInfo; // what is wanted, or the reward
    std::string amountInfo = "0";
    bool CheckMobileInput(int taps) override;
    void Repaint() override;
    DESCRIBE(ItemCollectionSlotTrader, (ItemCollectionSlot), iconInfo, amountInfo)
};

// In a list that only shows: nothing moves, a long press explains.
class ItemCollectionSlotStatic : public ItemCollectionSlotUI {
public:
    rt::Ref<rt::Button> button;
    rt::Ref<rt::Image> sliderDurability, sliderRepair;
    bool hideSliderWhenFull = true;
    void OnCreate() override;
    bool CheckMobileInput(int) override { return false; }
    void ShowInfo() const override;
    void OnPointerLeave(const rt::PointerEvent&) override;
    bool Drags() const override { return false; }
    void Repaint() override;
    DESCRIBE(ItemCollectionSlotStatic, (ItemCollectionSlotUI), button, sliderDurability, sliderRepair,
             hideSliderWhenFull)
};

} // namespace game
