#pragma once

#include "building/night_guest/night_guests_control.hpp"
#include "enemies/enemy_movement_controller.hpp"

namespace game {

// Goes from door to door of the base, and comes for the hero as soon as a whole way leads to him. In the
// morning, and once the hero is dead, he leaves.
class AdditionalControllerNightGuests : public EnemyMovementController {
public:
    float ShootRange = 7;   // metres
    float shootCD = 4;      // seconds between shots at long range
    bool destroyNG = false; // asks him to leave

    void HauntPlayer() override;
    void FindDoor(); // the next one that can be reached
    void FindPointForPatrol();
    void MoveToDoor(rt::Vec3 door);
    void Patroling(rt::Vec3 point);
    void ReturnToDeath();

    void ChangeState(CharacterState newState) override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(AdditionalControllerNightGuests, (EnemyMovementController), ShootRange, shootCD, destroyNG)

private:
    void Attack();

    rt::Ref<NightGuestsControl> ngScript;
    std::vector<rt::Ref<rt::Object>> doors;
    std::size_t doorIndex = 0; // of the next one
    rt::Vec3 tmpPathToDoor{0}, patrolPoint{0}, tmpPathToDestroy{0};
    bool isPatroling = false;
    int rounds_ = 0;        // points seen at this door
    float untilSearch_ = 0; // seconds, after he found nowhere to go
    float untilShot_ = 0;
};

} // namespace game
