// Small components on the things that are built and on the building screen.
#pragma once

#include "locations/doorway.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

// The frame around the chosen thing.
class SelectItemController : public rt::Component {
public:
    rt::Ref<rt::Object> area;
    rt::Ref<rt::Object> TopLeftCorner, TopRightCorner, BottomLeftCorner,
        BottomRightCorner;                                                  // points of the area
    rt::Ref<rt::Object> TopLeftGO, TopRightGO, BottomLeftGO, BottomRightGO; // what marks them
    void ChangeArea(rt::Vec3 size);
    DESCRIBE(SelectItemController, (rt::Component), area, TopLeftCorner, TopRightCorner, BottomLeftCorner,
             BottomRightCorner, TopLeftGO, TopRightGO, BottomLeftGO, BottomRightGO)
};

// The leaf of a built door, and what closes its way. Each side pushes it open in its own direction.
class BuildingDoorController : public rt::Component, public Doorway {
public:
    rt::Ref<rt::Animator> door;
    rt::Ref<rt::Object> passageWay;
    rt::Asset<rt::Sound> doorSoundOpen, doorSoundClose;

    void Open(bool forward);
    std::array<rt::Vec3, 2> Sides() const override;
    void OnCreate() override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(BuildingDoorController, (rt::Component), door, passageWay, doorSoundOpen, doorSoundClose)

private:
    void Play(const rt::Asset<rt::Sound>& sound);
    rt::Ref<rt::AudioSource> source;
};

class BuildingDoorForwardWayController : public rt::Component {
public:
    rt::Ref<BuildingDoorController> doorway;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(BuildingDoorForwardWayController, (rt::Component), doorway)
};
class BuildingDoorBackwardWayController : public rt::Component {
public:
    rt::Ref<BuildingDoorController> doorway;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(BuildingDoorBackwardWayController, (rt::Component), doorway)
};

} // namespace game
