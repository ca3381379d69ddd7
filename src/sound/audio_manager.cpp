/*
 * Collects requests for one-off sounds and starts them together at the next update. A request
 * whose clip is already waiting is dropped, so the first one's volume, pitch and loop hold.
 * Sources on the manager's own object are used again once they are idle; another is added only
 * when none is.
 */
#include "sound/audio_manager.hpp"

#include "core/kellbrook_logger.hpp"
#include "runtime/audio/audio.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(AudioManager)

void AudioManager::AudioPlayOneShot(AudioClipInfo clip) {
    if (clip.audioClip.name.empty())
        return;
    AudioManager* manager = instance();
    if (!manager) {
        KellbrookLogger::LogWarning("AudioManager not found, yet trying to play an audio clip....");
        return;
    }
    if (std::ranges::find(manager->queue, clip.audioClip, &AudioClipInfo::audioClip) == manager->queue.end())
        manager->queue.push_back(std::move(clip));
}

void AudioManager::OnUpdate() {
    // The queue is emptied before the first sound starts, so a request made meanwhile waits for
    // the next update and does not change the list being walked.
    for (const AudioClipInfo& clip : std::exchange(queue, {})) {
        rt::AudioSource& source = FreeSource();
        source.sound = clip.audioClip;
        source.volume = clip.volume;
        source.pitch = clip.pitch;
        source.loop = clip.loop;
        source.Play();
    }
}

rt::AudioSource& AudioManager::FreeSource() {
    for (rt::AudioSource* source : object->GetAll<rt::AudioSource>())
        if (!source->Playing())
            return *source;
    auto& source = object->Add<rt::AudioSource>();
    source.spatial = 0;
    source.group = "sound";
    return source;
}

} // namespace game
