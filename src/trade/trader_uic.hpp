#pragma once

#include "inventory/item_collection_view.hpp"
#include "trade/shop_slot.hpp"
#include "trade/trader_ui.hpp"

namespace game {

// The same deal over a grid: the player lays out what is asked for. What lies there only points into his bag,
// so nothing has to come back when the window closes.
class TraderUIC : public TraderUI, public ShopWindow {
public:
    rt::Ref<ItemCollectionView> laidOut; // a slot for each thing that is asked for

    bool Tapped(ShopSlot& slot) override;
    void Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) override;
    std::string PriceOf(const InventoryItemBase&) const override { return ""; }
    bool Marks(const ShopSlot& slot) const override;

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(TraderUIC, (TraderUI), laidOut)

protected:
    std::uint32_t Held(ItemName asked) const override; // what he asks for of it, once some is laid out

private:
    void LayOut(const ItemPtr& item);
};

} // namespace game
