/*
 * Swaps a broken thing for its ruin and lets the hero clear that away. While things are left
 * inside, the whole building takes the interaction; once it is empty, the ruin does. Clearing
 * starts in ApplyIteraction and ends in a delayed PickupItem.
 */
#include "building/ruin.hpp"

#include "building/building_assistant.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BuildingDestroyingController)
REGISTER_COMPONENT(BuildingDestroyedController)

void BuildingDestroyingController::ShowDestroyedModel() {
    object->SetActive(false);
    if (destroyedModel)
        destroyedModel->SetActive(true);
}

// What lies in a broken box is taken out of it as before; the empty one is cleared away.
void BuildingDestroyedController::OnUpdate() {
    auto* whole = building ? building->object->Get<InteractionObject>() : nullptr;
    // Once clearing has begun, this must not make the ruin usable again.
    if (!whole || clears_)
        return;
    whole->canInteract =
        BuildingAssistant::GetCountInventoryItemsInBuildingItemGameObject(*building->object) > 0;
    canInteract = !whole->canInteract;
}
void BuildingDestroyedController::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (!building || !building->IsBroken())
        return;
    CallLater([this] { PickupItem(); }, InteractionTime);
    clears_ = true;
    canInteract = false;
}
// Checked again because the building may have gone during the delay.
void BuildingDestroyedController::PickupItem() {
    if (building && building->buildingItem && BuildingAssistant::Instance)
        BuildingAssistant::Instance->RemoveDestroyedObject(*building->buildingItem);
}

} // namespace game
