/*
 * Moves items between slots, within one collection or across two, and reorders, adds and removes
 * slots. SwapOrMerge tries MergeSlots, which hands over to FillSlot, and falls back on SwapSlots;
 * FillSlot itself uses SwapSlots or UnstackSlot when the target is empty. Swaps, fills and splits
 * finish their checks before they change a stack, and report added and removed items just when two
 * different collections are involved.
 */
#include "items/item_collection_base.hpp"

#include "core/kellbrook_logger.hpp"
#include "items/item_definition.hpp"

#include <algorithm>
#include <tuple>

namespace game {

bool ItemCollectionBase::SwapOrMerge(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot) {
    if ((this == &other && slot == otherSlot) || !other.canPutItemsInCollection)
        return false;
    if (other.useReferences && !useReferences && (*this)[slot]) {
        other.SetItem(otherSlot, (*this)[slot]);
        return true;
    }
    // A merge needs room for the whole stack: with a limit of 10, a stack of 6 dropped on 7 of the
    // same item changes places with it.
    return MergeSlots(slot, other, otherSlot) || SwapSlots(slot, other, otherSlot);
}

bool ItemCollectionBase::CanMergeSlots(std::uint32_t slot, const ItemCollectionBase& other,
                                       std::uint32_t otherSlot) const {
    const ItemPtr &from = (*this)[slot], &to = other[otherSlot];
    return canStackItemsInCollection && from && to && from != to && other.canPutItemsInCollection &&
           !useReferences && !other.useReferences && from->ID() == to->ID() &&
           from->currentStackSize + to->currentStackSize <= to->maxStackSize;
}

bool ItemCollectionBase::MergeSlots(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot) {
    return CanMergeSlots(slot, other, otherSlot) &&
           FillSlot(slot, other, otherSlot, other[otherSlot]->maxStackSize);
}

bool ItemCollectionBase::SwapSlots(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot,
                                   bool fireEvents) {
    // Copied pointers, not references, keep both items alive while their slots are emptied below.
    const ItemPtr first = (*this)[slot], second = other[otherSlot];
    if ((!first && !second) || useReferences != other.useReferences)
        return false;
    // Both slots are free while each is asked whether it takes the other's item.
    Slots()[slot] = {};
    other.Slots()[otherSlot] = {};
    // With both items out, neither counts in GetWeight: a collection at its limit of 50 can still
    // exchange an item of 5 for another of 5.
    const bool allowed =
        (!first || other.CanSetItem(otherSlot, *first)) && (!second || CanSetItem(slot, *second));
    // Both slots are restored whatever the answer was, so CanLeave sees the real contents and a
    // refusal changes nothing.
    Slots()[slot] = {first ? first->ID() : kNoItem, first};
    other.Slots()[otherSlot] = {second ? second->ID() : kNoItem, second};
    if (!allowed || !CanLeave(slot, &other, second.get()) || !other.CanLeave(otherSlot, this, first.get()))
        return false;
    Put(slot, nullptr);
    other.Put(otherSlot, first);
    Put(slot, second);
    if (!fireEvents)
        return true;
    // Within one collection the totals stay the same, so OnSwappedItems alone reports the move.
    if (this != &other) {
        if (first) {
            NotifyItemRemoved(first, first->ID(), slot, first->currentStackSize);
            other.NotifyItemAdded(first, first->currentStackSize, true);
        }
        if (second) {
            other.NotifyItemRemoved(second, second->ID(), otherSlot, second->currentStackSize);
            NotifyItemAdded(second, second->currentStackSize, true);
        }
    }
    OnSwappedItems(*this, slot, other, otherSlot);
    return true;
}

// Tops the target up to `most` units and leaves the rest behind. From 6 onto 7 with a `most` of
// 10, min(6, 10 - 7) moves 3, which leaves 3 and 10. The caller has to keep `most` within the
// item's stack limit, as MergeSlots does.
bool ItemCollectionBase::FillSlot(std::uint32_t slot, ItemCollectionBase& other, std::uint32_t otherSlot,
                                  std::uint32_t most) {
    const ItemPtr from = (*this)[slot], to = other[otherSlot];
    if (!from || from == to || !other.canPutItemsInCollection || useReferences || other.useReferences)
        return false;
    // Of 15 units with a `most` of 10, UnstackSlot splits off 10 and leaves 5; a stack of 10 or
    // less moves whole.
    if (!to)
        return from->currentStackSize <= most ? SwapSlots(slot, other, otherSlot)
                                              : UnstackSlot(slot, other, otherSlot, most);
    // Stopping at a full target also keeps the unsigned subtraction below from wrapping.
    if (from->ID() != to->ID() || to->currentStackSize >= most)
        return false;
    const std::uint32_t moved = std::min(from->currentStackSize, most - to->currentStackSize);
    to->currentStackSize += moved;
    from->currentStackSize -= moved;
    if (from->currentStackSize == 0)
        Put(slot, nullptr);
    else
        OnRepaint(slot);
    other.OnRepaint(otherSlot);
    if (this != &other) {
        NotifyItemRemoved(from, from->ID(), slot, moved);
        other.NotifyItemAdded(to, moved, true);
    }
    NotifyMergedSlots(slot, other, otherSlot);
    return true;
}

bool ItemCollectionBase::UnstackSlot(std::uint32_t slot, std::uint32_t amount) {
    const ItemPtr& item = (*this)[slot];
    const int free = item ? FindFirstEmptySlot(*item) : -1;
    return free >= 0 && UnstackSlot(slot, *this, static_cast<std::uint32_t>(free), amount);
}

bool ItemCollectionBase::UnstackSlot(std::uint32_t slot, ItemCollectionBase& to, std::uint32_t toSlot,
                                     std::uint32_t amount) {
    const ItemPtr item = (*this)[slot];
    // The amount must be below the stack's size, so the source keeps at least one unit.
    if (!item || !canUnstackItemsInCollection || useReferences || to.useReferences || to[toSlot] ||
        amount == 0 || amount >= item->currentStackSize)
        return false;
    const ItemPtr part = item->Copy();
    part->currentStackSize = amount;
    // The part has its own amount before it is judged, and the source shrinks after the approval.
    if (!to.CanSetItem(toSlot, *part))
        return false;
    item->currentStackSize -= amount;
    to.Put(toSlot, part);
    OnRepaint(slot);
    if (this != &to) {
        NotifyItemRemoved(item, item->ID(), slot, amount);
        to.NotifyItemAdded(part, amount, true);
    }
    OnUnstackedItem(*this, slot, to, toSlot, amount);
    return true;
}

void ItemCollectionBase::SortCollection() {
    if (useReferences)
        return;
    ItemList items = GetItems(), sorted;
    // Larger stacks of an item come first, then lower durability. The size is widened to 64 bits
    // because negating the unsigned value would wrap.
    std::ranges::sort(items, {}, [](const ItemPtr& item) {
        const ItemCategory* category = item->definition.category;
        return std::tuple(category ? category->ID : 0, item->ID(), -std::int64_t{item->currentStackSize},
                          item->durability);
    });
    for (const ItemPtr& item : items) {
        // Comparing with the last stack is enough, since equal items are neighbours. With a limit
        // of 10, stacks of 7, 6 and 2 become 10 and 5: the 6 gives 3 away, and the 2 joins the 3
        // that are left.
        InventoryItemBase* last = sorted.empty() ? nullptr : sorted.back().get();
        if (last && last->ID() == item->ID() && canStackItemsInCollection &&
            last->currentStackSize < last->maxStackSize) {
            const std::uint32_t moved =
                std::min(item->currentStackSize, last->maxStackSize - last->currentStackSize);
            last->currentStackSize += moved;
            item->currentStackSize -= moved;
        }
        if (item->currentStackSize > 0)
            sorted.push_back(item);
    }
    Clear();
    for (std::uint32_t slot = 0; slot < sorted.size(); ++slot)
        Put(slot, sorted[slot]);
    OnSorted();
}

bool ItemCollectionBase::Resize(std::uint32_t size) {
    // The comparison picks the subtraction that can't wrap below zero.
    return size >= Size() ? AddSlots(size - Size()) : RemoveSlots(Size() - size);
}

bool ItemCollectionBase::AddSlots(std::uint32_t amount, bool fireEvents) {
    const std::uint32_t before = Size();
    slots_.resize(before + amount);
    if (fireEvents && amount > 0)
        OnResized(before, Size());
    return true;
}

bool ItemCollectionBase::CanRemoveSlots(std::uint32_t amount) const {
    // The size check comes first so that end() - amount stays inside the list. Slots go from the
    // end: shrinking 10 to 8 needs slots 8 and 9 empty, however many others are free.
    return amount <= Size() && std::all_of(slots_.end() - amount, slots_.end(),
                                           [](const Slot& slot) { return slot.id == kNoItem; });
}

bool ItemCollectionBase::RemoveSlots(std::uint32_t amount, bool fireEvents) {
    if (!CanRemoveSlots(amount))
        return false;
    const std::uint32_t before = Size();
    slots_.resize(before - amount);
    if (fireEvents && amount > 0)
        OnResized(before, Size());
    return true;
}

} // namespace game
