#pragma once

#include "locations/traps/hero_zone.hpp"
#include "runtime/audio/audio.hpp"

namespace game {

// A place where shots will land: marked at first, then they do.
class ShootAreaSettings : public rt::Component {
public:
    rt::Ref<rt::Object> Area, Effect; // the mark, the explosion
    rt::Ref<rt::AudioSource> sound;
    float ExplosiveDelay = 1; // seconds of warning

    void ShowEffects();
    void OnStart() override;
    DESCRIBE(ShootAreaSettings, (rt::Component), Area, Effect, sound, ExplosiveDelay, ShowEffects)

private:
    rt::Routine Explode();
};

// The marks that one who shoots from afar can choose between.
class AttackPointSettings : public rt::Component {
public:
    rt::Ref<ShootAreaSettings> OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea;

    void ShowAttackArea(int type); // 0 to 3 in that order
    void OnCreate() override;
    DESCRIBE(AttackPointSettings, (rt::Component), OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea)
};

// Hurts the hero once, a moment after it has been switched on, if he is in its volume then.
class AttackDamage : public HeroZone {
public:
    int Damage = 30;
    float ExplosiveDelay = 0.75f; // seconds

    void OnEnable() override;
    DESCRIBE(AttackDamage, (HeroZone), Damage, ExplosiveDelay)

private:
    rt::Routine Strike();
};

} // namespace game
