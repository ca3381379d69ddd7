/*
 * Wakes the hidden piece of a limb, gives it its share of the skin and pushes it away from the
 * body.
 */
#include "characters/part_of_enemy.hpp"

#include "core/game_scenes.hpp"

#include <cmath>

namespace game {
using namespace rt;

// Turns v about the vertical axis: at 90 degrees (0, 0, 1) becomes (1, 0, 0).
Vec3 PartOfEnemy::RotateVectorY(Vec3 v, float angle) {
    const float a = glm::radians(angle), cosine = std::cos(a), sine = std::sin(a);
    return {v.x * cosine + v.z * sine, v.y, v.z * cosine - v.x * sine};
}

void PartOfEnemy::Dismember(const Transform& transform, bool withBleeding) {
    DismembersPart* piece = dismemberPart.Get();
    if (!piece)
        return;
    piece->withBleeding = withBleeding; // its creation asks
    piece->object->SetActive(true);
    // Away from the body, the piece no longer moves along with it.
    piece->object->SetParent(GameScenes::GetParentOfTag("PartsOfEnemy"));
    if (meshAnimation)
        piece->TakeMesh(*meshAnimation);
    const float yaw = transform.Yaw();
    if (Body* body = piece->GetMainRigidbody()) {
        // Times the mass, so that heavy and light limbs are thrown alike.
        body->AddForce(RotateVectorY(forcePushOnRagdoll, yaw) * body->mass);
        body->AddTorque(RotateVectorY(torquePushOnRagdoll, yaw) * body->mass);
    }
}

} // namespace game
