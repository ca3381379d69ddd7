/*
 * Keeps a single hero through all scenes and puts him on his place in each.
 */
#include "characters/player_main_character_controller.hpp"

#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerMainCharacterController)

void PlayerMainCharacterController::OnCreate() {
    // A second hero removes himself before the base class sets him up; Instance stays with the
    // first.
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    KeepAcrossScenes(*object);
    BaseCharacterController::OnCreate();
}

void PlayerMainCharacterController::PlaceAt(Vec3 position, const Object* lookAt) {
    auto* agent = object->Get<NavAgent>();
    // The agent is off while the position is set directly, and starts again from the new place.
    if (agent)
        agent->SetEnabled(false);
    const Vec3 place = NearestWalkable(position, 2).value_or(position);
    object->transform.SetPosition(place);
    if (lookAt) {
        const Vec3 way = lookAt->transform.Position() - place;
        // Something straight above gives no direction; he keeps his turn.
        if (glm::length(Vec2(way.x, way.z)) > 0.01f)
            object->transform.SetForward({way.x, 0, way.z});
    }
    if (agent)
        agent->SetEnabled(true);
}

} // namespace game
