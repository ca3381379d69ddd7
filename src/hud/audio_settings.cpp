/*
 * Sets the mixer's sound and music volumes from the player's stored switches, which count as on
 * until stored.
 */
#include "hud/audio_settings.hpp"

#include "core/player_prefs_x.hpp"
#include "runtime/audio/audio.hpp"

namespace game::AudioSettings {

void ApplyVolumeSound() {
    const bool on = PlayerPrefsX::GetBool("IsSoundON", true);
    rt::Mixer::SetDecibels("VolumeSound", on ? 0.f : -80.f);
    PlayerPrefsX::SetBool("IsSoundON", on);
}
void ApplyVolumeMusic() {
    // -10 dB is about a third of full amplitude.
    rt::Mixer::SetDecibels("VolumeMusic", PlayerPrefsX::GetBool("IsMusicON", true) ? -10.f : -80.f);
}

} // namespace game::AudioSettings
