#include "building/ruin.hpp"

#include "building/building_assistant.hpp"
#include "inventory/trigger_base.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BuildingDestroyingController)
REGISTER_COMPONENT(BuildingDestroyedController)

void BuildingDestroyingController::ShowDestroyedModel() {
    object->SetActive(false);
    if (destroyedModel)
        destroyedModel->SetActive(true);
}

void BuildingDestroyedController::OnStart() {
    InteractionObject::OnStart();
    if (auto* whole = building ? building->object->Get<InteractionObject>() : nullptr)
        whole->canInteract = false; // a broken box is searched here
}
void BuildingDestroyedController::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (!building || !building->IsBroken())
        return;
    auto* box = building->object->Get<TriggerBase>();
    if (box && BuildingAssistant::GetCountInventoryItemsInBuildingItemGameObject(*building->object) > 0) {
        box->Use(); // what lies in it is not cleared away
        return;
    }
    CallLater([this] { PickupItem(); }, InteractionTime);
    canInteract = false;
}
void BuildingDestroyedController::PickupItem() {
    if (building && building->buildingItem && BuildingAssistant::Instance)
        BuildingAssistant::Instance->RemoveDestroyedObject(*building->buildingItem);
}

} // namespace game
