#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class Button;
class Toggle;
struct Sound;
} // namespace rt

namespace game {

// Gives a button, or the switching on of a toggle, a sound of its own.
class SoundOnClick : public rt::Component {
public:
    rt::Ref<rt::Button> _button; // its own object's when not set
    rt::Ref<rt::Toggle> _toggle;
    rt::Asset<rt::Sound> pathClip; // none: silent

    void onClickButton();
    void onClickToggle(bool value);

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    DESCRIBE(SoundOnClick, (rt::Component), _button, _toggle, pathClip, onClickButton, onClickToggle)
};

} // namespace game
