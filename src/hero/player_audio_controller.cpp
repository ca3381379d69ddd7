/*
 * Plays the hero's footsteps with clips suited to the scene. The clips of each set are loaded once
 * at the start, and every step then takes the next one from the set that fits.
 */
#include "hero/player_audio_controller.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerAudioController)

const SoundsStepOnSurface& PlayerAudioController::GetSoundStep() const {
    // The first set that names the active scene wins, and gravel serves everywhere else.
    const auto found = std::ranges::find_if(soundsStepOnScenes, [](auto& set) {
        return std::ranges::find(set.playOnScenes, ActiveSceneName()) != set.playOnScenes.end();
    });
    return found == soundsStepOnScenes.end() ? gravelStep : *found;
}

void PlayerAudioController::OnStart() {
    Audio::SetListener(object);
    StartRoutine(PreloadAudioClips());
}

// One after another, so that no frame waits for them. Until then his steps are silent.
Routine PlayerAudioController::PreloadAudioClips() {
    // Pointers, so that the loaded clips end up in the members and not in copies.
    std::vector<SoundsStepOnSurface*> sets;
    for (auto& set : soundsStepOnScenes)
        sets.push_back(&set);
    sets.push_back(&gravelStep);
    for (SoundsStepOnSurface* set : sets) {
        std::vector<Asset<Sound>> clips;
        for (const Asset<Sound>& step : set->ResourcesStepFoot) {
            clips.push_back(step);
            clips.back().Get();
            co_await NextFrame{};
        }
        // A set is handed over whole, so a step never meets one half loaded.
        set->AudiosStepFoot = std::move(clips);
    }
}

void PlayerAudioController::OnStepFoot(float loudness) {
    constexpr double gap = 0.2; // two clips that blend step together
    const double now = Time().unscaledNow;
    // A negative lastStep_ means no step yet.
    if (lastStep_ >= 0 && now - lastStep_ < gap)
        return;
    lastStep_ = now;
    const SoundsStepOnSurface& set = GetSoundStep();
    auto* source = object->Get<AudioSource>();
    if (set.AudiosStepFoot.empty() || !source)
        return;
    // One index serves all sets, and the remainder keeps it in range: after 4, a set of three
    // plays number 2.
    indexSound_ = (indexSound_ + 1) % set.AudiosStepFoot.size();
    if (const std::string& name = set.AudiosStepFoot[indexSound_].name; !name.empty())
        source->PlayOnce(name, set.volume * loudness);
}

} // namespace game
