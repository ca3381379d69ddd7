#pragma once

#include "enemies/special_attack_controller.hpp"
#include "runtime/render/particles.hpp"

namespace game {

// A shot at the hero, who sees it coming: it aims for a moment, and misses who is out of range or behind
// something by then.
class ShootAttack : public SpecialAttackController {
public:
    ShootAttack() { SkillCooldown = 10; }
    int ShootDamage = 10;
    float ShootRange = 5;              // metres; nearer than half of it blows do better
    float AimTime = 0.5f;              // seconds
    rt::Ref<rt::Object> AimVisualizer; // shown meanwhile
    rt::Ref<rt::Particles> ShootEffect;

    bool CanPerformAttack() override;
    void PerformAttack() override;
    void CancelAttack() override;
    DESCRIBE(ShootAttack, (SpecialAttackController), ShootDamage, ShootRange, AimTime, AimVisualizer,
             ShootEffect)

private:
    bool HeroInRange(float nearest) const;
    rt::Routine Shoot();
    rt::RoutineHandle shot_;
};

} // namespace game
