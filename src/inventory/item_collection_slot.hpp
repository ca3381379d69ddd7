#pragma once

#include "inventory/item_collection_slot_ui.hpp"

namespace rt {
class Image;
class Toggle;
} // namespace rt

namespace game {

class ItemCollectionBase;
class SlotWindow;

// A slot of the game's own windows: knows what drops and taps mean while a box, trader or station is open,
// and shows the wear of its item.
class ItemCollectionSlot : public ItemCollectionSlotUI {
public:
    static inline rt::Signal<const InventoryItemBase&> Chosen;     // by a touch
    static inline rt::Signal<const InventoryItemBase&> UsePressed; // the button that uses the chosen one

    rt::Ref<rt::Image> sliderStrength; // what is left until the item breaks
    bool hideSliderWhenFull = true;    // no bar for what never wears
    rt::Ref<rt::Toggle> toggle;        // chooses the slot

    // The player wants to repair things with this; it has no use of its own.
    static inline rt::Signal<const ItemPtr&> RepairKitChosen;

    void Click();     // chosen, or no longer
    void ChooseUse(); // the bag's use button
    void TriggerUse() override;
    void Repaint() override;
    void RepaintCooldown() override;
    void DropOn(ItemCollectionSlotUI& to) override;
    bool CheckMobileInput(int taps) override;
    void ShowInfo() const override;
    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(ItemCollectionSlot, (ItemCollectionSlotUI), sliderStrength, hideSliderWhenFull)

    // Fills the other stack up where the collections' own merge wants all or nothing.
    static bool SwapOrMergeSlot(ItemCollectionBase& collection1, std::uint32_t slot1,
                                ItemCollectionBase& collection2, std::uint32_t slot2);
    static bool CanMergeAddSlots(const ItemCollectionBase& collection1, std::uint32_t slot1,
                                 const ItemCollectionBase& collection2, std::uint32_t slot2);
    static bool MergeAddSlots(ItemCollectionBase& collection1, std::uint32_t slot1,
                              ItemCollectionBase& collection2, std::uint32_t slot2);

protected:
    static void UseItself(const ItemPtr& item);
    bool MayBeUsedHere(const InventoryItemBase& item) const;
    void TellReferenceUsed(const ItemPtr& item);
    // Into a free slot of the player's equipment that suits it; false: it stays.
    static bool PutOn(const ItemPtr& item);

private:
    void ShowRarity(const ItemPtr& shown);
    std::optional<std::pair<rt::Colour, rt::Colour>> plain_; // of the slot without a rare item

    enum class Drop { Nothing, Done, NotAsked };
    Drop DropAtTraderOrFigure(ItemCollectionSlotUI& to);
    bool DropAtBoxOrStation(ItemCollectionSlotUI& to); // false: none of them is open
    static void UseInCraftingGrid(const ItemPtr& item, const SlotWindow& window);
    static void TellItDoesNotBelong(const InventoryItemBase& item);
    static void UseInRequirements(const ItemPtr& item, const SlotWindow& window);
};

} // namespace game
