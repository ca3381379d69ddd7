#pragma once

#include "characters/base_character_controller.hpp"
#include "runtime/audio/audio.hpp"

namespace game {

// Stands still and shoots the first character of the place that comes near and before its muzzle. One that is
// tagged "Turret" counts as hostile itself.
class TurretDefenseController : public BaseCharacterController {
public:
    static constexpr float shootSpeed = 0.3f; // seconds a shot
    static constexpr float halfAngle = 22;    // degrees that it turns to either side

    rt::Ref<rt::Object> TurretHead, ShootEffectPosition; // the second is the muzzle
    rt::Ref<rt::Object> TurretShootEffect;               // template of the flash
    rt::Ref<rt::AudioSource> TurretAudioSource;
    rt::Asset<rt::Sound> TurretShootSound, TurretDeadSound;
    rt::Ref<rt::Object> TurretDeadParticles;
    int TurretDamage = 6;
    int TargetingDistance = 5; // metres from its head

    BaseCharacterController* FindCurrentTarget() const;
    bool IsDead() const override { return isDestroyed; }
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TurretDefenseController, (BaseCharacterController), TurretHead, ShootEffectPosition,
             TurretShootEffect, TurretAudioSource, TurretShootSound, TurretDeadSound, TurretDeadParticles,
             TurretDamage, TargetingDistance)

private:
    rt::Routine SearchTarget();
    void ShootAt(BaseCharacterController& target);
    float TurnTo(rt::Vec3 point) const; // degrees from straight ahead, to the right

    rt::Ref<BaseCharacterController> currentTarget;
    rt::RoutineHandle search_;
    bool isDestroyed = false;
    float aim_ = 0; // degrees
};

// Every character has one.
class TurretMovementController : public BaseMovementController {
public:
    void OnUpdate() override {}
    DESCRIBE(TurretMovementController, (BaseMovementController))
};

} // namespace game
