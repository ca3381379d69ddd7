#pragma once

#include "characters/base_movement_controller.hpp"

namespace game {

class EnemyMovementController : public BaseMovementController {
public:
    float distanceToPlayer = 0; // straight, metres
    bool isHunting = false;     // the hero is spotted and chased

    void ChangeState(CharacterState newState) override;
    void OnUpdate() override;
    DESCRIBE(EnemyMovementController, (BaseMovementController), isHunting)
};

} // namespace game
