#pragma once

#include "locations/traps/damage_zone.hpp"

namespace game {

class ElectricDamage : public DamageZone {
public:
    float hitDamageFrequency = 1;    // seconds between two hits
    std::string source = "Electric"; // what the hero dies of

    DESCRIBE(ElectricDamage, (DamageZone), hitDamageFrequency, source)

protected:
    Kind Hurts() const override { return {DamageType::Hit, source}; }
    float Period() const override { return hitDamageFrequency; }
};

} // namespace game
