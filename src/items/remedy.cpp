/*
 * Works out how much health medicine could restore and weighs each carried item against that.
 */
#include "items/remedy.hpp"

#include "core/player_state.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"

#include <algorithm>

namespace game {

// Radiation lowers the reachable health: with 40 HP and 30 radiation only 30 points can come back,
// not 60. Without a hub nothing is lacking.
static float Lacks() { // points of health that medicine can give him back
    constexpr float full = 100;
    const PlayerState* hub = PlayerState::Instance.Get();
    return hub ? full - hub->HP - hub->radiation : 0;
}

bool OnlyRadiationAils() {
    constexpr float halfABandage = 12.5f; // less isn't worth one
    return PlayerState::Instance && PlayerState::Instance->radiation >= 1 && Lacks() <= halfABandage;
}

ItemPtr Remedy() {
    constexpr float snack = 20; // points of health
    const float lacks = Lacks();
    ItemPtr best;
    float most = 0;
    // The quick slots come first, and a later item must be strictly better, so they win a tie.
    for (const auto& items : {InventoryManager::GetSkillbarItems(), InventoryManager::GetItemInventory()})
        for (const ItemPtr& item : items) {
            const StatDecorator* health = item ? item->definition.FindStat(StatNames::HP) : nullptr;
            const float heals = health ? health->floatValue() : 0;
            // Waste counts double against an item. When 30 points are lacking, one that heals 50
            // wastes 20 and is worth 10, while one that heals 25 is worth 25 and wins. A worth of
            // 0 or less is never chosen.
            const float wasted = std::max(0.f, heals - lacks), worth = heals - 2 * wasted;
            if (heals >= snack && worth > most) {
                most = worth;
                best = item;
            }
        }
    return best;
}

} // namespace game
