/*
 * Turns the calls on a source into voices of the AudioSystem, which holds all that is playing; the
 * source itself remembers only whether it has started. Until then OnEnable plays nothing and
 * leaves the first sound to OnStart. Being switched off stops everything, sounds from PlayOnce
 * too.
 */
#include "runtime/audio/audio_system.hpp"

#include "runtime/text/log.hpp"

namespace rt {

REGISTER_COMPONENT(AudioSource)

void AudioSource::Play() {
    const Sound* found = sound.Get();
    if (!ActiveAndEnabled())
        return;
    // Ends this source's own sound but not those of PlayOnce. It comes before the test, so Play
    // without a sound still stops the old one.
    AudioSystem::Get().Stop(*this, false);
    if (found)
        AudioSystem::Get().Play({.sound = found, .owner = *this});
}

void AudioSource::PlayOnce(const std::string& name, float loudness) {
    const Sound* found = Asset<Sound>(name).Get();
    if (found && ActiveAndEnabled())
        AudioSystem::Get().Play({.sound = found, .owner = *this, .once = true, .volume = loudness});
}

void AudioSource::Stop() {
    AudioSystem::Get().Stop(*this, true);
}
bool AudioSource::Playing() const {
    return AudioSystem::Get().Playing(*this);
}

void AudioSource::OnEnable() {
    if (begun_ && playOnStart)
        Play();
}
void AudioSource::OnStart() {
    begun_ = true;
    // A sound begun before the start, even by PlayOnce, keeps this one from playing.
    if (playOnStart && !Playing())
        Play();
}
void AudioSource::OnDisable() {
    Stop();
}

void PlaySoundAt(const std::string& name, Vec3 point, float volume) {
    if (const Sound* found = Asset<Sound>(name).Get())
        AudioSystem::Get().Play({.sound = found, .point = point, .volume = volume});
}

bool Audio::Start() {
    AudioSystem& system = AudioSystem::Get();
    if (!system.Device())
        system.Use(AudioDevice::Open());
    if (!system.Device())
        Log::Info("no sound card: the game plays in silence");
    return system.Device() != nullptr;
}

void Audio::SetListener(Object* object) {
    AudioSystem::Get().listener = object;
}

Vec3 Audio::Ears() {
    return AudioSystem::Get().EarsPlace();
}

} // namespace rt
