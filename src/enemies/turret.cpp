/*
 * Plays the shot and the breakdown of an automatic turret; neither deals damage or touches Health.
 * Animator, sounds and effects are each optional, and one that is missing doesn't hold up the
 * others.
 */
#include "enemies/turret.hpp"

#include "characters/resource_controller.hpp"
#include "effects/map_marker.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {
using namespace rt;

Object* Turret::ShowShot() {
    if (animator)
        animator->SetTrigger("Attack");
    if (TurretAudioSource && !TurretShootSound.name.empty())
        TurretAudioSource->PlayOnce(TurretShootSound.name);
    // Null if the template or the muzzle isn't set, though recoil and sound have been played, so
    // callers must check it.
    return TurretShootEffect && ShootEffectPosition
               ? &Instantiate(*TurretShootEffect, ShootEffectPosition.Get())
               : nullptr;
}

void Turret::Break() {
    object->SetTag("Untagged");
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    if (auto* mark = object->Get<MapMarker>())
        mark->hide();
    if (animator)
        animator->SetTrigger("Dead");
    if (TurretAudioSource && !TurretDeadSound.name.empty())
        TurretAudioSource->PlayOnce(TurretDeadSound.name);
    if (TurretDeadParticles)
        TurretDeadParticles->SetActive(true);
}

} // namespace game
