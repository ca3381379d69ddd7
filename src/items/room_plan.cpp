/*
 * Tries out additions and removals on a copy of the slots, so the real collections stay untouched.
 * The calls build on each other: a Remove before an Add frees places for it. Places are searched
 * in the order they were added, which is why the quick slots come last. A call that returns false
 * leaves its partial changes in the plan.
 */
#include "items/room_plan.hpp"

#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"

#include <algorithm>

namespace game {

bool ReadyToHand(const ItemDefinition& item) {
    return item.kind == ItemKind::Consumable && item.category &&
           (item.category->name == "Food" || item.category->name == "Heal");
}

RoomPlan::RoomPlan(const std::vector<const ItemCollectionBase*>& collections) {
    for (const ItemCollectionBase* collection : collections)
        AddPlaces(*collection, false);
}

void RoomPlan::AddQuickSlots(const ItemCollectionBase& collection) {
    AddPlaces(collection, true);
}

void RoomPlan::AddPlaces(const ItemCollectionBase& collection, bool quick) {
    // A collection that uses references gets no places, so nothing is planned into it or taken out
    // of it.
    if (collection.useReferences)
        return;
    for (std::uint32_t slot = 0; slot < collection.Size(); ++slot) {
        const ItemPtr& item = collection[slot];
        places_.push_back({&collection, slot, item ? item->ID() : kNoItem, item ? item->currentStackSize : 0,
                           item ? item->maxStackSize : 0, quick, item && ReadyToHand(item->definition)});
    }
}

// Moves one stack of food or medicine from a bag to an empty quick slot in the plan. Only the
// contents are swapped; collection, slot and the quick mark belong to the place and stay.
bool RoomPlan::MakeRoom() {
    const auto moves = std::ranges::find_if(places_, [](const Place& p) { return !p.quick && p.ready; });
    const auto takes =
        std::ranges::find_if(places_, [](const Place& p) { return p.quick && p.id == kNoItem; });
    if (moves == places_.end() || takes == places_.end())
        return false;
    std::swap(moves->id, takes->id);
    std::swap(moves->amount, takes->amount);
    std::swap(moves->limit, takes->limit);
    std::swap(moves->ready, takes->ready);
    return true;
}

// Fills up stacks of the same item first and takes empty places after. With 8 of 10 in one stack,
// adding 15 puts 2 there, then 10 and 3 into two empty places.
bool RoomPlan::Add(const InventoryItemBase& item, std::uint32_t amount) {
    const bool ready = ReadyToHand(item.definition);
    for (Place& place : places_)
        if (amount > 0 && (ready || !place.quick) && place.id == item.ID() && place.amount < place.limit &&
            place.collection->canStackItemsInCollection && place.collection->Takes(item)) {
            const std::uint32_t moved = std::min(amount, place.limit - place.amount);
            place.amount += moved;
            amount -= moved;
        }
    for (Place& place : places_)
        if (amount > 0 && (ready || !place.quick) && place.id == kNoItem &&
            place.collection->CanSetItem(place.slot, item)) {
            const std::uint32_t moved = std::min(amount, item.maxStackSize);
            place.id = item.ID();
            place.amount = moved;
            place.limit = item.maxStackSize;
            place.ready = ready;
            amount -= moved;
        }
    // Tries again with only what is left over. Each round uses up an empty quick slot, which an
    // item that isn't ready to hand never frees, so the recursion ends. Ready items have already
    // tried the quick slots themselves.
    return amount == 0 || (!ready && MakeRoom() && Add(item, amount));
}

// Stays with the first collection that holds the item until it has none left. From stacks of 5 and
// 2 in one bag and 1 in the next, removing 6 takes the 2 and then 4 of the 5.
bool RoomPlan::Remove(ItemName item, std::uint32_t amount) {
    while (amount > 0) { // the way collections do: one after the other, the smallest stack first
        Place* next = nullptr;
        for (Place& place : places_)
            if (place.id == item &&
                (!next || (place.collection == next->collection && place.amount < next->amount)))
                next = &place;
        if (!next)
            return false;
        const std::uint32_t moved = std::min(amount, next->amount);
        amount -= moved;
        next->Lose(moved);
    }
    return true;
}

// Finds the stack by collection and slot; one that lies elsewhere changes nothing. The amount is
// capped, because Lose subtracts unsigned numbers and would wrap around.
void RoomPlan::TakeFrom(const InventoryItemBase& stack, std::uint32_t amount) {
    for (Place& place : places_)
        if (stack.itemCollection == place.collection && stack.index == place.slot)
            place.Lose(std::min(amount, place.amount));
}

} // namespace game
