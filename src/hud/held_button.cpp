/*
 * Turns touches into strictly paired signals: held_ swallows a second press, and Release reports
 * once, whether the finger lifts or the object is disabled.
 */
#include "hud/held_button.hpp"

#include "runtime/interface/widgets.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeldButton)

void HeldButton::OnPointerDown(const PointerEvent&) {
    const auto* button = object->Get<Button>();
    if (held_ || (button && !button->Usable()))
        return;
    held_ = true;
    onDown.Invoke();
}

void HeldButton::Release() {
    if (std::exchange(held_, false))
        onUp.Invoke();
}

} // namespace game
