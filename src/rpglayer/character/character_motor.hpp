#pragma once

#include "runtime/scene/world.hpp"

#include <limits>

namespace rt {
class NavAgent;
class NavObstacle;
} // namespace rt

namespace game::rpg {

// Walks its object over the ground, always the way it faces: who wants to go elsewhere turns first.
class CharacterMotor : public rt::Component {
public:
    rt::Ref<rt::NavAgent> navAgent;
    rt::Ref<rt::NavObstacle> navObstacle; // optional: while the character stands still, others walk around it
    rt::Vec3 movementVector{0}, moveToPosition{0};

    // Its length is the speed, in parts of the agent's; `farthest`: metres a frame, however slow frames are.
    void Move(rt::Vec3 movement, float farthest = std::numeric_limits<float>::max());
    void MoveTo(rt::Vec3 position) { moveToPosition = position; }
    void Stop();
    rt::Vec3 Velocity() const { return velocity; } // metres a second, of the last frame

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(CharacterMotor, (rt::Component))

private:
    rt::Vec3 velocity{0};
    float farthest_ = 0;
};

} // namespace game::rpg
