/*
 * Loads the target scene when the hero enters the trigger, or when ExitFromLocation is called
 * directly.
 */
#include "locations/location_exit.hpp"

#include "core/game_manager.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationExit)

void LocationExit::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player")
        ExitFromLocation();
}

void LocationExit::ExitFromLocation() {
    // Set before loading starts, so another entry meanwhile doesn't load the scene twice.
    if (std::exchange(flagSaved, true))
        return;
    if (GameManager::Instance)
        GameManager::Instance->LoadScene(SceneNameTo);
    else
        rt::LoadScene(SceneNameTo); // a location opened by itself
}

} // namespace game
