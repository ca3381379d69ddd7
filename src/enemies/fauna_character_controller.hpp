#pragma once

#include "characters/damage_info.hpp"
#include "enemies/fauna_movement_controller.hpp"
#include "enemies/loot_character_controller.hpp"

namespace game {

// Game to hunt: it flees from the hero's steps and blows, and never strikes.
class FaunaCharacterController : public LootCharacterController {
public:
    BaseMovementController* MovementController() override { return movementController.Get(); }
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(FaunaCharacterController, (LootCharacterController))

private:
    rt::Ref<FaunaMovementController> movementController;
};

} // namespace game
