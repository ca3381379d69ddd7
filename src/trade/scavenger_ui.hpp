#pragma once

#include "inventory/item_collection_view.hpp"
#include "inventory/item_scavenger.hpp"
#include "trade/shop_slot.hpp"

namespace game {

// The scavenger's window: his stock, the player's bag, and what of it he offers. The offer only points at
// things in the bag: nothing has to come back when the window closes.
class ScavengerUI : public rt::Component, public ShopWindow {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionView> shop, offer, bag;
    rt::Ref<rt::Image> slider; // filled by the part of the price that is offered
    rt::Ref<rt::Text> message;
    rt::Ref<rt::Button> exchangeButton;

    void OnExchangeButtonClicked();

    bool Tapped(ShopSlot& slot) override;
    void Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) override;
    std::string PriceOf(const InventoryItemBase& item) const override;
    bool Marks(const ShopSlot& slot) const override;

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(ScavengerUI, (rt::Component), window, shop, offer, bag, slider, message, exchangeButton,
             OnExchangeButtonClicked)

private:
    void OnWindowShown();
    void Offer(const ItemPtr& item, int slot);
    void Withdraw(const ItemPtr& item);
    void ForgetWhatIsGone();
    void TakeBackWhatIsTooMuch(float price);
    ItemCollectionBase::Items Chosen() const; // of the stock, with their amounts
    void ChooseNothing();
    void RepaintLayout();
    bool changed_ = false, connected_ = false;
};

} // namespace game
