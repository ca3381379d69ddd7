#include "enemies/inheritor_char_controller.hpp"

#include "hero/player_main_character_controller.hpp"

namespace game {

REGISTER_COMPONENT(AdditionalControllerZombieWave)
REGISTER_COMPONENT(InheritorCharController)

void InheritorCharController::OnCreate() {
    EnemyCharacterController::OnCreate();
    _zombieWaveController = object->Get<AdditionalControllerZombieWave>();
}

bool InheritorCharController::IsPlayerDead() const {
    return PlayerMainCharacterController::Instance && PlayerMainCharacterController::Instance->IsDead();
}

bool InheritorCharController::CanStrike() const {
    return _zombieWaveController && _zombieWaveController->isPlayer && EnemyCharacterController::CanStrike();
}

} // namespace game
