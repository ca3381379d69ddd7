#pragma once

#include "characters/base_character_controller.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

// What all automatic turrets have, and how they break.
class Turret : public BaseCharacterController {
public:
    rt::Ref<rt::Object> TurretHead, ShootEffectPosition; // the second is the muzzle
    rt::Ref<rt::Object> TurretShootEffect;               // template of the flash
    rt::Ref<rt::AudioSource> TurretAudioSource;
    rt::Asset<rt::Sound> TurretShootSound, TurretDeadSound;
    rt::Ref<rt::Object> TurretDeadParticles;
    int TurretDamage = 6;

    void SetStartHealth() override { Health = StartHealth; }
    DESCRIBE(Turret, (BaseCharacterController), TurretHead, ShootEffectPosition, TurretShootEffect,
             TurretAudioSource, TurretShootSound, TurretDeadSound, TurretDeadParticles, TurretDamage)

protected:
    rt::Object* ShowShot(); // flash, sound and recoil; returns the flash
    void Break();           // no target any more; its gun droops and it smokes
};

} // namespace game
