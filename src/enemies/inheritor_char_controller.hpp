#pragma once

#include "enemies/additional_controller_zombie_wave.hpp"
#include "enemies/enemy_character_controller.hpp"

namespace game {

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
