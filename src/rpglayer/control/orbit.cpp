/*
 * Places a camera on a sphere around a point and turns it to that point. Orbit puts the object at
 * Data's position around the world's origin; the derived classes call that first, then add their
 * own centre and look at it. OnStart has to fill Data before the first late update, and
 * OrbitObject goes on easing its length and clamping its zenith each frame.
 */
#include "rpglayer/control/orbit.hpp"

#include "rpglayer/character/character_system.hpp"
#include "rpglayer/control/mouse_lock.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>
#include <numbers>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(Orbit)
REGISTER_COMPONENT(OrbitLookAt)
REGISTER_COMPONENT(OrbitObject)

Vec3 SphericalVector::Direction() const {
    // With zenith -0.25 and azimuth 0, e is -22.5 degrees and the direction (0, -0.38, 0.92). A
    // length of -6 turns that into (0, 2.30, -5.54), so a negative length with a negative zenith
    // puts the camera above and behind.
    const float e = Zenith * std::numbers::pi_v<float> / 2, h = Azimuth * std::numbers::pi_v<float>;
    return {std::cos(e) * std::sin(h), std::sin(e), std::cos(e) * std::cos(h)};
}

std::string SphericalVector::ToString() const {
    return fmt::format("Azimuth {:.4f} : Zenith {:.4f} : Length {:.4f}]", Azimuth, Zenith, Length);
}

void OrbitLookAt::OnStart() {
    Data.Length = -6;
    Data.Zenith = -0.3f;
}

void OrbitLookAt::OnLateUpdate() {
    Orbit::OnLateUpdate();
    object->transform.SetPosition(object->transform.Position() + LookAt);
    object->transform.LookAt(LookAt);
}

void OrbitObject::OnStart() {
    Data = {AngleOffset.x, AngleOffset.y, CameraLength};
    if (CameraObject)
        cameraPositiontemp = cameraPosition = CameraObject->transform.LocalPosition();
    MouseLock::SetMouseLocked(true);
}

float OrbitObject::FreeReach(float reach) const {
    const Vec3 from = Target->transform.Position() + TargetOffset;
    const auto hit = CastRay(from, -object->transform.Forward(), 10000, kAllLayers, !IgnoreTrigger);
    // The ray starts at the target and runs backwards along the camera's present facing. A first
    // hit on the camera, the target or a fighter leaves the reach whole.
    if (!hit || hit->collider->object == object || Target == hit->collider->object ||
        hit->collider->object->Get<CharacterSystem>())
        return reach;
    return std::min(reach, hit->distance);
}

void OrbitObject::OnLateUpdate() {
    FrameTime& time = Time();
    if (CameraObject) {
        Transform& camera = CameraObject->transform;
        camera.SetLocalPosition(
            glm::mix(camera.LocalPosition(), cameraPosition, std::min(1.f, time.delta * 10)));
    }
    const float reach = CameraCollision && Target ? FreeReach(-zoomVal) : -zoomVal;
    // OrbitOffset.y must not be above 0, or the clamp has no valid range.
    Data.Zenith = std::clamp(Data.Zenith + OrbitOffset.x, OrbitOffset.y, 0.f);
    // Lengths are negative, reach is positive. With a wall at 4 and Length at -6, the step is (-4
    // + 6) / 10, giving -5.8: a tenth of the gap each frame.
    Data.Length += (-reach - Data.Length) / 10;
    if (time.scale > 0) // a paused game stays so
        time.scale += (1 - time.scale) / 10;
    if (!Target) {
        Target = FindWatched(lookingForPlayerManager);
        if (Target)
            return;
    } else {
        // The shake is part of the aim, so it shifts the camera and the point it looks at alike,
        // and the view doesn't tilt.
        const Vec3 aim = TargetOffset + ShakeVal + Target->transform.Position();
        Orbit::OnLateUpdate();
        object->transform.SetPosition(object->transform.Position() + aim);
        object->transform.LookAt(aim);
        if (zoomVal == CameraLengthZoom)
            Target->transform.SetRotation(FromYaw(object->transform.Yaw()));
    }
    cameraPosition = cameraPositiontemp;
    // The wanted length falls back after each frame, so another one has to be set again before
    // every late update.
    zoomVal = CameraLength;
    rotationXtemp = Data.Azimuth;
    rotationYtemp = Data.Zenith;
}

} // namespace game::rpg
