/*
 * Switches a character between its clips and limp physics. EnableRagdoll hands the skin to the
 * loader's parts and frees them; DisableRagdoll gives it back to the animator. The delayed
 * DeleteRagdollPhysic brakes the parts, waits until they rest and then removes joints and bodies
 * for good.
 */
#include "characters/ragdoll_die.hpp"

#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RagdollDie)

void RagdollDie::OnCreate() {
    if (!animator)
        animator = object->Get<Animator>();
    if (!loader)
        loader = object->GetInChildren<RagdollLoader>(true);
    if (loader)
        loader->Fill(*loader->object);
}

void RagdollDie::EnableRagdoll() {
    if (!loader)
        return;
    // The parts take the places of the bones before they wake, so that the fall begins in the pose
    // of the last clip.
    loader->TakeSkin();
    loader->object->SetActive(true);
    if (animator)
        animator->SetEnabled(false);
    for (const auto& body : loader->rigidbodies) {
        if (!body)
            continue;
        body->SetKinematic(false);
        body->angularDrag = 0;
        body->drag = 0.05f;
        // Parts of up to one kilogram get no shove of their own.
        if (body->mass <= 1)
            continue;
        // Sideways the shove goes either way, but upwards it starts at 0, so it never pushes into
        // the ground.
        const auto any = [](float from) { return Random::Float(from, maxForce); };
        // Drawn one after another into names: the order in which arguments of a call are evaluated
        // is not fixed.
        const float x = any(minForce), y = any(0), z = any(minForce);
        body->AddForce(Vec3(x, y, z) * body->mass);
        const float aboutX = any(minForce), aboutY = any(minForce), aboutZ = any(minForce);
        body->AddTorque(Vec3(aboutX, aboutY, aboutZ) * body->mass);
    }
    for (const auto& collider : loader->colliders)
        if (collider) {
            collider->trigger = false;
            collider->object->layer = kLayerLimp;
            collider->ShapeChanged();
            collider->SetEnabled(true);
        }
}

void RagdollDie::DisableRagdoll() {
    if (animator)
        animator->SetEnabled(true);
    if (!loader)
        return;
    loader->LeaveSkin();
    for (const auto& body : loader->rigidbodies)
        if (body)
            body->SetKinematic(true);
    for (const auto& collider : loader->colliders)
        if (collider)
            collider->SetEnabled(false);
}

void RagdollDie::DeleteRagdollPhysic() {
    if (!loader)
        return;
    loader->MoveSkin(); // it may have fallen ahead of the first picture
    // Joints go before the bodies they connect.
    for (const auto& joint : loader->joints)
        Destroy(joint.Get());
    for (const auto& body : loader->rigidbodies)
        Destroy(body.Get());
}

Routine RagdollDie::DeleteRagdollPhysic(float delay) {
    // Nine waits of a tenth make up 0.9 of the delay, and add 0.36 to each drag.
    for (int i = 0; i < 9; ++i) {
        if (loader)
            for (const auto& body : loader->rigidbodies)
                if (body) {
                    body->drag += 0.04f;
                    body->angularDrag += 0.04f;
                }
        co_await Seconds{delay / 10};
    }
    constexpr float longest = 10, look = 0.1f; // seconds
    // With a delay of 5 it looks from 4.5 seconds on, every 0.1 seconds. If 0.9 of the delay is
    // already ten seconds or more, it doesn't wait further.
    for (float waited = 0.9f * delay; waited < longest && Moves(); waited += look)
        co_await Seconds{look};
    DeleteRagdollPhysic();
}

bool RagdollDie::Moves() const {
    return loader && std::ranges::any_of(loader->rigidbodies,
                                         [](const auto& body) { return body && !body->Sleeping(); });
}

} // namespace game
