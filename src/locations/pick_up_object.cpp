/*
 * Puts things lying or growing in a place into the bag. ApplyIteraction checks for room, adds
 * items and hands the number that fitted to PickupItem, which gives experience, tells of the find
 * and calls Leave; subclasses override these steps. LootableObject and WalkieObject go their own
 * shorter way and keep their own guard against being taken twice.
 */
#include "locations/pick_up_object.hpp"

#include "characters/resource_controller.hpp"
#include "core/player_state.hpp"
#include "effects/map_marker.hpp"
#include "items/gained.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/random.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PickUpObject)
REGISTER_COMPONENT(BloodLeadObject)
REGISTER_COMPONENT(BushObject)
REGISTER_COMPONENT(WheatObject)
REGISTER_COMPONENT(LootableObject)
REGISTER_COMPONENT(WalkieObject)

void PickUpObject::OnCreate() {
    UseIcon("icon:hand");
}

bool PickUpObject::CheckInventory() {
    // Room for a single item is enough to begin; ApplyIteraction then finds out how many really
    // fit.
    return AskForRoom(pickupItem, 1, [this] {
        const ItemPtr item = NewItem(pickupItem);
        return item && InventoryManager::CanAddItemLight(*item);
    });
}

void PickUpObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (!canInteract || !CheckInventory())
        return;
    // A bush of 3 with room for 2 gives count 2 and is used up all the same. With count 0 nothing
    // is marked as taken, and he can try again.
    std::uint32_t count = 0;
    while (count < Count() && InventoryManager::AddItem(pickupItem))
        ++count;
    if (count > 0)
        PickupItem(count);
}

void PickUpObject::PickupItem(std::uint32_t count) {
    canInteract = false;
    if (PlayerState::Instance)
        PlayerState::Instance->AddExperience(Exp);
    Taken({*this, pickupItem, count});
    Feed(pickupItem, count);
    Leave();
}

void PickUpObject::Leave() {
    object->SetTag("Untagged"); // it lies there for a moment yet, but is in the bag already
    Destroy(object, 1);
}

void PickUpObject::Feed(ItemName item, std::uint32_t count) {
    TellGained(item, count);
}

// Seeds that find no room are dropped without a word; the harvest itself is already in the bag.
void PickUpObject::DropSeeds(ItemName seeds) const {
    if (Random::Unit() >= 0.6f && InventoryManager::CanAddItem(ItemAmountRow{seeds, 1}) &&
        InventoryManager::AddItem(seeds))
        Feed(seeds, 1);
}

void BloodLeadObject::PickupItem(std::uint32_t count) {
    PickUpObject::PickupItem(count);
    PickedUp();
}

void BushObject::OnCreate() {
    PickUpObject::OnCreate();
    interactionType = InteractionType::PickUp;
}

// The bush itself is not destroyed, unlike in the base method; canInteract, cleared in PickupItem,
// is what keeps it from being picked again.
void BushObject::Leave() {
    if (BerryObject)
        Destroy(BerryObject.Get(), 1);
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    object->SetTag("Untagged");
}

void BushObject::PickupItem(std::uint32_t count) {
    PickUpObject::PickupItem(count);
    PickedUp();
}

void WheatObject::PickupItem(std::uint32_t count) {
    PickUpObject::PickupItem(count);
    DropSeeds(pickupSeeds);
}

bool LootableObject::CheckInventory() {
    return AskForRoom(pickupItem, amount, [this] {
        return InventoryManager::CanAddItem(ItemAmountRow{pickupItem, amount});
    });
}

void LootableObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    // The amount goes in as one item, whole or not at all; on failure taken_ stays false and the
    // thing can be tried again.
    if (taken_ || !CheckInventory() || !InventoryManager::AddItem(NewItem(pickupItem, amount)))
        return;
    taken_ = true;
    object->SetTag("Untagged");
    if (PlayerState::Instance)
        PlayerState::Instance->AddExperience(Exp);
    Destroy(object, 0.5f);
}

void WalkieObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    // Reads and clears the flag in one step, so that Taken is signalled once even if he tries
    // again before the object is gone.
    if (!std::exchange(canInteract, false))
        return;
    object->SetTag("Untagged");
    Taken();
    Destroy(object, 1);
}

} // namespace game
