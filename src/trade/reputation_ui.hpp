#pragma once

#include "inventory/item_collection_view.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "trade/shop_slot.hpp"

namespace game {

class ItemCollectionBase;

// The shop that takes a good name for money: a touch puts things into the cart and back.
class ReputationUI : public rt::Component, public ShopWindow {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionBase> shopCollection, itemsCollection; // the stock and the cart
    rt::Ref<rt::Button> exchangeButton;
    rt::Ref<rt::Text> reputation, sumItems, reputationOst; // what he has, what the cart costs, what is left
    rt::Ref<rt::Text> message;
    rt::Colour itemsAvailableColor, itemsNotAvailableColor;

    void OnExchangeButtonClicked();

    bool Tapped(ShopSlot& slot) override;
    void Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) override;
    std::string PriceOf(const InventoryItemBase& item) const override;

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(ReputationUI, (rt::Component), window, shopCollection, itemsCollection, exchangeButton,
             reputation, sumItems, reputationOst, message, itemsAvailableColor, itemsNotAvailableColor,
             OnExchangeButtonClicked)

private:
    void OnWindowShown();
    void RepaintLayout();
};

} // namespace game
