#pragma once

#include "locations/i_mechanism.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class NavObstacle;
}

namespace game {

// A heavy door that others open: a keypad, a control of the scene. It never closes again.
class BunkerDoor : public rt::Component, public IMechanism {
public:
    std::string _uniqueName; // by which the location keeps it
    bool isOpen = false;
    rt::Ref<rt::NavObstacle> MeshObstracle;
    std::vector<rt::Ref<rt::Object>> hiddenRoomObjects;

    void OpenDoor();

    std::string UniqueName() const override { return _uniqueName; }
    bool IsOpen() const override { return isOpen; }
    void Restore(bool open, bool broken) override;
    DESCRIBE(BunkerDoor, (rt::Component), _uniqueName, isOpen, MeshObstracle, hiddenRoomObjects, OpenDoor)
};

} // namespace game
