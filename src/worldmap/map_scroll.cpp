/*
 * Moves the map by setting its local position, in one of two ways. Following a place takes
 * precedence in the update and ignores the reach; otherwise the speed measured while dragging
 * carries the map on, within the reach. Beginning a drag ends the following.
 */
#include "worldmap/map_scroll.hpp"

#include "worldmap/map_camera.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MapScroll)

void MapScroll::JumpTo(Vec3 place) {
    followed_ = nullptr;
    velocity_ = Vec2(0);
    // Negative, because the map moves opposite to the place that is to come to the middle: place
    // (300, 0) needs the map at (-300, 0).
    map->transform.SetLocalPosition(-place);
}

void MapScroll::Follow(std::function<Vec3()> place) {
    followed_ = std::move(place);
    TimeToMove = 0;
}

void MapScroll::Follow(const Object& thing) {
    Follow([this, followed = Ref<const Object>(thing), last = Vec3(0)]() mutable {
        // In the map's own space, so the map's scrolling does not change the result. Once the
        // thing is gone, its last place still holds.
        if (followed)
            last = Vec3(Vec2(map->transform.ToLocal(followed->transform.Position())), 0);
        return last;
    });
}

void MapScroll::OnBeginDrag(const PointerEvent&) {
    followed_ = nullptr;
    held_ = true;
}

void MapScroll::OnDrag(const PointerEvent& event) {
    const Vec2 step = event.moved / MapScaleCoef();
    Move(step);
    velocity_ = glm::mix(velocity_, step / std::max(Time().unscaledDelta, 0.001f), 0.5f);
}

void MapScroll::Move(Vec2 step) {
    const Vec3 from = map->transform.LocalPosition();
    map->transform.SetLocalPosition(Vec3(glm::clamp(Vec2(from) + step, -reach, reach), from.z));
}

void MapScroll::OnUpdate() {
    if (followed_) {
        TimeToMove += Time().delta;
        const Vec3 from = map->transform.LocalPosition();
        // The share taken of the remaining way grows to 1, so after a second the map sits exactly
        // on the place, even a moving one.
        map->transform.SetLocalPosition(glm::mix(from, -followed_(), std::min(TimeToMove, 1.f)));
        return;
    }
    if (velocity_ == Vec2(0))
        return;
    const float dt = Time().unscaledDelta;
    if (held_) { // a finger that rests before it lifts throws nothing
        velocity_ *= std::exp(-8 * dt);
        return;
    }
    Move(velocity_ * dt);
    // An exponential in dt slows the glide alike at any frame rate.
    velocity_ *= std::exp(-4 * dt);
    if (glm::length(velocity_) < 4)
        velocity_ = Vec2(0);
}

} // namespace game
