#pragma once

#include "characters/base_character_controller.hpp"
#include "locations/i_mechanism.hpp"
#include "runtime/audio/audio.hpp"

namespace game {

// An automatic turret that shoots the hero while he is near and nothing stands between them. Its bullets find
// him. It is whole again at the next visit.
class TurretController : public BaseCharacterController, public IMechanism {
public:
    static inline rt::Signal<const std::string&> Destroyed; // its LocalizationNameKey

    rt::Ref<rt::Object> TurretHead, ShootEffectPosition; // the second is the muzzle
    rt::Ref<rt::Object> TurretBullet, TurretShootEffect; // templates
    rt::Ref<rt::AudioSource> TurretAudioSource;
    rt::Asset<rt::Sound> TurretShootSound, TurretDeadSound;
    rt::Ref<rt::Object> TurretDeadParticles;
    int TurretDamage = 6;
    float BulletSpeed = 10;       // flights a second
    float TargetingDistance = 10; // metres
    std::string LocalizationNameKey = "Turret";

    std::string Name() const override;
    bool IsDead() const override { return isDestroed; }
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }

    std::string UniqueName() const override { return ""; }
    void Restore(bool, bool) override {}

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TurretController, (BaseCharacterController), TurretHead, ShootEffectPosition, TurretBullet,
             TurretShootEffect, TurretAudioSource, TurretShootSound, TurretDeadSound, TurretDeadParticles,
             TurretDamage, BulletSpeed, TargetingDistance, LocalizationNameKey)

private:
    rt::Routine Fire();
    bool isDestroed = false, isShooting = false;
};

} // namespace game
