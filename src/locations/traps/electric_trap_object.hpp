#pragma once

#include "locations/interaction_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// A broken wire that sparks until it is repaired, and then never again: not even when the place is new.
class ElectricTrapObject : public InteractionObject {
public:
    rt::Ref<rt::Object> ElectricEffect, ElectricDamageObject; // what is seen, what hurts
    std::string _uniqueName; // under which its repair is stored: unique in the whole game

    void EnableTrap() { Switch(true); }
    void DisableTrap();

    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:wrench"}; }
    void ApplyIteraction() override;
    void Repaired() override { DisableTrap(); }
    void OnCreate() override;
    DESCRIBE(ElectricTrapObject, (InteractionObject), ElectricEffect, ElectricDamageObject, _uniqueName)

private:
    void Switch(bool armed);
};

} // namespace game
