#pragma once

#include "enemies/enemy_character_controller.hpp"

namespace game {

// One of those that noise calls: it can heal by and by, and may be immortal. Armour above 100 percent heals
// it when it is hit.
class EnemySpecialCharacterController : public EnemyCharacterController {
public:
    bool isImmortal = false; // below minHealth it is as good as new
    int minHealth = 0;
    bool isHealing = false;

    void StartPeriodicityHealing(); // 10 points each 10 seconds
    void StopPeriodicityHealing() { isHealing = false; }
    DESCRIBE(EnemySpecialCharacterController, (EnemyCharacterController), isImmortal, minHealth,
             StartPeriodicityHealing, StopPeriodicityHealing)

protected:
    int Reduction(int damage) const override;
    void Lose(int health) override;
    void Wounded(const DamageInfo&) override {} // the invisible stay unseen

private:
    rt::Routine Healing();
};

} // namespace game
