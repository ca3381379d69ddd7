// What the daily horde does to the base.
#include "building/building_assistant.hpp"
#include "enemies/additional_controller_zombie_wave.hpp"
#include "items/crafting_blueprint.hpp"

namespace game {

static const bool answered =
    AdditionalControllerZombieWave::HitOnWall.Answer([](rt::Object& part, float damage) {
        const auto* built = part.GetInParents<BuildingController>();
        BuildingItem* item = built ? built->buildingItem : nullptr;
        const CraftingBlueprint* blueprint = item ? item->BuildingInventoryItem() : nullptr;
        // False means that the base took no damage: the part belongs to no building, its kind
        // can't be ruined, or its durability is already used up. True follows only after the
        // damage was passed on.
        if (!BuildingAssistant::Instance || !blueprint || !blueprint->isCanBeRuined || item->durability <= 0)
            return false;
        BuildingAssistant::Instance->BringDamageBuilding(*item, damage);
        return true;
    });

} // namespace game
