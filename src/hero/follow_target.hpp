#pragma once

#include "runtime/render/camera.hpp"

namespace game {

// The camera of a location: trails its target softly, at a fixed distance.
class FollowTarget : public rt::Component {
public:
    static constexpr int order = 100;             // the hero stands in his place by then
    static inline rt::Ref<FollowTarget> Instance; // of the newest camera

    rt::Ref<rt::Object> target; // none: the hero
    rt::Vec3 offset{0, 7.5f, 0};
    float showPlace = 0;   // seconds of a look at what awaits him, before he steps forward
    bool flagSnap = false; // keeps the view below
    rt::Vec3 _rotation{0}; // degrees
    float _field = 41;     // degrees

    void LookAt(rt::Vec3 position); // at once
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void Shake() { shaking_ = 1; } // for a moment
    DESCRIBE(FollowTarget, (rt::Component), target, offset, showPlace, flagSnap, _rotation, _field)

private:
    void TakeHero();
    rt::Vec3 Followed();
    rt::Ref<rt::Camera> camera_;
    rt::Vec3 velocity_{0};
    float shown_ = 0;    // seconds of that look
    float shaking_ = 0;  // from 1 down to 0
    rt::Vec3 shaken_{0}; // off its place by it
};

} // namespace game
