/*
 * Answers what a collection holds and how much more it would take, without changing it. Takes
 * applies the rules that concern the item alone, UnitsByWeight the weight limit, and CanSetItem
 * joins the two for a whole stack. CanAddItemCount adds up the room in the slots on top of them,
 * and CanAddItem compares that with the stack's size. Lists of items go through a RoomPlan
 * instead.
 */
#include "items/item_collection_base.hpp"

#include "core/kellbrook_logger.hpp"
#include "items/item_definition.hpp"
#include "items/room_plan.hpp"

#include <algorithm>

namespace game {

bool InventoryItemFilters::IsItemAbidingFilters(const InventoryItemBase& item) const {
    const auto accepts = [&](const ItemCondition& filter) { return filter(item); };
    switch (matchType) {
    case FiltersMatchType::MatchAll:
        return std::ranges::all_of(filters, accepts);
    case FiltersMatchType::MatchAny:
        // any_of is false for an empty list, hence the extra test; all_of is true for one, so no
        // filters means no restriction in both modes.
        return filters.empty() || std::ranges::any_of(filters, accepts);
    }
    KellbrookLogger::LogWarning("Type {} not found", static_cast<int>(matchType));
    return false;
}

// Keeps a null for each empty slot, so a position in the result is the slot number; GetItems drops
// them and loses that link.
ItemList ItemCollectionBase::AllItems() const {
    ItemList items;
    items.reserve(Slots().size());
    for (const Slot& slot : Slots())
        items.push_back(slot.item);
    return items;
}

ItemList ItemCollectionBase::GetItems() const {
    ItemList items;
    for (const Slot& slot : Slots())
        if (slot.item)
            items.push_back(slot.item);
    return items;
}

bool ItemCollectionBase::isEmpty() const {
    return std::ranges::all_of(Slots(), [](const Slot& slot) { return slot.id == kNoItem; });
}

std::uint32_t ItemCollectionBase::GetItemCount(ItemName item) const {
    std::uint32_t count = 0;
    for (const Slot& slot : Slots())
        if (slot.id == item)
            count += slot.item->currentStackSize;
    return count;
}

ItemPtr ItemCollectionBase::Find(ItemName item) const {
    const auto found = std::ranges::find(Slots(), item, &Slot::id);
    return found == Slots().end() ? nullptr : found->item;
}

float ItemCollectionBase::GetWeight() const {
    float weight = 0;
    for (const Slot& slot : Slots())
        if (slot.item)
            weight += slot.item->definition.weight * static_cast<float>(slot.item->currentStackSize);
    return weight;
}

std::uint32_t ItemCollectionBase::UnitsByWeight(const InventoryItemBase& item) const {
    // Weightless items leave here too, which keeps zero out of the division below.
    if (!restrictByWeight || item.definition.weight <= 0)
        return 99'999;
    // Rounds down to whole units: with 6 left and 2.5 a unit, 2.4 becomes 2. An overweight
    // collection gives 0, as a negative float must not be cast to unsigned.
    return static_cast<std::uint32_t>(
        std::max(0.f, (restrictMaxWeight - GetWeight()) / item.definition.weight));
}

bool ItemCollectionBase::Takes(const InventoryItemBase& item) const {
    return canPutItemsInCollection && filters.IsItemAbidingFilters(item) &&
           std::ranges::all_of(canAddItemConditionals,
                               [&](const ItemCondition& allows) { return allows(item); });
}

// Judges the whole stack, not a part of it, and doesn't look at whether the slot is occupied;
// callers such as FindFirstEmptySlot test that themselves.
bool ItemCollectionBase::CanSetItem(std::uint32_t, const InventoryItemBase& item) const {
    if (Takes(item))
        return UnitsByWeight(item) >= item.currentStackSize;
    if (canPutItemsInCollection)
        KellbrookLogger::LogVerbose("Can't add item to collection, restriction filter does not allow: #{}",
                                    item.ID());
    return false;
}

std::uint32_t ItemCollectionBase::CanAddItemCount(const InventoryItemBase& item,
                                                  std::uint32_t earlyBailAmount) const {
    if (!canPutItemsInCollection)
        KellbrookLogger::LogVerbose("Can't put item in this collection - {}", collectionName);
    if (useReferences || !Takes(item))
        return 0;
    std::uint32_t room = 0;
    const std::vector<Slot>& slots = Slots();
    // Stops as soon as the amount asked for is reached, so the result can be less than the full
    // room. With a limit of 10, a stack of 7 offers 3 and an empty slot 10, together 13 before the
    // weight limit.
    for (std::uint32_t i = 0; i < slots.size() && room < earlyBailAmount; ++i) {
        if (slots[i].id == item.ID() && canStackItemsInCollection) {
            const InventoryItemBase& there = *slots[i].item;
            // The inner min makes an overfull stack offer 0 instead of wrapping.
            room += there.maxStackSize - std::min(there.maxStackSize, there.currentStackSize);
        } else if (slots[i].id == kNoItem && CanSetItem(i, item)) {
            room += item.maxStackSize;
        }
    }
    return std::min(room, UnitsByWeight(item));
}

bool ItemCollectionBase::CanAddItem(const InventoryItemBase& item) const {
    return CanAddItemCount(item, item.currentStackSize) >= item.currentStackSize;
}

bool ItemCollectionBase::CanAddItems(const std::vector<ItemAmountRow>& rows) const {
    // One plan takes all rows in turn, because two items that each fit alone may need the same
    // empty slot.
    RoomPlan plan({this});
    return std::ranges::all_of(
        rows, [&](const ItemAmountRow& row) { return plan.Add(*NewItem(row.item), row.amount); });
}

bool ItemCollectionBase::CanAddItems(const ItemList& items) const {
    RoomPlan plan({this});
    return std::ranges::all_of(items,
                               [&](const ItemPtr& item) { return plan.Add(*item, item->currentStackSize); });
}

int ItemCollectionBase::FindFirstEmptySlot() const {
    const auto found = std::ranges::find(Slots(), kNoItem, &Slot::id);
    return found == Slots().end() ? -1 : static_cast<int>(found - Slots().begin());
}

int ItemCollectionBase::FindFirstEmptySlot(const InventoryItemBase& item) const {
    for (std::uint32_t slot = 0; slot < Size(); ++slot)
        if (slots_[slot].id == kNoItem && CanSetItem(slot, item))
            return static_cast<int>(slot);
    return -1;
}

} // namespace game
