#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
}

namespace game {

// The player's switches for sounds and music. Whoever owns a source hands it over once, so that it obeys
// them.
class AudioSettings : public rt::Component {
public:
    static constexpr const char* PARAM_VOLUME_SOUND = "VolumeSound"; // of the mixer
    static constexpr const char* PARAM_VOLUME_MUSIC = "VolumeMusic";
    static constexpr const char* PARAM_IS_SOUND_ON = "IsSoundON"; // stored
    static constexpr const char* PARAM_IS_MUSIC_ON = "IsMusicON";
    static constexpr float NORMAL_Db_Sound = 0, NORMAL_Db_Music = -10, MIN_Db = -80;

    rt::Ref<rt::AudioSource> sourceEnemy; // how sounds with a place are heard; others copy from it

    static AudioSettings& Instance(); // made when first asked for; lives to the end of the run

    // Answer what they were given, none too.
    rt::AudioSource* SetMixerSound(rt::AudioSource* sourceForChange) const;
    rt::AudioSource* SetMixerMusic(rt::AudioSource* sourceForChange) const;
    static float GetCurrentSoundVolume(); // 1 or 0, for sounds without a source
    static float GetCurrentMusicVolume();

    void SoundTurnOn();
    void SoundTurnOff();
    void MusicTurnOn();
    void MusicTurnOff();
    void ApplyVolumeSound(); // as it was stored
    void ApplyVolumeMusic();
    DESCRIBE(AudioSettings, (rt::Component), sourceEnemy, SoundTurnOn, SoundTurnOff, MusicTurnOn,
             MusicTurnOff)
};

} // namespace game
