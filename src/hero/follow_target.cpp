/*
 * Holds the camera at a fixed offset from a point that Followed chooses anew each frame. OnStart
 * jumps to the first view; from then on OnLateUpdate trails the point with a damped spring and
 * lays the shake on top. The spring's speed and the last shake carry over between frames, and
 * LookAt clears both for a clean jump.
 */
#include "hero/follow_target.hpp"

#include "characters/base_movement_controller.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "locations/location_settings.hpp"
#include "locations/traps/explosive_container.hpp"
#include "locations/visitor.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(FollowTarget)

void FollowTarget::TakeHero() {
    if (!target)
        target = TheHero::object;
}

void FollowTarget::OnCreate() {
    Instance = this;
    camera_ = object->Get<Camera>();
    TakeHero();
    ExplosiveContainer::Exploded.Add(*this, [this] { Shake(); });
}

void FollowTarget::OnStart() {
    TakeHero(); // the first location makes him while it is created
    const LocationSettings* location = LocationSettings::Instance.Get();
    const TravelState* hub = TravelState::Instance.Get();
    const TransportSettigns* way =
        Visitor::IsArriving && location && hub ? location->Arrival(hub->travelTransport) : nullptr;
    if (way && way->ArriveEndPosition) // it waits there for the vehicle
        LookAt(way->ArriveEndPosition->transform.Position());
    else if (target)
        LookAt(Followed());
}

// At first the middle of the place, then he himself. Once he walks, the camera hurries back to him.
Vec3 FollowTarget::Followed() {
    const Vec3 here = target->transform.Position();
    const LocationSettings* location = LocationSettings::Instance.Get();
    const Object* place = location ? location->PlayerSpawnLookAt.Get() : nullptr;
    if (shown_ >= showPlace || !place)
        return here;
    const auto* mover = target->Get<BaseMovementController>();
    // Each call moves the look on by a frame, so that a second call in the same frame would
    // shorten it.
    shown_ += Time().delta * (mover && mover->State != CharacterState::Idle ? 4.f : 1.f);
    // With showPlace 3, part stays 0 for the first second and the view lies 0.8 of the way to the
    // place; after 2 seconds part is 0.5 and the share 0.4; after 3 it is 0.
    const float part = std::clamp(shown_ / showPlace * 1.5f - 0.5f, 0.f, 1.f); // rests there for a third
    return glm::mix(here, place->transform.Position(), 0.8f * (1 - part * part * (3 - 2 * part)));
}

void FollowTarget::LookAt(Vec3 position) {
    velocity_ = shaken_ = Vec3(0);
    object->transform.SetPosition(position + offset);
}

void FollowTarget::OnUpdate() {
    if (!flagSnap)
        return;
    if (camera_)
        camera_->fieldOfView = _field;
    object->transform.SetEuler(_rotation);
}

void FollowTarget::OnLateUpdate() {
    const float frame = Time().delta;
    // A frame of no length would divide by zero below. While the hero arrives, the view set in
    // OnStart stays.
    if (!target || frame <= 0 || (target == TheHero::object && Visitor::IsArriving))
        return;
    // A spring without swing that needs about two frames.
    const Vec3 goal = Followed() + offset, from = object->transform.Position() - shaken_;
    // As omega times frame is 1, rest is about 0.37 at any frame rate. From standstill, 1 m away,
    // the first frame covers about 0.26 m.
    const float omega = 1 / frame, rest = 1 / (1 + 1 + 0.48f + 0.235f);
    const Vec3 change = from - goal;
    const Vec3 step = (velocity_ + omega * change) * frame;
    velocity_ = (velocity_ - omega * step) * rest;
    Vec3 place = goal + (change + step) * rest;
    // Past the goal, it is put on it and stopped, or it would swing back.
    if (glm::dot(goal - from, place - goal) > 0) {
        place = goal;
        velocity_ = Vec3(0);
    }
    shaking_ = std::max(0.f, shaking_ - frame / 0.6f);
    // Squared, so that it fades fast: 0.3 m at first, 0.075 m at half.
    const float reach = 0.3f * shaking_ * shaking_; // metres
    shaken_ = Vec3(std::sin(shaking_ * 31), std::sin(shaking_ * 43), 0) * reach;
    // The next frame takes shaken_ off again before the spring runs, or the spring would chase the
    // shake.
    object->transform.SetPosition(place + shaken_);
}

} // namespace game
