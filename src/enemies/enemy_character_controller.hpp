#pragma once

#include "characters/base_character_controller.hpp"

namespace game {

// An infected: it can be hurt and killed. It doesn't hurt anybody yet.
class EnemyCharacterController : public BaseCharacterController {
public:
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }
    void OnStart() override;
    DESCRIBE(EnemyCharacterController, (BaseCharacterController))
};

} // namespace game
