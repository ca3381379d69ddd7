#pragma once

#include "locations/doors/door_object.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
}

namespace game {

// What both generators share: smoke and shaking once they run.
class PowerSource : public DoorObject {
public:
    std::vector<rt::Ref<rt::Particles>> Smoke;
    rt::Ref<rt::Animator> GeneratorAnimator; // gets "Start"

    virtual void PowerUP();

    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:wrench"}; }
    void ApplyIteraction() override { AskForRepair(); }
    void OnCreate() override;
    DESCRIBE(PowerSource, (DoorObject), Smoke, GeneratorAnimator, PowerUP)
};

// Its doors stay shut until it is repaired; then they open by themselves.
class DoorPowerGenerator : public PowerSource {
public:
    static constexpr const char* kNoPower = "EventShowMessage/Message_door_powered_down";

    std::vector<rt::Ref<rt::Object>> BlockedDoor;
    std::vector<rt::Ref<rt::Object>> BoxTriggers; // switched off when it runs: they say that it does not
    rt::Asset<rt::Sprite> AdditionalSprite;       // in place of the usual icon

    rt::Asset<rt::Sprite> GetInteractionIcon() const override;
    void Repaired() override;
    void OpenDoorNoSound() override { Repaired(); }
    void OnCreate() override;
    DESCRIBE(DoorPowerGenerator, (PowerSource), BlockedDoor, BoxTriggers, AdditionalSprite)
};

// Brings light, and whatever comes out of the portal that it feeds.
class GeneratorObject : public PowerSource {
public:
    std::vector<rt::Ref<rt::Light>> SpotLight; // burn as bright as the scene says, once it runs
    rt::Ref<rt::Object> PortalTrap;

    void PowerUP() override;
    void Repaired() override;
    void OpenDoorNoSound() override;
    void OnCreate() override;
    DESCRIBE(GeneratorObject, (PowerSource), SpotLight, PortalTrap)
};

} // namespace game
