#pragma once

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/render/particles.hpp"

namespace game {

// Rooted. It swells when the hero comes near, then puffs spores at him: from then on they reach him wherever
// he runs.
class SporePlantController : public BaseCharacterController {
public:
    int sporePlantDamage = 6;           // of a cloud
    float TargetingDistance = 10;       // metres of way to the hero
    float minPeriod = 3, maxPeriod = 5; // seconds of rest after a cloud
    float delayTimeShoot = 1.2f;        // seconds that it swells before
    std::string LocalizationNameKey;
    bool isDead = false;
    std::vector<rt::Ref<rt::Particles>> sporaGazzEffect;
    std::vector<rt::Asset<rt::Sound>> sporaAudioClips; // cloud, death, hurt
    rt::Ref<rt::Object> bloodFX;

    std::string Name() const override;
    int TakeDamage(const DamageInfo& damageInfo) override;
    bool IsDead() const override { return isDead; }
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }
    rt::Routine SporePlantShoot();

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(SporePlantController, (BaseCharacterController), sporePlantDamage, TargetingDistance, minPeriod,
             maxPeriod, delayTimeShoot, LocalizationNameKey, sporaGazzEffect, sporaAudioClips, bloodFX)

private:
    enum Clip : std::size_t { Cloud, Death, Hurt };
    void PlayClip(Clip clip) const;
    void DeadBody(); // no longer an enemy
    bool isShooting = false;
};

// The mother of all infected, seen from afar: she heaves and rests by turns.
class QueenController : public rt::Component {
public:
    rt::Routine Heave();
    void OnStart() override { StartRoutine(Heave()); }
    DESCRIBE(QueenController, (rt::Component))
};

} // namespace game
