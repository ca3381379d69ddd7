#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Flies to the dead hero, revives him and flies away.
class DroneController : public rt::Component {
public:
    enum class DroneState { None, MoveToPlayer, Reanimation, MoveFromPlayer };
    rt::Ref<rt::Object> target;    // the hero
    rt::Vec3 offset{0, 2.2f, 0};   // where it hovers, from him
    rt::Vec3 offsetOut{10, 0, 10}; // where it leaves to, from there
    float translationTime = 3, reanimationTime = 1.2f, translationOutTime = 3; // seconds
    rt::Ref<rt::Object> effect;                                                // shown while it revives him
    DroneState droneState = DroneState::MoveToPlayer;

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(DroneController, (rt::Component), offset, offsetOut, translationTime, reanimationTime,
             translationOutTime, effect)

private:
    bool Fly(float seconds); // false: it is there
    void Enter(DroneState state);

    rt::Vec3 _startPos{0}, _endPos{0};
    float timer = 0; // in this state
};

} // namespace game
