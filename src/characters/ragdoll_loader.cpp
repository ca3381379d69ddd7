#include "characters/ragdoll_loader.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RagdollLoader)

void RagdollLoader::Fill() {
    if (!rigidbodies.empty())
        return;
    for (Collider* collider : object->GetAllInChildren<Collider>(true))
        colliders.emplace_back(collider);
    for (Body* body : object->GetAllInChildren<Body>(true))
        rigidbodies.emplace_back(body);
    for (Joint* joint : object->GetAllInChildren<Joint>(true))
        joints.emplace_back(joint);
}

void RagdollLoader::TakeSkin() {
    skin_ = object->GetInParents<SkinnedRenderer>();
    if (!skin_)
        return;
    bones_ = {};
    bones_.Find(*object);
    bones_.TakePlaces(*skin_);
}

void RagdollLoader::LeaveSkin() {
    skin_ = nullptr;
}

void RagdollLoader::OnLateUpdate() {
    if (!skin_)
        return;
    if (std::ranges::any_of(rigidbodies, [](const auto& b) { return b && !b->Sleeping(); }))
        bones_.Move(*skin_);
}

} // namespace game
