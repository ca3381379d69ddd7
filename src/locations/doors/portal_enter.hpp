#pragma once

#include "locations/doors/door_object.hpp"

namespace game {

class ElectricTrap;

// A way out of the location, by the exit on its object, once its trap is disarmed.
class PortalEnter : public BunkerDoorObject {
public:
    rt::Ref<ElectricTrap> electricTrap;

    void OpenDoor() override;
    void OnStart() override;
    DESCRIBE(PortalEnter, (BunkerDoorObject), electricTrap)
};

} // namespace game
