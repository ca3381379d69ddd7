#pragma once

#include "core/manager_base.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
struct Sound;
} // namespace rt

namespace game {

struct AudioClipInfo {
    rt::Asset<rt::Sound> audioClip;
    float volume = 1, pitch = 1;
    bool loop = false;
    DESCRIBE(AudioClipInfo, (), audioClip, volume, pitch, loop)
};

// Plays the short sounds of windows and items, each once however often it is asked for in a frame.
class AudioManager : public ManagerBase<AudioManager> {
public:
    static void AudioPlayOneShot(AudioClipInfo clip);
    void OnUpdate() override;
    DESCRIBE(AudioManager, (rt::Component))

private:
    rt::AudioSource& FreeSource();
    std::vector<AudioClipInfo> queue;
};

} // namespace game
