/*
 * Lets the player put carried things into an offer by touch or drag, and take them back. Offer and
 * Withdraw change only the slots of the offer; the thing's own itemCollection still tells where it
 * lies, which Marks and ForgetWhatIsGone rely on. Both gestures set changed_, for the derived
 * window to draw itself anew.
 */
#include "trade/offer_from_bag.hpp"

#include "items/bag_room.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/panel.hpp"

#include <algorithm>

namespace game {

void OfferFromBag::Offer(const ItemPtr& item, int slot) {
    if (!Takes(item))
        return;
    // A negative slot means that Tapped found no empty one.
    if (slot < 0)
        return InventoryManager::langDatabase().itemCannotBeStored.Show(
            {item->nameLocalize(), item->description()});
    // A thing already offered moves to the new slot instead of lying in two.
    Withdraw(item);
    offer->collection->SetItem(static_cast<std::uint32_t>(slot), item);
}

void OfferFromBag::Withdraw(const ItemPtr& item) {
    ItemCollectionBase& offered = *offer->collection;
    for (std::uint32_t slot = 0; slot < offered.Size(); ++slot)
        if (offered[slot] == item)
            offered.SetItem(slot, nullptr);
}

void OfferFromBag::ForgetWhatIsGone() {
    for (const ItemPtr& item : offer->collection->GetItems())
        if (!IsCarried(item->itemCollection.Get()) || item->currentStackSize == 0)
            Withdraw(item);
}

bool OfferFromBag::Marks(const ShopSlot& slot) const {
    return IsCarried(slot.itemCollection.Get()) &&
           std::ranges::count(offer->collection->GetItems(), slot.item()) > 0;
}

bool OfferFromBag::Tapped(ShopSlot& slot) {
    // A second touch takes a thing back, whether on the offer or on its marked place in the bag.
    if (slot.itemCollection == offer->collection || Marks(slot))
        Withdraw(slot.item());
    else
        Offer(slot.item(), offer->collection->FindFirstEmptySlot());
    return changed_ = true;
}

void OfferFromBag::Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) {
    if (on.itemCollection == offer->collection)
        Offer(slot.item(), static_cast<int>(on.index));
    else if (slot.itemCollection == offer->collection)
        Withdraw(slot.item());
    else if (IsCarried(on.itemCollection.Get()))
        slot.FinishDrag(on);
    changed_ = true;
}

} // namespace game
