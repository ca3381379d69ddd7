#pragma once

#include "inventory/item_collection_view.hpp"
#include "trade/shop_slot.hpp"

namespace game {

// The window in which the player gives the raiders of what he found: the more it is worth, the better his
// name. The offer only points at things in the bag: nothing has to come back when the window closes.
class RaiderUI : public rt::Component, public ShopWindow {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionView> offer, bag;
    rt::Ref<rt::Text> description, reputation, reputationAdd;
    rt::Ref<rt::Object> shareButton, noShareButton;
    float coinsForOne = 1; // of worth, for a unit of the steps below
    int currentReputation = 0;

    static int ReputationFor(float worth); // in such units
    void OnCraftButtonClicked();           // share
    void OnNoShareButtonClicked();

    bool Tapped(ShopSlot& slot) override;
    void Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) override;
    std::string PriceOf(const InventoryItemBase& item) const override;
    bool Marks(const ShopSlot& slot) const override;

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(RaiderUI, (rt::Component), window, offer, bag, description, reputation, reputationAdd,
             shareButton, noShareButton, coinsForOne, OnCraftButtonClicked, OnNoShareButtonClicked)

private:
    void Offer(const ItemPtr& item, int slot);
    void Withdraw(const ItemPtr& item);
    void RepaintLayout();
    static void End(bool content); // whether they are
    bool changed_ = false;
};

} // namespace game
