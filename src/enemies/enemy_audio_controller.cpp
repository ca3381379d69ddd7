/*
 * Loads an enemy's four sounds in the background and decides which may be heard over which. The
 * clip of a slot is set as the last step of its loading, and the Play methods test it through
 * CheckDataSound, so a call that comes too early is simply silent. Death ranks highest, then the
 * blow, which cuts off the running sound; a cry of pain gives way to both.
 */
#include "enemies/enemy_audio_controller.hpp"

#include "characters/hunted.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/sound.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(EnemyAudioController)

void EnemyAudioController::OnCreate() {
    for (DataSound* sound : {&atackSound, &dieSound, &runSound, &takeDamageSound})
        sound->parent = object;
    StartRoutine(PreloadAudios());
}

Routine EnemyAudioController::PreloadAudios() {
    co_await PreloadDataSound(&runSound);
    co_await PreloadDataSound(&atackSound);
    co_await PreloadDataSound(&takeDamageSound);
    co_await PreloadDataSound(&dieSound);
}

// The slots are part of this component, and its routines end with it.
Routine EnemyAudioController::PreloadDataSound(DataSound* sound) {
    if (sound->clipResource().empty())
        co_return;
    // A frame between the slots spreads the loading out.
    co_await NextFrame{};
    const Sound* clip = LoadAsset(static_cast<Sound*>(nullptr), sound->clipResource());
    // Prepare is asked again each frame until the clip is ready. If nothing was loaded, the loop
    // is skipped and the slot stays silent.
    while (clip && !Prepare(*clip))
        co_await NextFrame{};
    sound->clip = clip;
}

void EnemyAudioController::Play(DataSound& sound) {
    sound.source().PlayOnce(sound.clipResource(), sound.volume);
}

void EnemyAudioController::DeleteSource(DataSound& sound, float afterSeconds) {
    if (!sound.WasSourceCreated())
        return;
    if (afterSeconds == 0)
        sound.source().Stop();
    Destroy(&sound.source(), afterSeconds);
}

void EnemyAudioController::PlayRun() {
    const auto* hero = Hunted::Instance.Get();
    // The mover calls this on each frame of a chase, so a running sound that still plays must not
    // be started again.
    if ((hero && hero->IsDead()) || !CheckDataSound(runSound) || runSound.isPlaying() || dieSound.isPlaying())
        return;
    Play(runSound);
}

void EnemyAudioController::PlayAtack() {
    if (!CheckDataSound(atackSound) || dieSound.isPlaying())
        return;
    if (runSound.isPlaying())
        runSound.source().Stop();
    Play(atackSound);
}

void EnemyAudioController::PlayTakeDamage() {
    if (CheckDataSound(takeDamageSound) && !takeDamageSound.isPlaying() && !atackSound.isPlaying() &&
        !dieSound.isPlaying())
        Play(takeDamageSound);
}

void EnemyAudioController::PlayDie() {
    // Without a loaded death sound the others are left alone.
    if (!CheckDataSound(dieSound))
        return;
    for (DataSound* other : {&atackSound, &runSound, &takeDamageSound})
        DeleteSource(*other);
    Play(dieSound);
    // The source outlives its clip by a second: a clip of 2 seconds is removed after 3.
    DeleteSource(dieSound, SoundLength(dieSound.clip) + 1);
}

void EnemyAudioController::OnDestroy() {
    for (DataSound* other : {&atackSound, &runSound, &takeDamageSound})
        DeleteSource(*other);
    DeleteSource(dieSound, 5); // the body may lie there and be heard to the end
}

} // namespace game
