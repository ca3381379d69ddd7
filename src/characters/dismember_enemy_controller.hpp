#pragma once

#include "characters/part_of_enemy.hpp"

namespace game {

// Cuts limbs off an enemy as its health falls, and when it dies.
class DismemberEnemyController : public rt::Component {
public:
    std::vector<PartOfEnemy> parts;

    // takenDamage: by blows that may cut, so far; maxHP: full health.
    void DismemberParts(int takenDamage, int maxHP) { DismemberParts(takenDamage, maxHP, true, false); }
    void DismemberParts(int takenDamage, int maxHP, bool withBleeding, bool isDied);
    void DismemberPartsActiveOnDie() { DismemberParts(0, 1, false, true); }
    void DismemberPartsFromLoot(int takenDamage, int maxHP) {
        DismemberParts(takenDamage, maxHP, false, false);
    }
    static float GetPercentHP(int takenDamage, int maxHP); // health that is left
    DESCRIBE(DismemberEnemyController, (rt::Component), parts, DismemberPartsActiveOnDie)
};

} // namespace game
