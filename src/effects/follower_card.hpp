#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/scene/object.hpp"

namespace rt {
class Object;
}

namespace game {

// A widget that stays over something in the world. Away from it, it waits above the upper edge.
class FollowerCard : public rt::Component {
public:
    static constexpr int order = 200; // after the camera

    rt::Ref<rt::Object> child;            // what it follows
    rt::Ref<rt::Object> ActiveTestObject; // a window, say: whether that is open decides

    void OnLateUpdate() override;
    DESCRIBE(FollowerCard, (rt::Component), child, ActiveTestObject)

protected:
    bool TestActive() const { return ActiveTestObject && ActiveTestObject->Active(); }

private:
    virtual bool Follows() = 0;
    virtual bool GivesWay(rt::Vec2 /*place*/) const { return false; } // it would cover something there
};

// Over the hero's place on the map, while no window is open there.
class PlayerImageUITransform : public FollowerCard {
public:
    static inline rt::Ref<PlayerImageUITransform> Instance;
    bool RecalcParentLock = false; // look for it in the next frame

    void FindChild(); // the object "PlayerImage"; none: the last one
    void HeIsElsewhere() { RecalcParentLock = true; }

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(PlayerImageUITransform, (FollowerCard), FindChild)

private:
    bool Follows() override;
};

} // namespace game
