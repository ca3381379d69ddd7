#include "hero/player_audio_controller.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerAudioController)

const SoundsStepOnSurface& PlayerAudioController::GetSoundStep() const {
    const auto found = std::ranges::find_if(soundsStepOnScenes, [](auto& set) {
        return std::ranges::find(set.playOnScenes, ActiveSceneName()) != set.playOnScenes.end();
    });
    return found == soundsStepOnScenes.end() ? gravelStep : *found;
}

void PlayerAudioController::OnStart() {
    StartRoutine(PreloadAudioClips());
}

// One after another, so that no frame waits for them.
Routine PlayerAudioController::PreloadAudioClips() {
    std::vector<SoundsStepOnSurface*> sets;
    for (auto& set : soundsStepOnScenes)
        sets.push_back(&set);
    sets.push_back(&gravelStep);
    for (SoundsStepOnSurface* set : sets) {
        for (const std::string& name : set->ResourcesStepFoot) {
            if (!name.empty())
                LoadAsset(static_cast<Sound*>(nullptr), name);
            co_await NextFrame{};
        }
        set->loaded = true;
    }
}

void PlayerAudioController::OnStepFoot(float loudness) {
    constexpr double gap = 0.2; // two clips that blend step together
    const double now = Time().unscaledNow;
    if (lastStep_ >= 0 && now - lastStep_ < gap)
        return;
    lastStep_ = now;
    const SoundsStepOnSurface& set = GetSoundStep();
    auto* source = object->Get<AudioSource>();
    if (!set.loaded || set.ResourcesStepFoot.empty() || !source)
        return;
    indexSound_ = (indexSound_ + 1) % set.ResourcesStepFoot.size();
    if (const std::string& name = set.ResourcesStepFoot[indexSound_]; !name.empty())
        source->PlayOnce(name, set.volume * loudness);
}

} // namespace game
