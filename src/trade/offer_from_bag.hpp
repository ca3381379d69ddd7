#pragma once

#include "inventory/item_collection_view.hpp"
#include "trade/shop_slot.hpp"

namespace rt {
class Panel;
}

namespace game {

// A window in which the player offers things that he carries. The offer only points at them: nothing has to
// come back when the window closes.
class OfferFromBag : public rt::Component, public ShopWindow {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<ItemCollectionView> offer, bag, quick; // the quick slots

    bool Tapped(ShopSlot& slot) override;
    void Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) override;
    bool Marks(const ShopSlot& slot) const override;
    DESCRIBE(OfferFromBag, (rt::Component), window, offer, bag, quick)

protected:
    virtual bool Takes(const ItemPtr&) const { return true; } // else it has told the player why
    void Withdraw(const ItemPtr& item);
    void ForgetWhatIsGone(); // used or thrown away since
    bool changed_ = false;   // the window is to be drawn anew

private:
    void Offer(const ItemPtr& item, int slot);
};

} // namespace game
