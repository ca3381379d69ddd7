#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// The camera at home: stays with the hero, and while the player builds it is dragged over the base with a
// finger.
class CameraController : public rt::Component {
public:
    static constexpr int order = 100;                 // the hero stands in his place by then
    static inline rt::Ref<CameraController> Instance; // the first one in the scene

    rt::Ref<rt::Object> target; // none: the hero
    rt::Vec3 offset{-8, 20, -8};
    rt::Vec3 buildingOffset{2, 10, 2};         // added while building
    rt::Vec3 buildingOffsetRotation{15, 0, 0}; // degrees
    int dragSpeed = 100;                       // pixels a metre
    int defaulLayer = 0;                       // of what can be tapped while building
    bool isFollowTarget = true;
    bool isCanUseClick = false;

    void SetBuildingMode(bool isAutoBuild); // at once for the automatic one
    void SetNormalMode();
    void SetCentralCell(); // chooses the cell in the middle of the picture
    void MoveCameraToPosition(rt::Vec3 pos);
    void MoveCameraToVehicle(rt::Vec3 pos); // a look at it, and back to the hero
    static bool IsPointerOverUIObject();

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    DESCRIBE(CameraController, (rt::Component), target, offset, buildingOffset, buildingOffsetRotation,
             dragSpeed, defaulLayer, SetBuildingMode, SetNormalMode, SetCentralCell)

private:
    void MouseDown();
    void MouseUp();
    void FollowFinger();
    void CameraDrag();
    void BuildingClick();
    void StopTouch();
    rt::Vec3 Followed() const;
    rt::Vec3 WhereToBuild() const;
    void Glide(rt::Vec3 end, float seconds, bool follow); // and then stays with the hero
    rt::Routine CameraMover(rt::Vec3 end, float seconds, bool follow);
    rt::Routine Turn(rt::Quat to);
    rt::Routine CameraMoverToVehicle(rt::Vec3 start, rt::Vec3 end, float speed);

    rt::Vec2 startTouch_{0};
    rt::Vec3 startCameraPosition_{0};
    rt::Vec3 normalView_{0}; // degrees, while he doesn't build
    rt::RoutineHandle glide_;
    bool meansLand_ = false; // the finger, and no button
    bool isMouseDown_ = false, isDraging_ = false;
    bool clicked_ = false; // by this double tap: what it chose has glided to the middle
};

} // namespace game
