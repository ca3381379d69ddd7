/*
 * Keeps stacks of items in slots, moves units in and out and tells listeners about it. A slot's
 * item is exchanged through Put, which keeps the pointer, the id beside it and the item's link
 * back to its place in step. AddItem notes where a stack came from, lets Fill place it or spread
 * it with Join, then empties the old slot and raises the events. Taking out changes the slot first
 * and raises OnRemovedItem after. Code that reads slots_ directly must have called Slots() or
 * Size() before, since the slots are made on first use.
 */
#include "items/item_collection_base.hpp"

#include "core/kellbrook_logger.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(ItemCollectionBase)

ItemCollectionBase* ItemCollectionBase::FindByName(std::string_view collectionName) {
    // Names need not be unique: the first match wins, and the name must be exactly the same.
    for (ItemCollectionBase* collection : rt::FindAll<ItemCollectionBase>(true))
        if (collection->collectionName == collectionName)
            return collection;
    return nullptr;
}

// Made when first asked for: a collection in a window that was never open has its slots too.
std::vector<ItemCollectionBase::Slot>& ItemCollectionBase::Slots() const {
    // Happens once: a change to initialCollectionSize after the first access no longer has any
    // effect here.
    if (!made_) {
        made_ = true;
        slots_.resize(initialCollectionSize);
    }
    return slots_;
}

// A slot number out of range throws, from at(). If the item lay in another slot, that one still
// points to it until the caller empties it. References leave the item's link alone, so it goes on
// naming the place where it really lies.
void ItemCollectionBase::Put(std::uint32_t slot, const ItemPtr& item) {
    Slot& place = Slots().at(slot);
    const ItemPtr before = std::move(place.item);
    place.item = item;
    place.id = item ? item->ID() : kNoItem;
    if (!useReferences) {
        // The link is cleared only if it still names this slot. An item moved from slot 2 to slot
        // 5 has index 5 by the time slot 2 is emptied, and must keep it.
        if (before && before != item && before->itemCollection == this && before->index == slot) {
            before->itemCollection = nullptr;
            before->index = 0;
        }
        if (item) {
            item->itemCollection = this;
            item->index = slot;
        }
    }
    OnRepaint(slot);
}

// --- putting in

bool ItemCollectionBase::AddItem(ItemPtr item, ItemList* stored, bool fireEvents) {
    if (!item || item->currentStackSize == 0)
        return false;
    // Only logged: the player gets no notice in this case.
    if (!canPutItemsInCollection) {
        KellbrookLogger::LogVerbose(
            "Tried to put item in collection, but setting - canPutItemsInCollection is false.");
        return false;
    }
    // Read before Fill, because Put overwrites the item's collection and index and Join lowers its
    // units.
    const std::uint32_t amount = item->currentStackSize, formerSlot = item->index;
    const rt::Ref<ItemCollectionBase> former = item->itemCollection;
    ItemList holding;
    // CanLeave is asked first, so a refusal leaves both collections as they were.
    const bool all = (!former || former->CanLeave(formerSlot, this, nullptr)) && Fill(item, holding);
    // A stack that went whole into an empty slot still has all its units, so the difference would
    // give 0; it tells the truth only when some stayed behind.
    const std::uint32_t added = all ? amount : amount - item->currentStackSize;
    if (former && added > 0) {
        // A stack added to the collection it already lies in may keep units in its own slot;
        // emptying that slot would lose them.
        const bool stays = former == this && item->index == formerSlot && item->currentStackSize > 0;
        if (all && !stays)
            former->Put(formerSlot, nullptr); // its new owner is set already: the old slot only lets go of it
        if (fireEvents)
            former->NotifyItemRemoved(item, item->ID(), formerSlot, added);
    }
    // Appended, never cleared, so AddItems can gather over several calls; a stack that was joined
    // twice is listed twice.
    if (stored)
        stored->insert(stored->end(), holding.begin(), holding.end());
    if (fireEvents && added > 0)
        OnAddedItem(holding, added, static_cast<bool>(former));
    // Shown even with fireEvents off, which silences only the events.
    if (!all)
        TellFull(*item);
    return all;
}

// Tries a stack with room for everything, then an empty slot, then spreading. The weight must
// allow the whole stack, or nothing moves at all.
bool ItemCollectionBase::Fill(const ItemPtr& item, ItemList& holding) {
    if (useReferences || !Takes(*item) || UnitsByWeight(*item) < item->currentStackSize)
        return false;
    const auto isSame = [&](std::uint32_t slot) {
        const Slot& place = slots_[slot];
        // The item itself is left out, else a stack could be joined to itself.
        return place.id == item->ID() && place.item != item;
    };
    const std::uint32_t size = Size();
    if (canStackItemsInCollection)
        for (std::uint32_t slot = 0; slot < size; ++slot) {
            if (!isSame(slot))
                continue;
            const InventoryItemBase& there = *slots_[slot].item;
            if (there.currentStackSize + item->currentStackSize <= there.maxStackSize) {
                Join(slot, *item, item->currentStackSize, holding);
                return true;
            }
            // Only a stack above its own limit is split this early: 25 units with a limit of 20
            // put 5 onto a stack of 15, and the remaining 20 look further. These units stay moved
            // even if the rest finds no room.
            if (item->currentStackSize > item->maxStackSize && there.currentStackSize < there.maxStackSize)
                Join(slot, *item, there.maxStackSize - there.currentStackSize, holding);
        }
    if (const int slot = FindFirstEmptySlot(*item); slot >= 0) {
        Put(static_cast<std::uint32_t>(slot), item);
        holding.push_back(item);
        return true;
    }
    // Counted before anything is spread. With a limit of 20 and stacks of 15 and 13, 12 units go
    // as 5 and 7, while 13 are refused without moving one.
    if (!canStackItemsInCollection || CanAddItemCount(*item, item->currentStackSize) < item->currentStackSize)
        return false;
    for (std::uint32_t slot = 0; slot < size && item->currentStackSize > 0; ++slot)
        if (isSame(slot) && slots_[slot].item->currentStackSize < slots_[slot].item->maxStackSize)
            Join(slot, *item,
                 std::min(item->currentStackSize,
                          slots_[slot].item->maxStackSize - slots_[slot].item->currentStackSize),
                 holding);
    return true;
}

// The caller makes sure there is room. What one stack gains the other loses, so the sum stays the
// same.
void ItemCollectionBase::Join(std::uint32_t slot, InventoryItemBase& item, std::uint32_t amount,
                              ItemList& holding) {
    const ItemPtr& there = slots_[slot].item;
    there->currentStackSize += amount;
    item.currentStackSize -= amount;
    holding.push_back(there);
    OnRepaint(slot);
}

void ItemCollectionBase::TellFull(const InventoryItemBase& item) const {
    LangDatabase& texts = InventoryManager::langDatabase();
    // The same test as in Fill, asked first so that weight is named as the reason when it was the
    // reason.
    if (UnitsByWeight(item) < item.currentStackSize)
        texts.collectionExceedingMaxWeight.Show({item.nameLocalize(), item.description(), collectionName});
    else if (!InventoryManager::IsInventoryCollection(*this))
        texts.collectionFull.Show(
            {item.nameLocalize(), item.description(),
             rt::Locale::TextOr("Inventory_Popup/IsFull_Other", "There is no room for it here")});
    else
        game::TellFull(item);
}

bool ItemCollectionBase::AddItems(const ItemList& items, ItemList* stored, bool fireEvents) {
    bool all = true;
    // AddItem stands left of && so that it runs for the later items too after one has failed.
    for (const ItemPtr& item : items)
        all = AddItem(item, stored, fireEvents) && all;
    return all;
}

void ItemCollectionBase::SetItem(std::uint32_t slot, ItemPtr item, bool fireEvents) {
    Put(slot, item);
    if (fireEvents)
        OnSetItem(slot, item);
}

void ItemCollectionBase::SetItems(const ItemList& items) {
    // Must come before Resize, which refuses while items would lie outside the new size.
    Clear();
    Resize(static_cast<std::uint32_t>(items.size()));
    for (std::size_t i = 0; i < items.size(); ++i)
        Put(static_cast<std::uint32_t>(i), items[i]);
}

void ItemCollectionBase::Clear() {
    for (std::uint32_t slot = 0; slot < Size(); ++slot)
        if (slots_[slot].item)
            Put(slot, nullptr);
}

// --- taking out

std::uint32_t ItemCollectionBase::TakeFrom(std::uint32_t slot, std::uint32_t amount) {
    // A copy, as Put drops the slot's own pointer and the event still needs the item.
    const ItemPtr item = Slots().at(slot).item;
    if (!item || amount == 0)
        return 0;
    // Asking for 30 from a stack of 12 takes 12; the caller learns it from the result.
    const std::uint32_t taken = std::min(amount, item->currentStackSize);
    item->currentStackSize -= taken;
    if (item->currentStackSize == 0)
        Put(slot, nullptr);
    else
        OnRepaint(slot);
    NotifyItemRemoved(item, item->ID(), slot, taken);
    return taken;
}

std::uint32_t ItemCollectionBase::RemoveItem(ItemName item, std::uint32_t amount) {
    std::vector<std::uint32_t> stacks;
    for (std::uint32_t slot = 0; slot < Size(); ++slot)
        if (slots_[slot].id == item)
            stacks.push_back(slot);
    // Small stacks go first, which frees slots: 6 units out of stacks of 5, 2 and 9 take the 2 and
    // then 4 of the 5.
    std::ranges::stable_sort(stacks, {}, [&](std::uint32_t slot) { // of two bats he gives the worn one
        return std::pair(slots_[slot].item->currentStackSize, -slots_[slot].item->durability);
    });
    std::uint32_t removed = 0;
    for (std::uint32_t slot : stacks)
        removed += TakeFrom(slot, amount - removed);
    return removed;
}

bool ItemCollectionBase::RemoveItem(ItemPtr item) {
    if (!item || item->itemCollection != this)
        return false;
    // Kept because Put sets the index back to 0. The item leaves with its units untouched.
    const std::uint32_t slot = item->index;
    Put(slot, nullptr);
    NotifyItemRemoved(item, item->ID(), slot, item->currentStackSize);
    return true;
}

void ItemCollectionBase::SetGold(float gold) {
    // Set before the event, so a listener reads the new sum from Gold() and gets the old one as
    // argument.
    const float before = std::exchange(gold_, gold);
    if (before != gold)
        OnCurrencyChanged(before);
}

// --- events

void ItemCollectionBase::NotifyItemAdded(ItemPtr item, std::uint32_t amount, bool cameFromCollection) {
    OnAddedItem({item}, amount, cameFromCollection);
}

// Only raises the event; the callers here have already changed the slot.
void ItemCollectionBase::NotifyItemRemoved(ItemPtr item, ItemName id, std::uint32_t slot,
                                           std::uint32_t amount) {
    OnRemovedItem(item, id, slot, amount);
}

void ItemCollectionBase::NotifyMergedSlots(std::uint32_t slot, ItemCollectionBase& other,
                                           std::uint32_t otherSlot) {
    OnMergedSlots(*this, slot, other, otherSlot);
}

void ItemCollectionBase::NotifyReferenceUsed(ItemPtr item, ItemName id, std::uint32_t slot,
                                             std::uint32_t amount) {
    OnUsedReference(item, id, slot, amount);
}

// The caller has already taken the used units off the stack. The slot is read first, because
// emptying it resets the item's index.
void ItemCollectionBase::NotifyItemUsed(ItemPtr item, std::uint32_t amount) {
    const std::uint32_t slot = item->index;
    if (item->currentStackSize == 0)
        SetItem(slot, nullptr);
    else
        OnRepaint(slot);
    OnUsedItem(item, item->ID(), slot, amount);
}

void ItemCollectionBase::NotifyItemDropped(ItemPtr item) {
    const std::uint32_t slot = item->index;
    // A collection of references only reports it; slot and item stay as they are.
    if (useReferences) {
        OnRemovedReference(item, slot);
        return;
    }
    // Raised while the item still lies in its slot; OnRemovedItem follows once the slot is empty.
    OnDroppedItem(item, slot);
    SetItem(slot, nullptr);
    NotifyItemRemoved(item, item->ID(), slot, item->currentStackSize);
}

} // namespace game
