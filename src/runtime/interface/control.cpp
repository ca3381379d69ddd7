/*
 * A press counts only if the control is usable at the moment it lands; lifting the finger or
 * disabling the control ends it. Button builds its click on the same test, so code that calls
 * Click directly is held to it as well.
 */
#include "runtime/audio/audio.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/assets.hpp"

#include <algorithm>

namespace rt {

REGISTER_COMPONENT(Button)

bool Control::Usable() const {
    if (!interactable || !ActiveAndEnabled())
        return false;
    // One enabled CanvasGroup that is not interactable, on this object or anywhere above it,
    // blocks the control; a group further in cannot lift that.
    for (const Object* o = object; o; o = o->Parent())
        if (auto* group = o->Get<CanvasGroup>(); group && group->Enabled() && !group->interactable)
            return false;
    return true;
}

void Control::MoveLook(float dt) {
    float goal = pressed_ && Yields() ? 1.f : 0.f;
    // The look takes 0.05 seconds to sink in and 0.12 to fade: at dt 0.01 a press adds 0.2 per
    // call, and the clamp stops it exactly at the goal.
    float step = dt / (goal > pressLook_ ? 0.05f : 0.12f);
    pressLook_ += std::clamp(goal - pressLook_, -step, step);
}

void Control::OnPointerDown(const PointerEvent&) {
    pressed_ = Usable();
}

void Control::OnPointerUp(const PointerEvent&) {
    pressed_ = false;
}

void Control::OnDisable() {
    pressed_ = false;
    pressLook_ = 0;
}

void Button::Click() {
    if (!Usable())
        return;
    if (!sound.empty() && AssetExists(static_cast<Sound*>(nullptr), sound))
        PlaySoundAt(sound, Audio::Ears());
    onClick.Invoke();
}

void Button::OnClick(const PointerEvent&) {
    Click();
}

} // namespace rt
