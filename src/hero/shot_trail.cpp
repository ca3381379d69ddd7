#include "hero/shot_trail.hpp"

#include "runtime/render/render.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ShotTrail)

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
    const float way = glm::distance(from_, goal_);
    auto& line = *object->Get<LineRenderer>();
    line.SetEnabled(flown_ < way);
    if (flown_ >= way) {
        flown_ = -1;
        return;
    }
    const float head = std::min(way, flown_ + length);
    line.points = {glm::mix(from_, goal_, flown_ / way), glm::mix(from_, goal_, head / way)};
    flown_ += speed * Time().delta;
}

} // namespace game
