#pragma once

#include "inventory/item_scavenger.hpp"
#include "items/inventory_item_base.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "trade/offer_from_bag.hpp"

namespace game {

// The scavenger's window: his stock, the player's bag, and what of it he offers.
class ScavengerUI : public OfferFromBag {
public:
    rt::Ref<ItemCollectionView> shop;
    rt::Ref<rt::Image> slider;          // filled by the part of the price that is offered
    rt::Ref<rt::Text> message, bargain; // the latter names what is chosen and offered
    rt::Ref<rt::Button> exchangeButton;

    void OnExchangeButtonClicked();

    bool Tapped(ShopSlot& slot) override;
    std::string PriceOf(const InventoryItemBase& item) const override;

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(ScavengerUI, (OfferFromBag), shop, slider, message, bargain, exchangeButton,
             OnExchangeButtonClicked)

private:
    void OnWindowShown();
    bool Takes(const ItemPtr& item) const override;
    void KeepWhatIsNeeded(float price);
    ItemList Chosen() const; // of the stock, with their amounts
    void ChooseNothing();
    void RepaintLayout();
    bool connected_ = false;
    bool priced_ = false; // something is chosen
};

} // namespace game
