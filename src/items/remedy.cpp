#include "items/remedy.hpp"

#include "core/player_state.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"

#include <algorithm>

namespace game {

ItemPtr Remedy() {
    constexpr float full = 100, snack = 20; // points of health
    const PlayerState* hub = PlayerState::Instance.Get();
    const float lacks = hub ? full - hub->HP - hub->radiation : 0;
    ItemPtr best;
    float most = 0;
    for (const auto& items : {InventoryManager::GetSkillbarItems(), InventoryManager::GetItemInventory()})
        for (const ItemPtr& item : items) {
            const StatDecorator* health = item ? item->definition.FindStat(StatNames::HP) : nullptr;
            const float heals = health ? health->floatValue() : 0;
            const float wasted = std::max(0.f, heals - lacks), worth = heals - 2 * wasted;
            if (heals >= snack && worth > most) {
                most = worth;
                best = item;
            }
        }
    return best;
}

} // namespace game
