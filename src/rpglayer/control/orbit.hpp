#pragma once

#include "runtime/scene/world.hpp"

namespace game::rpg {

// A direction by angles, in half turns: zenith 1 is straight up, azimuth 1 is behind.
struct SphericalVector {
    float Length = 1, Zenith = 0, Azimuth = 0;

    SphericalVector() = default;
    SphericalVector(float azimuth, float zenith, float length)
        : Length(length), Zenith(zenith), Azimuth(azimuth) {}
    rt::Vec3 Direction() const;
    rt::Vec3 Position() const { return Length * Direction(); }
    std::string ToString() const;
};

class Orbit : public rt::Component {
public:
    SphericalVector Data;

    void OnLateUpdate() override { object->transform.SetPosition(Data.Position()); }
    DESCRIBE(Orbit, (rt::Component))
};

class OrbitLookAt : public Orbit {
public:
    rt::Vec3 LookAt{0};

    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(OrbitLookAt, (Orbit), LookAt)
};

// The player's camera: goes round him, comes closer before walls, and can shake.
class OrbitObject : public Orbit {
public:
    bool lookingForPlayerManager = true; // a mere PlayerInstance won't do
    rt::Ref<rt::Object> Target;
    rt::Ref<rt::Object> CameraObject; // optional: holds the camera itself, which glides to its place
    rt::Vec3 TargetOffset{0}, CameraPositionZoom{0};
    float CameraLength = -6, CameraLengthZoom = -3; // below 0; the second while aiming
    rt::Vec2 OrbitSpeed{0.01f, 0.01f};
    rt::Vec2 OrbitOffset{0, -0.8f};  // turned up each frame; the least zenith, 0 is the greatest
    rt::Vec2 AngleOffset{0, -0.25f}; // azimuth and zenith at the start
    rt::Vec3 ShakeVal{0};
    bool CameraCollision = true, IgnoreTrigger = false; // set: triggers bring it closer too

    float zoomVal = 0; // length wanted in this frame
    rt::Vec3 cameraPositiontemp{0}, cameraPosition{0};
    float rotationXtemp = 0, rotationYtemp = 0;

    void HoldAim() {} // nobody aims with it yet
    void mobileController() {}

    void OnStart() override;
    void OnLateUpdate() override;
    DESCRIBE(OrbitObject, (Orbit), lookingForPlayerManager, CameraObject, TargetOffset, CameraPositionZoom,
             CameraLength, CameraLengthZoom, OrbitSpeed, OrbitOffset, AngleOffset, CameraCollision,
             IgnoreTrigger)

private:
    float FreeReach(float reach) const;
};

} // namespace game::rpg
