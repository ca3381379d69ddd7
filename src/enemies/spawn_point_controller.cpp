/*
 * Its area counts as taken at first and whenever an enemy stays in it, and as free from an enemy's
 * exit until the next stay.
 */
#include "enemies/spawn_point_controller.hpp"

#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SpawnPointController)

void SpawnPointController::OnTriggerStay(Collider& other) {
    if (other.object->Tag() == "Enemy")
        areaFree_ = false;
}

void SpawnPointController::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Enemy")
        areaFree_ = true;
}

} // namespace game
