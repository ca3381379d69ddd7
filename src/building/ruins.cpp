// What stands is damaged, falls to ruins, and is cleared away.
#include "building/building_assistant.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/gained.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"

namespace game {
using namespace rt;

void BuildingAssistant::BringDamageBuilding(BuildingItem& item, float amount) {
    item.durability -= amount;
    model()->SaveSoon();
    // Nothing changes to the eye while some durability is left, but the loss is saved in any case.
    BuildingItemGameObject* built = item.durability > 0 ? nullptr : Find(item);
    auto* controller = built ? built->buildingItemGO->GetInChildren<BuildingController>(true) : nullptr;
    if (!controller)
        return;
    // The best ending there is gets played: the collapse, else the ruin at once, else the thing
    // simply vanishes.
    if (controller->destroyingModel) {
        if (controller->buildingModel)
            controller->buildingModel->SetActive(false);
        controller->destroyingModel->SetActive(true);
        if (auto* animator = controller->destroyingModel->Get<Animator>())
            animator->SetTrigger("destroy"); // its last moment shows the ruin
    } else if (controller->destroyedModel) {
        controller->ShowRuin();
    } else {
        RemoveBuildingItemGameObject(*built);
    }
}

void BuildingAssistant::RemoveDestroyedObject(const BuildingItem& item) {
    const BuildingItemGameObject* built = Find(item);
    // The blueprint is fetched before the removal, after which `built` must not be used any more.
    const CraftingBlueprint* blueprint = built ? built->buildingItem->BuildingInventoryItem() : nullptr;
    if (!built)
        return;
    RemoveBuildingItemGameObject(*built);
    // Of each material that took two or more, one piece comes back in roughly one case of four,
    // when the draw from 0 to 100 is above 74. It is announced only if the bag took it.
    if (blueprint)
        for (const ItemAmountRow& row : blueprint->requiredItems)
            if (row.amount >= 2 && Random::Int(0, 100) > 74 && InventoryManager::AddItem(row.item))
                TellGained(row.item, 1);
    KeepWithBag();
}

} // namespace game
