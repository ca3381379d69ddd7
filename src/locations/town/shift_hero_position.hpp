#pragma once

#include "core/mia_quest_type.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

namespace game {

class LazerHandler;

// A volume that carries the hero to another floor, behind a picture that hides the way.
class ShiftHeroPosition : public rt::Component {
public:
    static inline int floor = 0;             // on which he is; from the last change on
    static inline rt::Signal<> AnotherFloor; // `floor` has changed; he is still on his way
    static inline rt::Signal<const ShiftHeroPosition&> Leaving;

    rt::Ref<rt::Object> appearPosition, lookAt;
    rt::Ref<rt::Object> picture;
    rt::Ref<rt::Object> portalEffect;               // carries the SpawnEnemyPortal that shines and roars
    rt::Ref<LazerHandler> lazer;                    // of the floor where he arrives
    int floorOnTrigger = 1;                         // to which it leads
    MiaQuestType miaQuestType = MiaQuestType::None; // the step of the story that this completes

    static bool HidesHim() { return bool(changing_); } // the picture: he can't see or act
    bool isTrigger() const { return changing_ == this; }

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerStay(rt::Collider& other) override;
    DESCRIBE(ShiftHeroPosition, (rt::Component), appearPosition, lookAt, picture, portalEffect, lazer,
             floorOnTrigger, miaQuestType)

private:
    float Apart(const rt::Object& hero) const;
    void Arrive() const;
    rt::Routine Pause();
    std::optional<float> passes_; // metres to its middle: an errand led him in, and he means to go on
    static inline rt::Ref<ShiftHeroPosition> changing_; // one change at a time
};

// The hero is revived on the floor on which he is.
class SaveFloorPosition : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> PlayerFloorSpawnPosition; // of the floors 1, 2, 3

    void EnterOnFloor();
    void FloorInBunker_03_Transform() const;

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(SaveFloorPosition, (rt::Component), PlayerFloorSpawnPosition)
};

// Shows a portal as long as the hero is near, and a little longer.
class SetPortalActiveTrigger : public rt::Component {
public:
    rt::Ref<rt::Object> portal;
    float activeDuration = 5; // seconds after he has left

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(SetPortalActiveTrigger, (rt::Component), portal, activeDuration)

private:
    rt::Routine SetInactive();
    rt::RoutineHandle leaving_;
};

} // namespace game
