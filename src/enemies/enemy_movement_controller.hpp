#pragma once

#include "characters/base_movement_controller.hpp"

namespace game {

class EnemyMovementController : public BaseMovementController {
public:
    float distanceToPlayer = 0; // straight, metres
    float SearchRange = 8;      // notices the hero from there
    bool isHunting = false;     // the hero is spotted and chased

    void ChangeState(CharacterState newState) override;
    void OnUpdate() override;
    DESCRIBE(EnemyMovementController, (BaseMovementController), SearchRange, isHunting)
};

} // namespace game
