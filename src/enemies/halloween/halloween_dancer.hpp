#pragma once

#include "characters/damage_info.hpp"
#include "enemies/enemy_character_controller.hpp"

namespace game {

// The host of the ball at the end of October. Only the two-handed sword harms him: any other blow takes a
// single point. He dies once in a game, and leaves gifts in the mail instead of a body to search.
class HalloweenDancerCharacterController : public EnemyCharacterController {
public:
    static inline rt::Signal<const std::string&> Beaten; // by his LocalizationNameKey

    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    void OnStart() override;
    DESCRIBE(HalloweenDancerCharacterController, (EnemyCharacterController))
};

} // namespace game
