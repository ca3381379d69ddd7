/*
 * Passes clicks on to the AudioManager, which plays a clip once even if several widgets ask for it
 * before its next update. The listeners live from OnEnable() to OnDisable(), so enabling again
 * does not double the sound.
 */
#include "sound/sound_on_click.hpp"

#include "runtime/audio/audio.hpp"
#include "runtime/interface/widgets.hpp"
#include "sound/audio_manager.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SoundOnClick)

// Sounds are made once a name and shared; made now, the first click is not late.
void SoundOnClick::OnStart() {
    pathClip.Get();
}

void SoundOnClick::OnEnable() {
    // A widget set beforehand is kept, and either may be absent: the object then answers only to
    // the other.
    if (!_button)
        _button = object->Get<Button>();
    if (!_toggle)
        _toggle = object->Get<Toggle>();
    if (_button)
        _button->onClick.listeners.Add(*this, [this] { onClickButton(); });
    if (_toggle)
        _toggle->changed.Add(*this, [this](bool value) { onClickToggle(value); });
}

void SoundOnClick::OnDisable() {
    if (_button)
        _button->onClick.listeners.RemoveAll(*this);
    if (_toggle)
        _toggle->changed.RemoveAll(*this);
}

void SoundOnClick::onClickButton() {
    if (!pathClip.name.empty())
        AudioManager::AudioPlayOneShot({.audioClip = pathClip});
}
void SoundOnClick::onClickToggle(bool value) {
    if (value)
        onClickButton();
}

} // namespace game
