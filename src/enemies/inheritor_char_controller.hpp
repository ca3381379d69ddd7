#pragma once

#include "enemies/enemy_character_controller.hpp"

namespace game {

class AdditionalControllerZombieWave;

// The body of one of the daily horde. The blows that it strikes at walls don't hurt the hero.
class InheritorCharController : public EnemyCharacterController {
public:
    bool IsPlayerDead() const;
    bool IsUnitDead() const { return IsDead(); }

    void OnCreate() override;
    DESCRIBE(InheritorCharController, (EnemyCharacterController))

protected:
    bool CanStrike() const override;
    float Refresh() override;
    rt::Ref<AdditionalControllerZombieWave> _zombieWaveController;
};

} // namespace game
