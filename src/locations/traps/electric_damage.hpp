#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Hurts the hero as long as he stands in its volume, from the moment that he enters.
class ElectricDamage : public rt::Component {
public:
    int Damage = 6;
    float hitDamageFrequency = 1;    // seconds between two hits
    std::string source = "Electric"; // what the hero dies of

    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    void OnDisable() override;
    DESCRIBE(ElectricDamage, (rt::Component), Damage, hitDamageFrequency, source)

private:
    rt::Routine Hurt();
    rt::RoutineHandle electricDamage;
};

} // namespace game
