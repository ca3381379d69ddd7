/*
 * Turns two stored switches into loudness on the mixer. A source obeys them by being put in the
 * group "sound" or "music"; switching then sets that group's decibels and stores the choice in one
 * step. When the game has loaded, the stored choices are applied once, which also makes the shared
 * instance if nobody has asked for it before.
 */
#include "sound/audio_settings.hpp"

#include "core/game.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/scene/content.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(AudioSettings)

namespace {

AudioSource* Route(AudioSource* source, const char* group) {
    if (source)
        source->group = group;
    return source;
}
void Switch(const char* parameter, float decibels, const char* key, bool on) {
    Mixer::SetDecibels(parameter, decibels);
    PlayerPrefsX::SetBool(key, on);
}

// Only the initialiser matters: it hooks the callback in during static initialisation, before the
// game can load.
const int atStart = Game::Loaded.Add([] {
    AudioSettings::Instance().ApplyVolumeSound();
    AudioSettings::Instance().ApplyVolumeMusic();
});

} // namespace

// The template must carry an AudioSettings, since the reference is filled from the object made of
// it.
AudioSettings& AudioSettings::Instance() {
    static Ref<AudioSettings> instance;
    if (!instance) {
        Object& made = Instantiate(*LoadTemplate("AudioSettings"));
        made.SetName("AudioSettings");
        KeepAcrossScenes(made);
        instance = made.Get<AudioSettings>();
    }
    return *instance;
}

AudioSource* AudioSettings::SetMixerSound(AudioSource* sourceForChange) const {
    return Route(sourceForChange, "sound");
}
AudioSource* AudioSettings::SetMixerMusic(AudioSource* sourceForChange) const {
    return Route(sourceForChange, "music");
}

// With nothing stored yet the default counts as on, so a new player gets 1.
float AudioSettings::GetCurrentSoundVolume() {
    return PlayerPrefsX::GetBool(PARAM_IS_SOUND_ON, true) ? 1 : 0;
}
float AudioSettings::GetCurrentMusicVolume() {
    return PlayerPrefsX::GetBool(PARAM_IS_MUSIC_ON, true) ? 1 : 0;
}

void AudioSettings::SoundTurnOn() {
    Switch(PARAM_VOLUME_SOUND, NORMAL_Db_Sound, PARAM_IS_SOUND_ON, true);
}
void AudioSettings::SoundTurnOff() {
    Switch(PARAM_VOLUME_SOUND, MIN_Db, PARAM_IS_SOUND_ON, false);
}
void AudioSettings::MusicTurnOn() {
    Switch(PARAM_VOLUME_MUSIC, NORMAL_Db_Music, PARAM_IS_MUSIC_ON, true);
}
void AudioSettings::MusicTurnOff() {
    Switch(PARAM_VOLUME_MUSIC, MIN_Db, PARAM_IS_MUSIC_ON, false);
}
// Uses the ordinary switch, so the choice is also written back: a stored false gives 0, then
// MIN_Db and false again. On a first run this stores true.
void AudioSettings::ApplyVolumeSound() {
    GetCurrentSoundVolume() > 0 ? SoundTurnOn() : SoundTurnOff();
}
void AudioSettings::ApplyVolumeMusic() {
    GetCurrentMusicVolume() > 0 ? MusicTurnOn() : MusicTurnOff();
}

} // namespace game
