/*
 * Passes the skin between limp parts and clips. While rises_ is below 0 the parts move it; from 0
 * on, the pose it lay in blends into that of the clips.
 */
#include "characters/ragdoll_loader.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RagdollLoader)

void RagdollLoader::TakeSkin() {
    skin_ = object->GetInParents<SkinnedRenderer>();
    if (!skin_)
        return;
    // Also ends a rise under way, should it fall again.
    rises_ = -1;
    bones_ = {};
    bones_.Find(*object);
    bones_.TakePlaces(*skin_);
}

void RagdollLoader::LeaveSkin() {
    // A second call must not start the rise anew.
    if (!skin_ || rises_ >= 0)
        return;
    lay_ = skin_->pose;
    rises_ = 0;
}

void RagdollLoader::MoveSkin() {
    if (skin_ && rises_ < 0)
        bones_.Move(*skin_);
}

void RagdollLoader::OnLateUpdate() {
    constexpr float rising = 0.8f; // seconds
    if (!skin_)
        return;
    if (rises_ < 0) {
        if (std::ranges::any_of(rigidbodies, [](const auto& b) { return b && !b->Sleeping(); }))
            MoveSkin();
        return;
    }
    rises_ += Time().delta;
    // Halfway, at 0.4 seconds, both poses count the same.
    skin_->pose = Blend(lay_, skin_->pose, glm::smoothstep(0.f, rising, rises_));
    if (rises_ >= rising)
        skin_ = nullptr;
}

} // namespace game
