#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Sharpened stakes: whoever runs into them is hurt, the infected twice as much.
class StakesDamage : public rt::Component {
public:
    int Damage = 10;
    bool sparesHero = false; // he built them

    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(StakesDamage, (rt::Component), Damage, sparesHero)
};

} // namespace game
