/*
 * Compares the health left after cutting blows with the threshold of each part, and cuts off those
 * that are due.
 */
#include "characters/dismember_enemy_controller.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DismemberEnemyController)

float DismemberEnemyController::GetPercentHP(int takenDamage, int maxHP) {
    return takenDamage == 0 ? 100 : 100 - static_cast<float>(takenDamage) * 100 / static_cast<float>(maxHP);
}

void DismemberEnemyController::DismemberParts(int takenDamage, int maxHP, bool withBleeding, bool isDied) {
    if (!Enabled())
        return;
    // 30 taken of 120 leaves 75 percent: parts with a threshold of 75 or more come off.
    const float percent = GetPercentHP(takenDamage, maxHP);
    for (PartOfEnemy& part : parts)
        if (!part.isActive && (part.activeOnPercentHP >= percent || (isDied && part.activeOnDie))) {
            // Later blows still meet the threshold; this mark keeps the part from being cut twice.
            part.isActive = true;
            part.Dismember(object->transform, withBleeding);
        }
}

} // namespace game
