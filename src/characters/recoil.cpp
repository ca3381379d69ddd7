/*
 * Show notes the direction of a blow and the tint of each skin below the struck object;
 * OnLateUpdate then lights the skins and bends their spines on top of the clips' pose. OnDisable
 * puts everything back, both at the end of a recoil and when the component is switched off.
 */
#include "characters/recoil.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Recoil)

namespace {

constexpr float kFlash = 0.16f, kThrown = 0.07f, kBack = 0.34f; // seconds

// How far it is bent, 0 to 1: 0.5 at 0.035 seconds, 1 at 0.07, 0.5 again at 0.205 and 0 at 0.34.
float Bent(float passed) {
    return passed < kThrown ? passed / kThrown : 1 - glm::smoothstep(kThrown, kBack, passed);
}

} // namespace

void Recoil::Show(const Object& struck, const Object* attacker) {
    auto* recoil = struck.Get<Recoil>();
    if (!recoil)
        return;
    const Transform& body = struck.transform;
    const Vec3 away = attacker ? body.Position() - attacker->transform.Position() : -body.Forward();
    // Level and square to the blow, in the body's own space: thrown towards +z, an unturned body
    // bends about +x.
    const Vec3 across = glm::inverse(body.Rotation()) * Vec3(away.z, 0, -away.x);
    if (glm::length(across) > 0.01f)
        recoil->axis_ = glm::normalize(across);
    recoil->passed_ = 0;
    // The tints now are lit ones and must not be stored as the skins' own; only the clock starts
    // again.
    if (!recoil->skins_.empty())
        return; // struck again
    for (SkinnedRenderer* skin : struck.GetAllInChildren<SkinnedRenderer>())
        recoil->skins_.push_back({skin, skin->tint, {}, {}});
}

void Recoil::OnLateUpdate() {
    if (skins_.empty())
        return;
    passed_ += Time().delta;
    if (passed_ >= kBack)
        return OnDisable();
    const float light = std::max(0.f, 1 - passed_ / kFlash);
    const Quat turn = glm::angleAxis(glm::radians(bend * Bent(passed_)), axis_);
    for (Skin& skin : skins_) {
        SkinnedRenderer* renderer = skin.renderer.Get();
        if (!renderer)
            continue;
        const Colour& own = skin.tint;
        renderer->tint = {own.r * (1 + 3.2f * light), own.g * (1 + 2 * light), own.b * (1 + 1.7f * light),
                          own.a};
        Quat& back = renderer->pose.rotation[Spine];
        // Where no clip has written the spine, the kept straight turn is used, or the bends would
        // add up frame by frame.
        if (back != skin.bent) // else no clip has moved it since
            skin.straight = back;
        back = skin.bent = turn * skin.straight;
    }
}

void Recoil::OnDisable() {
    for (const Skin& skin : skins_)
        if (SkinnedRenderer* renderer = skin.renderer.Get()) {
            renderer->tint = skin.tint;
            if (renderer->pose.rotation[Spine] == skin.bent)
                renderer->pose.rotation[Spine] = skin.straight;
        }
    skins_.clear();
}

} // namespace game
