#pragma once

#include "locations/doors/door_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Worked by a terminal. Its repair only brings the terminal back to life.
class DoorPCLock : public DoorObject {
public:
    rt::Ref<rt::Object> PCLockWindow; // the terminal's screen

    void ApplyIteraction() override;
    void Repaired() override { isBroken = false; }
    void OnCreate() override;
    DESCRIBE(DoorPCLock, (DoorObject), PCLockWindow)
};

} // namespace game
