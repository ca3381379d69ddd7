/*
 * Makes a slider work as an on/off switch for sound or music. OnCreate places it by the current
 * volume, and each later change runs through Check, which redraws the handle and label and calls
 * Turn. The subclasses tie Current and Turn to their own half of AudioSettings.
 */
#include "hud/volume_settings.hpp"

#include "hud/settings_popup.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SoundVolumeSettings)
REGISTER_COMPONENT(MusicVolumeSettings)

void VolumeSettings::OnCreate() {
    if (!slider)
        return;
    slider->changed.Add(*this, [this](float) { Check(); });
    slider->Set(Current());
    // Draws the handle and label for the starting place without relying on Set to report a change.
    Check();
}

void VolumeSettings::Check() {
    // Only the two ends switch anything: at 0.5, in the middle of a drag, picture, label and sound
    // stay as they were.
    if (slider->value == 0 || slider->value == 1) {
        const bool on = slider->value == 1;
        if (handle)
            handle->sprite = on ? onImage : offImage;
        if (LocalizeOnOFFText)
            LocalizeOnOFFText->SetTerm(on ? "Settings_Popup/On_Label" : "Settings_Popup/Off_Label");
        Turn(on);
    }
    if (SettingsPopup::Instance)
        SettingsPopup::Instance->settingsChanging = true;
}

float SoundVolumeSettings::Current() const {
    return AudioSettings::GetCurrentSoundVolume();
}
void SoundVolumeSettings::Turn(bool on) {
    AudioSettings& settings = AudioSettings::Instance();
    on ? settings.SoundTurnOn() : settings.SoundTurnOff();
}

float MusicVolumeSettings::Current() const {
    return AudioSettings::GetCurrentMusicVolume();
}
void MusicVolumeSettings::Turn(bool on) {
    AudioSettings& settings = AudioSettings::Instance();
    on ? settings.MusicTurnOn() : settings.MusicTurnOff();
}

} // namespace game
