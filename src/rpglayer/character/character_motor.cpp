/*
 * Pushes the navigation agent straight ahead each frame. A request from Move stays in force until
 * another Move or a Stop, and just its length counts, not its direction.
 */
#include "rpglayer/character/character_motor.hpp"

#include "runtime/navigation/navigation.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterMotor)

void CharacterMotor::OnCreate() {
    navAgent = object->Get<NavAgent>();
    navObstacle = object->Get<NavObstacle>();
    if (navObstacle)
        navObstacle->SetEnabled(false);
}

void CharacterMotor::Move(Vec3 movement, float farthest) {
    if (navObstacle)
        navObstacle->SetEnabled(false);
    movementVector = movement;
    farthest_ = farthest;
}

// The agent stays switched on: else it forgets the way it was led along.
void CharacterMotor::Stop() {
    if (navObstacle)
        navObstacle->SetEnabled(true);
    movementVector = moveToPosition = Vec3(0);
}

void CharacterMotor::OnUpdate() {
    if (!navAgent || !navAgent->OnMesh())
        return;
    velocity = Vec3(0);
    // The cap prevents overshooting: length 1, agent speed 5 and a frame of 0.1 seconds make 0.5
    // metres, but with 0.3 left he goes 0.3.
    const float step = std::min(glm::length(movementVector) * navAgent->speed * Time().delta, farthest_);
    if (movementVector == Vec3(0) || Time().delta <= 0)
        return;
    const Vec3 way = object->transform.Forward() * step;
    velocity = way / Time().delta;
    navAgent->Move(way);
}

} // namespace game::rpg
