#pragma once

#include "building/building_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"

namespace game {

// How a raider fights at the hero's home: he knows where the hero is, and hacks through what the player has
// built when no whole way leads there.
class RaiderMovementController : public ZozezuriMovementController {
public:
    std::vector<rt::Ref<BuildingController>> CollidedDestructableObjects; // touched, in that order

    BuildingController* Touched(); // the first that still stands; none
    void PerformWreckingHit();

    void ChangeState(CharacterState newState) override;
    bool MoveToPlayer(float stoppingDistance) override;
    void HauntPlayer() override;
    void PerformAttack() override;

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(RaiderMovementController, (ZozezuriMovementController))

protected:
    void HeroLost() override { ChangeState(CharacterState::Idle); }

private:
    void Wreck(bool on);
};

} // namespace game
