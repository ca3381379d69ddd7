/*
 * Plays a weapon's hit and sweep sounds through one audio source, starts its hit effect and moves
 * its model between poses. OnStart makes the source where none is set and asks for the sounds
 * ahead of use. The hit sound occupies the source itself, while the others go through PlayOnce.
 * Poses share one routine handle, so a new one replaces one still under way.
 */
#include "hero/weapon_controller.hpp"

#include "runtime/render/particles.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(WeaponController)

void WeaponController::OnStart() {
    if (!audioSource) {
        audioSource = object->GetOrAdd<AudioSource>();
        audioSource->volume = HitSoundVolume;
        audioSource->group = "sound";
    }
    StartRoutine(PreloadAudioClips());
}

Routine WeaponController::PreloadAudioClips() {
    // At most one sound per frame, to spread the work; one that isn't there costs no frame.
    for (const Asset<Sound>* sound :
         {&HitSoundResources, &HitSoundAtEnemyResources, &FallingSleeveResources, &SweepSoundResources}) {
        if (!sound->Get())
            continue;
        co_await NextFrame{};
    }
}

void WeaponController::PlayOnce(const Asset<Sound>& sound, float volume) {
    if (!sound.name.empty() && audioSource)
        audioSource->PlayOnce(sound.name, volume);
}

void WeaponController::OnHit(bool enemyWasAttacked) {
    if (!HitSoundResources.name.empty() && audioSource) {
        const double now = Time().unscaledNow;
        // With the default 100, a hit 60 ms after the last neither restarts the sound nor adds the
        // enemy's; after 120 ms it cuts in. Real time keeps this the same when the game is slowed.
        if (!audioSource->Playing() || (now - hitAt_) * 1000 > double(timeBeginFadeHitSound)) {
            audioSource->volume = HitSoundVolume;
            audioSource->sound = HitSoundResources;
            audioSource->Play();
            hitAt_ = now;
            if (enemyWasAttacked)
                PlayOnce(HitSoundAtEnemyResources, HitSoundVolume);
        }
        if (ActiveSceneName().find(playOnScene) != std::string::npos)
            PlayOnce(FallingSleeveResources, HitSoundVolume);
    }
    if (HitEffectGO)
        if (auto* effect = HitEffectGO->Get<Particles>())
            effect->Play();
}

void WeaponController::OnSweep() {
    PlayOnce(SweepSoundResources, SweepSoundVolume);
}

void WeaponController::ChangePose(Vec3 position, Vec3 euler) {
    if (!WeaponTransform)
        return;
    // Two routines at once would pull the model towards different poses.
    changePositionRoutine_.Stop();
    if (object->Active()) {
        changePositionRoutine_ = StartRoutine(ChangePosition(position, euler, 0.2f));
    } else {
        WeaponTransform->transform.SetLocalPosition(position);
        WeaponTransform->transform.SetLocalRotation(FromEuler(euler));
    }
}

// From where it is now, a larger part each frame, so that the last step lands exactly.
Routine WeaponController::ChangePosition(Vec3 position, Vec3 euler, float seconds) {
    float timer = 0;
    while (timer < seconds && WeaponTransform) {
        timer += Time().delta;
        // Frames of 0.05 s in 0.2 s give 0.25, 0.5, 0.75 and 1 of what is left; the 1 lands on the
        // pose.
        const float part = std::min(1.f, timer / seconds);
        Transform& transform = WeaponTransform->transform;
        transform.SetLocalPosition(glm::mix(transform.LocalPosition(), position, part));
        transform.SetLocalRotation(glm::slerp(transform.LocalRotation(), FromEuler(euler), part));
        co_await NextFrame{};
    }
}

} // namespace game
