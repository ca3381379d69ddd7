/*
 * Draws a shot as a line that grows from its start towards the goal and then fades; Fire sets
 * flown_ to 0, each late update draws and advances it, and -1 ends it.
 */
#include "hero/shot_trail.hpp"

#include "runtime/render/render.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ShotTrail)

void ShotTrail::OnCreate() {
    bright_ = object->GetOrAdd<LineRenderer>().tint.a;
}

void ShotTrail::OnEnable() {
    flown_ = -1;
    object->GetOrAdd<LineRenderer>().SetEnabled(false);
}

void ShotTrail::Fire(Vec3 goal) {
    from_ = object->transform.Position();
    goal_ = goal;
    flown_ = 0;
}

void ShotTrail::OnLateUpdate() {
    if (flown_ < 0)
        return;
    // Negative while it flies: over 11 m at speed 110 it begins at -0.1. At 0.15 after arrival,
    // half of a 0.3 s glow is over and half the alpha is left.
    const float way = glm::distance(from_, goal_), after = (flown_ - way) / speed; // seconds since it arrived
    auto& line = *object->Get<LineRenderer>();
    line.SetEnabled(after < glows);
    if (!line.Enabled()) {
        flown_ = -1;
        return;
    }
    const float head = std::min(way, flown_ + length);
    const Vec3 tail = glows > 0 ? from_ : glm::mix(from_, goal_, flown_ / way);
    line.points = {tail, glm::mix(from_, goal_, head / way)};
    line.tint.a = after > 0 ? bright_ * (1 - after / glows) : bright_;
    flown_ += speed * Time().delta;
}

} // namespace game
