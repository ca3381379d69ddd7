// The player's switches for sounds and music.
#pragma once

namespace game::AudioSettings {

void ApplyVolumeSound();
void ApplyVolumeMusic();

} // namespace game::AudioSettings
