#pragma once

#include "inventory/item_collection_slot.hpp"

namespace rt {
class Text;
}

namespace game {

class ShopSlot;

// A window in which one touch of a slot moves its item: into the cart, out of the offer.
class ShopWindow {
public:
    static inline rt::Signal<const InventoryItemBase&> Wanted; // a ware, which he has chosen but not paid yet

    virtual ~ShopWindow() = default;
    virtual bool Tapped(ShopSlot& slot) = 0; // false: it has no use for that
    virtual void Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) = 0;
    virtual std::string PriceOf(const InventoryItemBase& item) const = 0; // of the stack
    virtual bool Marks(const ShopSlot&) const { return false; }           // as chosen
};

// A slot in such a window, with the price of what lies there.
class ShopSlot : public ItemCollectionSlot {
public:
    rt::Ref<rt::Text> price;
    rt::Ref<rt::Object> mark;

    bool CheckMobileInput(int taps) override;
    void DropOn(ItemCollectionSlotUI& to) override;
    void Repaint() override;
    DESCRIBE(ShopSlot, (ItemCollectionSlot), price, mark)

private:
    ShopWindow* Window() const { return object->GetInParents<ShopWindow>(); }
};

} // namespace game
