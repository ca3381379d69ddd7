/*
 * Plays the deal through a grid. A tap, or a drag between bag and grid, lays an item out or takes
 * it back; Held counts only what is laid out, so the rows and the button of the base class follow
 * the grid. On each update stale items leave the grid first, then the slots are repainted, and the
 * base class draws last.
 */
#include "trade/trader_uic.hpp"

#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(TraderUIC)

void TraderUIC::OnCreate() {
    TraderUI::OnCreate();
    // Added after the base class's handler, because the line about the hours is appended to the
    // hint which that one sets.
    window->shownEvent.Add(*this, [this] {
        laidOut->collection->Clear();
        const int hours = Deal::HoursLeft();
        const std::string holds =
            rt::Locale::Fill(rt::Locale::TextOr(hours > 0 ? "Trade/Holds" : "Trade/HoldsNoHour", ""), "hours",
                             std::to_string(hours));
        messageText->SetText(messageText->text + "\n" + holds);
    });
}

std::uint32_t TraderUIC::Held(ItemName asked) const {
    if (!laidOut->collection->Find(asked))
        return 0;
    // Callers may ask only for things in the current offer, as the result of find is used
    // directly. If 5 are asked for, 12 in the bag count as 5 and 3 as 3.
    const auto wanted = std::ranges::find(deal().offer->requiredItems, asked, &ItemAmountRow::item);
    return std::min(wanted->amount, TraderUI::Held(asked));
}

void TraderUIC::LayOut(const ItemPtr& item) {
    const auto& asked = deal().offer->requiredItems;
    // The place in requiredItems is also the slot in the grid: the third thing asked for goes to
    // slot 2. Needs an offer, which Tapped checks first.
    const auto wanted = std::ranges::find(asked, item->ID(), &ItemAmountRow::item);
    if (wanted == asked.end())
        InventoryManager::langDatabase().vendorCannotSellItem.Show(
            {item->nameLocalize(), item->description()});
    else
        laidOut->collection->SetItem(static_cast<std::uint32_t>(wanted - asked.begin()), item);
}

// The slot must hold an item; ShopSlot::Repaint asks only about those that do.
bool TraderUIC::Marks(const ShopSlot& slot) const {
    return slot.itemCollection != laidOut->collection && laidOut->collection->Find(slot.item()->ID());
}

bool TraderUIC::Tapped(ShopSlot& slot) {
    if (slot.itemCollection == laidOut->collection)
        laidOut->collection->SetItem(slot.index, nullptr);
    else if (deal().offer)
        LayOut(slot.item());
    return true;
}

void TraderUIC::Dropped(ShopSlot& slot, ItemCollectionSlotUI& on) {
    const bool from = slot.itemCollection == laidOut->collection,
               to = on.itemCollection == laidOut->collection;
    // Crossing between bag and grid counts as a tap on the slot where the drag began. Within the
    // grid nothing moves, since the deal fixes the places there.
    if (from != to)
        Tapped(slot);
    else if (!from)
        slot.FinishDrag(on);
}

void TraderUIC::OnLateUpdate() {
    if (!window->shown)
        return;
    ItemCollectionBase& laid = *laidOut->collection;
    const std::size_t asked = deal().offer ? deal().offer->requiredItems.size() : 0;
    for (const auto& slot : laidOut->Slots()) {
        const ItemPtr item = slot->item();
        // The index is compared with asked before requiredItems is read; without an offer asked is
        // 0, so the missing list is never touched.
        if (item && (!item->itemCollection || item->currentStackSize == 0 || slot->index >= asked ||
                     deal().offer->requiredItems[slot->index].item != item->ID()))
            laid.SetItem(slot->index, nullptr); // traded, thrown away, or no longer asked for
        slot->object->SetActive(slot->index < asked);
    }
    for (ShopSlot* slot : object->GetAllInChildren<ShopSlot>())
        slot->Repaint();
    for (const auto& slot : laidOut->Slots())
        if (const ItemPtr item = slot->item())
            slot->amountText->SetText(std::to_string(Held(item->ID()))); // not all that lies in the bag
    TraderUI::OnLateUpdate();
}

} // namespace game
