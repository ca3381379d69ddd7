/*
 * Keeps what the player wears in slots by equipment type, and fits the size of the inventory to
 * the worn bag. CharacterUI asks EquippableSlot::Accepts where a thing may go. CollectionExtender
 * hears of each thing put on or taken off and resizes the inventory in Refresh. CanLeave uses the
 * same SizeWith beforehand to refuse taking off a bag whose slots are still needed.
 */
#include "items/character_ui.hpp"

#include "items/item_definition.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(CharacterUI)
REGISTER_COMPONENT(CollectionExtender)

bool EquippableSlot::Accepts(const InventoryItemBase& item) const {
    const EquipmentType* type = item.definition.equipmentType;
    return active && type && std::ranges::find(equipmentTypes, type->name) != equipmentTypes.end();
}

CharacterUI::CharacterUI() {
    collectionName = "Character";
    for (const char* type : {"Head", "Body", "Legs", "Boots", "Weapon", "Bag"})
        equippableSlots.push_back({{type}});
    initialCollectionSize = static_cast<std::uint32_t>(equippableSlots.size());
}

bool CharacterUI::CanSetItem(std::uint32_t slot, const InventoryItemBase& item) const {
    return slot < equippableSlots.size() && equippableSlots[slot].Accepts(item) &&
           ItemCollectionBase::CanSetItem(slot, item);
}

// When all the slots that accept the item are taken, the first of them is the answer, so the
// caller has to expect something lying in it.
int CharacterUI::GetBestEquipSlot(const InventoryItemBase& item) const {
    int best = -1;
    // The collection's size and the list of slots are kept apart, so the smaller one bounds the
    // index for both.
    for (std::uint32_t slot = 0; slot < std::min<std::size_t>(Size(), equippableSlots.size()); ++slot)
        if (equippableSlots[slot].Accepts(item)) {
            if (!(*this)[slot])
                return static_cast<int>(slot);
            if (best < 0)
                best = static_cast<int>(slot);
        }
    return best;
}

ItemPtr CharacterUI::Worn(std::string_view equipmentType) const {
    for (std::uint32_t slot = 0; slot < std::min<std::size_t>(Size(), equippableSlots.size()); ++slot) {
        const EquippableSlot& place = equippableSlots[slot];
        if (place.active && (*this)[slot] &&
            std::ranges::find(place.equipmentTypes, equipmentType) != place.equipmentTypes.end())
            return (*this)[slot];
    }
    return nullptr;
}

// Matters only for a worn thing that adds slots and goes elsewhere than to another worn slot.
// Without a replacement 10 slots remain: with 10 things held the bag may go to a chest, but not
// into the inventory, where it would be the eleventh.
bool CharacterUI::CanLeave(std::uint32_t slot, const ItemCollectionBase* to,
                           const InventoryItemBase* replacement) const {
    const InventoryItemBase* leaving = (*this)[slot].get();
    const CollectionExtender* extender = CollectionExtender::Of(*this);
    if (!leaving || leaving->definition.extendBySlots == 0 || to == this || !extender ||
        !extender->extendingCollection)
        return true;
    const ItemCollectionBase& bag = *extender->extendingCollection;
    std::size_t held = bag.GetItems().size();
    // The bag itself needs a slot there, unless another bag takes its place on the body and leaves
    // one free.
    if (to == &bag)
        held += replacement && replacement->definition.extendBySlots > 0 ? 0 : 1;
    return held <= extender->SizeWith(replacement);
}

CollectionExtender* CollectionExtender::Of(const CharacterUI& extender) {
    for (CollectionExtender* found : rt::FindAll<CollectionExtender>(true))
        if (found->extenderCollection == &extender)
            return found;
    return nullptr;
}

void CollectionExtender::OnCreate() {
    if (!extenderCollection)
        return;
    const auto refresh = [this](auto&&...) { Refresh(); };
    extenderCollection->OnAddedItem.Add(*this, refresh);
    extenderCollection->OnRemovedItem.Add(*this, refresh);
    // What is worn already raised no event here, so the size is worked out once by hand.
    Refresh();
}

std::uint32_t CollectionExtender::SizeWith(const InventoryItemBase* bag) {
    return kBagSlots + (bag ? bag->definition.extendBySlots : 0);
}

// Moves things out of the slots that go, then cuts off the empty end. From 15 slots to 10 it looks
// at slots 14 down to 10 and moves each thing to the first empty slot below 10.
void CollectionExtender::Refresh() {
    if (!extendingCollection || !extenderCollection)
        return;
    ItemCollectionBase& bag = *extendingCollection;
    const std::uint32_t size = SizeWith(extenderCollection->Worn("Bag").get());
    for (std::uint32_t slot = bag.Size(); slot-- > size;) // the last ones first: only they can go
        if (bag[slot])
            if (const int free = bag.FindFirstEmptySlot();
                free >= 0 && static_cast<std::uint32_t>(free) < size)
                bag.SwapSlots(slot, bag, static_cast<std::uint32_t>(free));
    std::uint32_t needed = std::max(size, bag.Size()); // what is still held keeps its slot
    // If a thing had to stay in slot 12 while size is 10, needed goes from 15 to 13 and stops, so
    // nothing held is cut off.
    while (needed > size && !bag[needed - 1])
        --needed;
    bag.Resize(needed);
    overfull_ = needed > size;
}

// No event of the inventory itself is listened to, so while it is overfull each update tries again
// to give the extra slots back.
void CollectionExtender::OnUpdate() {
    if (overfull_)
        Refresh();
}

} // namespace game
