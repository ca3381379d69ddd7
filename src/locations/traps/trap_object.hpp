#pragma once

#include "locations/i_mechanism.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// A danger that is switched off by repairing it. Armed it is tagged "Trap", else "DoorOpen": only that is
// stored.
class TrapObject : public InteractionObject, public IMechanism {
public:
    std::string _uniqueName; // by which the location keeps it
    bool isBroken = false;
    bool isOpen = false; // disarmed

    virtual void EnableTrap() { object->SetTag("Trap"); }
    virtual void DisableTrap();

    std::string UniqueName() const override { return _uniqueName; }
    bool IsOpen() const override { return isOpen; }
    bool IsBroken() const override { return isBroken; }
    void Restore(bool open, bool) override { isOpen = open; } // takes effect at the start

    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:wrench"}; }
    void ApplyIteraction() override;
    void Repaired() override { DisableTrap(); }

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(TrapObject, (InteractionObject), _uniqueName, isBroken, isOpen, EnableTrap, DisableTrap)
};

} // namespace game
