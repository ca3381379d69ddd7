/*
 * Slots pass a touch or drop to the ShopWindow among their parents, and ask it for price and mark
 * on repainting; without such a window a touch goes unused and a drop does nothing.
 */
#include "trade/shop_slot.hpp"

#include "items/item_collection_base.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {

REGISTER_COMPONENT(ShopSlot)

bool ShopSlot::CheckMobileInput(int) {
    ShopWindow* window = item() ? Window() : nullptr;
    return window && window->Tapped(*this);
}

void ShopSlot::DropOn(ItemCollectionSlotUI& to) {
    if (ShopWindow* window = Window())
        window->Dropped(*this, to);
}

void ShopSlot::Repaint() {
    ItemCollectionSlot::Repaint();
    const ItemPtr shown = item();
    const ShopWindow* window = Window();
    if (price)
        price->SetText(shown && window ? window->PriceOf(*shown) : "");
    if (mark)
        mark->SetActive(shown && window && window->Marks(*this));
}

} // namespace game
