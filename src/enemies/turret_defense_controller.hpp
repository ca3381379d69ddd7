#pragma once

#include "characters/damage_info.hpp"
#include "enemies/turret.hpp"

namespace game {

// Stands still and shoots the first character of the place that comes near and before its muzzle. One that is
// tagged "Turret" counts as hostile itself.
class TurretDefenseController : public Turret {
public:
    static constexpr float shootSpeed = 0.3f; // seconds a shot
    static constexpr float halfAngle = 22;    // degrees that it turns to either side

    int TargetingDistance = 5; // metres from its head

    bool Covers(rt::Vec3 there) const; // who stands there is shot at
    BaseCharacterController* FindCurrentTarget() const;
    bool IsDead() const override { return isDestroyed; }
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TurretDefenseController, (Turret), TargetingDistance)

private:
    void ShootAt(BaseCharacterController& target);
    float TurnTo(rt::Vec3 point) const; // degrees from straight ahead, to the right

    rt::Ref<BaseCharacterController> currentTarget;
    bool isDestroyed = false;
    float untilShot_ = 0; // seconds
    float aim_ = 0;       // degrees
};

} // namespace game
