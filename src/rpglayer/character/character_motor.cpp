#include "rpglayer/character/character_motor.hpp"

#include "runtime/navigation/navigation.hpp"

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterMotor)

void CharacterMotor::OnCreate() {
    navAgent = object->Get<NavAgent>();
    navObstacle = object->Get<NavObstacle>();
    if (navObstacle)
        navObstacle->SetEnabled(false);
}

void CharacterMotor::Move(Vec3 movement) {
    if (navObstacle)
        navObstacle->SetEnabled(false);
    movementVector = movement;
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
    velocity = object->transform.Forward() * glm::length(movementVector) * navAgent->speed;
    if (movementVector != Vec3(0))
        navAgent->Move(velocity * Time().delta);
}

} // namespace game::rpg
