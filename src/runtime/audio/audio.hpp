// Sounds are made in code from content/sounds/NAME.json. Without a sound card sources still play and end in
// game time, since the lengths of sounds drive rules.
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

struct Sound; // samples, length
const Sound* LoadAsset(Sound*, const std::string& name);
bool AssetExists(Sound*, const std::string& name);
float SoundLength(const Sound* sound); // seconds; 0 for none

class AudioSource : public Component {
public:
    Asset<Sound> sound;
    float volume = 1, pitch = 1;
    float spatial = 1; // 0: the same everywhere
    float maxDistance = 25;
    std::vector<Vec2> rollOff; // distance as a part of maxDistance, loudness; empty: straight line
    bool loop = false, playOnStart = false;
    std::string group; // of the mixer; none: "sound"

    // Sounds with a place run in game time and stop with it; those without (spatial 0) go on while the game
    // is paused.
    void Play(); // from the beginning; nothing on an inactive source
    void PlayOnce(const std::string& sound, float volume = 1); // beside the one playing
    void Stop();
    bool Playing() const; // any sound of this source

    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    DESCRIBE(AudioSource, (Component), sound, volume, pitch, spatial, maxDistance, rollOff, loop, playOnStart,
             group, Play, Stop)

private:
    bool begun_ = false; // has started; from now on it plays at each switching on
};

// Of the group "sound".
void PlaySoundAt(const std::string& sound, Vec3 point, float volume = 1);

namespace Audio {
// Opens the sound card. False without one: the game goes on in silence.
bool Start();
// The ears stand here, turned as the main camera is; null: at the camera.
void SetListener(Object* object);
Vec3 Ears(); // where they are
} // namespace Audio

namespace Mixer {
// Groups "master", "sound", "music"; parameters "VolumeSound", "VolumeMusic", "VolumeMaster"; -80 dB is
// silence.
void SetDecibels(std::string_view parameter, float decibels);
float Decibels(std::string_view parameter);
} // namespace Mixer

} // namespace rt
