#pragma once

#include "runtime/audio/audio.hpp"
#include "sound/audio_settings.hpp"

namespace game::rpg {

// Heard the same wherever it lies.
inline void PlayPickup(const rt::Asset<rt::Sound>& sound) {
    if (!sound.name.empty())
        rt::PlaySoundAt(sound.name, rt::Audio::Ears(), AudioSettings::GetCurrentSoundVolume());
}

// The volume that is touched mostly hangs below what is seen, which goes with it.
inline void TakeAway(rt::Object& pickup) {
    rt::Destroy(&pickup);
    if (pickup.Parent())
        rt::Destroy(pickup.Parent());
}

} // namespace game::rpg
