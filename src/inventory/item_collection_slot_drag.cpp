// What a drop onto another slot does while one of the game's windows is open.
#include "core/kellbrook_logger.hpp"
#include "inventory/item_collection_slot.hpp"
#include "inventory/slot_variants.hpp"
#include "inventory/slot_windows.hpp"
#include "items/bag_room.hpp"
#include "items/character_ui.hpp"
#include "items/item_definition.hpp"
#include "items/player.hpp"
#include "runtime/interface/graphic.hpp"

#include <algorithm>

namespace game {

namespace {

bool IsTraderCell(const ItemCollectionSlotUI& slot) {
    return dynamic_cast<const ItemCollectionSlotTrader*>(&slot);
}

// Null both when the cell has no demand and when it asks for another item, so callers can't tell
// these apart.
const CurrentBlueprintItems* Wanted(const SlotWindow& window, std::uint32_t cell, ItemName item) {
    const auto& all = window.currentBlueprintItems();
    const auto found = std::ranges::find(all, cell, &CurrentBlueprintItems::cell);
    return found != all.end() && found->ID == item ? &*found : nullptr;
}

} // namespace

void ItemCollectionSlot::DropOn(ItemCollectionSlotUI& to) {
    // At most one of them moves anything: a second move would undo the first.
    const Drop first = DropAtTraderOrFigure(to);
    // Done ends it. Nothing still lets an open box or station take the drop, but with neither open
    // the refusal stands; only NotAsked leads to the plain move.
    if (first != Drop::Done && !DropAtBoxOrStation(to) && first == Drop::NotAsked)
        FinishDrag(to);
}

// The dragged item is used unchecked: OnEndDrag calls DropOn only after Drags has found one. The
// target slot may be empty.
ItemCollectionSlot::Drop ItemCollectionSlot::DropAtTraderOrFigure(ItemCollectionSlotUI& to) {
    const ItemPtr dragged = item(), there = to.item();
    // Counts as Done even when FinishDrag refused, because the drop has then been dealt with and
    // must not be tried again.
    const auto finish = [&] { return FinishDrag(to), Drop::Done; };
    const SlotWindow* trader = SlotWindows::Visible(SlotWindows::traderC);
    if (const SlotWindow* window = trader ? trader : SlotWindows::Visible(SlotWindows::mechanism)) {
        if (!IsTraderCell(*this) && !IsTraderCell(to))
            return finish();
        if (IsTraderCell(to)) {
            const CurrentBlueprintItems* wanted = Wanted(*window, to.index, dragged->ID());
            if (!wanted) {
                TellItDoesNotBelong(*dragged);
                return Drop::Nothing;
            }
            if (trader)
                return finish();
            // A mechanism is offered no more than it asks for: for a cell wanting 4 the target
            // size passed is 4, however large the dragged stack. A trader's cell gets the ordinary
            // move above.
            itemCollection->FillSlot(index, *to.itemCollection, to.index, wanted->amount);
            return Drop::Done;
        }
        // Out of a trader cell onto a different item would be a swap, putting that item into the
        // cell unasked, so nothing happens.
        return there && there->ID() != dragged->ID() ? Drop::Nothing : finish();
    }
    if (!SlotWindows::Visible(SlotWindows::character))
        return Drop::NotAsked;
    // Whether a worn bag may change or go is decided by the equipment; nothing else takes a bag's place.
    const bool ontoBag = there && there->definition.extendBySlots > 0;
    if (ontoBag && dragged->definition.extendBySlots == 0)
        return Drop::Nothing;
    return finish();
}

bool ItemCollectionSlot::DropAtBoxOrStation(ItemCollectionSlotUI& to) {
    const ItemPtr dragged = item(), there = to.item();
    if (SlotWindows::Visible(SlotWindows::box)) {
        const bool outOfBox =
            dynamic_cast<ItemCollectionSlotUIBox*>(this) && !dynamic_cast<ItemCollectionSlotUIBox*>(&to);
        // Something fit to wear goes from the box straight to a free equipment slot, whichever
        // slot it was dropped on. The drop goes where the finger pointed only when PutOn declines.
        if (!outOfBox || !PutOn(dragged))
            FinishDrag(to);
    } else if (SlotWindows::Visible(SlotWindows::craftingLayout)) {
        // Between bag and station a like stack is topped up, with the rest staying behind. Half
        // stacks go through FinishDrag, which does the halving.
        if (!LaysHalf() && there && there->ID() == dragged->ID() &&
            IsCarried(itemCollection.Get()) != IsCarried(to.itemCollection.Get()))
            SwapOrMergeSlot(*itemCollection, index, *to.itemCollection, to.index);
        else
            FinishDrag(to);
    } else {
        return false;
    }
    return true;
}

bool ItemCollectionSlot::PutOn(const ItemPtr& item) {
    const InventoryPlayer* player = PlayerManager::currentInventory();
    CharacterUI* character = player ? player->characterUI.Get() : nullptr;
    if (!character || item->definition.kind != ItemKind::Equippable)
        return false;
    const int free = character->GetBestEquipSlot(*item);
    // Never replaces what is worn: a taken slot sends the caller to its ordinary move.
    if (free < 0 || (*character)[static_cast<std::uint32_t>(free)])
        return false;
    const bool worn = item->Use() >= 0;
    // Reported even when Use fails, with done then false.
    MovedByBox({*item, static_cast<int>(item->currentStackSize), true, worn});
    return worn;
}

bool ItemCollectionSlot::CanMergeAddSlots(const ItemCollectionBase& collection1, std::uint32_t slot1,
                                          const ItemCollectionBase& collection2, std::uint32_t slot2) {
    const ItemPtr &item1 = collection1[slot1], &item2 = collection2[slot2];
    if (!collection1.canStackItemsInCollection || !item1 || !item2 || item1 == item2 ||
        !collection2.canPutItemsInCollection || collection1.useReferences || collection2.useReferences ||
        !item1->Equals(*item2))
        return false;
    const std::uint32_t most = item2->maxStackSize;
    // True only where a merge would overflow and still shift something. With a limit of 20, 15
    // onto 10 passes; 12 onto 5 fits whole and is left to MergeSlots; a full 20 onto 5 would
    // merely trade sizes.
    return item1->currentStackSize + item2->currentStackSize > most && item1->currentStackSize != most &&
           item2->currentStackSize < most;
}

bool ItemCollectionSlot::MergeAddSlots(ItemCollectionBase& collection1, std::uint32_t slot1,
                                       ItemCollectionBase& collection2, std::uint32_t slot2) {
    if (!CanMergeAddSlots(collection1, slot1, collection2, slot2))
        return false;
    const ItemPtr item1 = collection1[slot1], item2 = collection2[slot2];
    const std::uint32_t before = item2->currentStackSize;
    // Fills to the limit: 15 onto 10 of 20 leaves 5 and 20.
    collection1.FillSlot(slot1, collection2, slot2, item2->maxStackSize);
    if (&collection1 != &collection2)
        KellbrookLogger::LogVerbose("Merged an item in another collection {} -> {}: {}, left {} and {}",
                                    collection1.collectionName, collection2.collectionName,
                                    item2->currentStackSize - before, item1->currentStackSize,
                                    item2->currentStackSize);
    return true;
}

bool ItemCollectionSlot::SwapOrMergeSlot(ItemCollectionBase& collection1, std::uint32_t slot1,
                                         ItemCollectionBase& collection2, std::uint32_t slot2) {
    if ((&collection1 == &collection2 && slot1 == slot2) || !collection2.canPutItemsInCollection)
        return false;
    // Order matters: whole merge, then topping up, then the swap. A swap tried earlier could trade
    // places between like stacks that should join.
    return collection1.MergeSlots(slot1, collection2, slot2) ||
           MergeAddSlots(collection1, slot1, collection2, slot2) ||
           collection1.SwapSlots(slot1, collection2, slot2);
}

} // namespace game
