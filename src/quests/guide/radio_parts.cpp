#include "building/mechanism.hpp"
#include "core/game_scenes.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/still_needed.hpp"
#include "runtime/scene/scene_change.hpp"

namespace game {

Needs RadioParts() {
    static Needs fitted; // a new start of the program may name too many until he is home
    const CraftingBlueprint* whole =
        InventoryManager::GetBuildingBlueprint("FurnitureCompleted_RadioCompleted");
    if (!whole)
        return {};
    if (rt::ActiveSceneName() == GameScenes::home) {
        fitted.clear();
        const rt::Object* frame = Nearby::Unassembled("Furniture_Radio");
        if (const auto* radio = frame ? frame->Get<MechanismTrigger>() : nullptr)
            for (const ItemAmountRow& part : whole->requiredItems)
                fitted[part.item] = radio->Materials().GetItemCount(part.item);
    }
    Needs lacking;
    for (const ItemAmountRow& part : whole->requiredItems)
        if (fitted[part.item] < part.amount)
            lacking[part.item] = part.amount - fitted[part.item];
    return lacking;
}

} // namespace game
