#pragma once

#include "characters/base_movement_controller.hpp"

namespace game {

// Moves a wild animal; whoever carries it counts as one.
class FaunaMovementController : public BaseMovementController {
public:
    void RunAway(); // from the hero, wherever there is ground
    void StopMoving();
    void ChangeState(CharacterState newState) override;
    void Die() { ChangeState(CharacterState::Dead); }
    void LongRangeAttack();
    void CloseRangeAttack(bool value); // no animal strikes by itself

    void OnStart() override;
    DESCRIBE(FaunaMovementController, (BaseMovementController))

private:
    int arrival_ = 0; // listener
};

} // namespace game
