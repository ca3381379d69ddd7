#pragma once

#include "enemies/enemy_character_controller.hpp"

namespace game {

// Leads one of the daily horde: to the hero, or to what he has built. The horde itself is not made yet.
class AdditionalControllerZombieWave : public rt::Component {
public:
    bool isPlayer = true; // it is after the hero
    DESCRIBE(AdditionalControllerZombieWave, (rt::Component), isPlayer)
};

// One of the daily horde. The blows that it strikes at walls don't hurt the hero.
class InheritorCharController : public EnemyCharacterController {
public:
    bool IsPlayerDead() const;
    bool IsUnitDead() const { return IsDead(); }

    void OnCreate() override;
    DESCRIBE(InheritorCharController, (EnemyCharacterController))

protected:
    bool CanStrike() const override;
    rt::Ref<AdditionalControllerZombieWave> _zombieWaveController;
};

} // namespace game
