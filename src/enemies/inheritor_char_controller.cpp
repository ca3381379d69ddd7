#include "enemies/inheritor_char_controller.hpp"

#include "characters/hunted.hpp"
#include "enemies/additional_controller_zombie_wave.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {

REGISTER_COMPONENT(InheritorCharController)

void InheritorCharController::OnCreate() {
    EnemyCharacterController::OnCreate();
    _zombieWaveController = object->Get<AdditionalControllerZombieWave>();
}

bool InheritorCharController::IsPlayerDead() const {
    return Hunted::Instance && Hunted::Instance->IsDead();
}

bool InheritorCharController::CanStrike() const {
    return _zombieWaveController && _zombieWaveController->isPlayer &&
           _zombieWaveController->State == CharacterState::Attacking && EnemyCharacterController::CanStrike();
}

// Who only walks across the base needs no way to the hero, and many of them would search for one for nothing.
float InheritorCharController::Refresh() {
    constexpr float often = 0.25f; // seconds
    if (!_zombieWaveController)
        return EnemyCharacterController::Refresh();
    if (_zombieWaveController->distanceToPlayer > _zombieWaveController->SearchRange) {
        DistanceToPlayer = kUnreachable;
        if (navAgent)
            navAgent->avoidance = rt::Avoidance::Low; // they don't walk through each other
        return often;
    }
    const float wait = BaseCharacterController::Refresh();
    return isPathToPlayerAvailable() ? 0 : wait;
}

} // namespace game
