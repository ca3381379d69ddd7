/*
 * Marks a spot, waits, then swaps the mark for sound and explosion. AttackPointSettings keeps its
 * areas off until one is chosen by number. The damage runs apart from this: AttackDamage counts
 * its own delay from being switched on and hits only if the hero is in its volume at the end.
 */
#include "locations/traps/shoot_area.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ShootAreaSettings)
REGISTER_COMPONENT(AttackPointSettings)
REGISTER_COMPONENT(AttackDamage)

void ShootAreaSettings::OnStart() {
    AudioSettings::Instance().SetMixerSound(sound.Get());
}

void ShootAreaSettings::ShowEffects() {
    StartRoutine(Explode());
}

Routine ShootAreaSettings::Explode() {
    if (Area)
        Area->SetActive(true);
    co_await Seconds{ExplosiveDelay};
    if (Area)
        Area->SetActive(false);
    if (sound)
        sound->Play();
    if (Effect)
        Effect->SetActive(true);
}

void AttackPointSettings::OnCreate() {
    for (const auto& area : {OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea})
        if (area)
            area->object->SetActive(false);
}

void AttackPointSettings::ShowAttackArea(int type) {
    const Ref<ShootAreaSettings> areas[] = {OneShootArea, TwoShootsArea, FourShootsArea, LineShootArea};
    if (type < 0 || type >= 4 || !areas[type])
        return;
    // OnCreate switched this object off, so it has to be on before its routine starts.
    areas[type]->object->SetActive(true);
    areas[type]->ShowEffects();
}

void AttackDamage::OnEnable() {
    StartRoutine(Strike());
}

Routine AttackDamage::Strike() {
    co_await Seconds{ExplosiveDelay};
    // Being switched off during the wait calls off the hit.
    if (BaseCharacterController* hero = Enabled() ? Hero() : nullptr; hero && !hero->IsDead())
        hero->TakeDamage({Damage, DamageType::Hit, "Explosive"});
}

} // namespace game
