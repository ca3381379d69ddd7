#pragma once

#include "locations/traps/trap_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Current on the floor: guards a door or a portal until it is repaired.
class ElectricTrap : public TrapObject {
public:
    rt::Ref<rt::Object> ElectricEffect, ElectricDamageObject; // what is seen, what hurts
    bool isOneHit = false;                                    // strikes only when told to: begins with isOpen
    float hitDuration = 2;                                    // seconds
    rt::Ref<rt::Object> smoke;
    rt::Ref<rt::Object> portal; // off while this is armed

    void EnableTrap() override;
    void DisableTrap() override;
    void PortalSwtcher(bool state);
    void OneHit();

    DESCRIBE(ElectricTrap, (TrapObject), ElectricEffect, ElectricDamageObject, isOneHit, hitDuration, smoke,
             portal, OneHit)

private:
    void Switch(bool armed);
};

} // namespace game
