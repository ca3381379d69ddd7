/*
 * Turns presses and drags into a value between `min` and `max`, shown by a bar and a handle.
 * Follow maps a pixel to a value, a switch flips between its ends, and both go through Set, which
 * shows and reports changes.
 */
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/place.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

REGISTER_COMPONENT(Slider)

// With two places only: a tap anywhere on it turns it over, and a double tap doesn't turn it back.
static bool IsSwitch(const Slider& slider) {
    return slider.whole && slider.max - slider.min == 1;
}

void Slider::OnStart() {
    // Clamping needs an upper bound that isn't below the lower one, hence the inner max.
    value = std::clamp(value, min, std::max(min, max));
    Show();
}

void Slider::Set(float to) {
    if (std::isnan(to))
        return;
    to = std::clamp(whole ? std::round(to) : to, min, std::max(min, max));
    // An unchanged value isn't reported, so a listener may set it again without a loop.
    if (to == value)
        return;
    value = to;
    Show();
    changed(value);
}

void Slider::Show() {
    float part = max > min ? (value - min) / (max - min) : 0;
    if (bar)
        bar->filled = part;
    if (handle) {
        handle->anchorMin.x = handle->anchorMax.x = part;
        handle->position.x = 0;
    }
}

void Slider::Follow(Vec2 pixel) {
    const auto* rect = object->Get<UiRect>();
    auto local = rect ? rect->ScreenToLocal(pixel) : std::nullopt;
    if (!local || !Usable())
        return;
    Vec2 size = LaidSize(*rect);
    // `local` counts from the pivot: 50 on a width of 200 with pivot 0.5 gives 0.75.
    Set(min + (max - min) * std::clamp(local->x / std::max(1.f, size.x) + rect->pivot.x, 0.f, 1.f));
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!IsSwitch(*this))
        Follow(event.position);
    else if (Usable() && !TappedAgain())
        Set(value == min ? max : min);
}

void Slider::OnDrag(const PointerEvent& event) {
    constexpr float steady = 10; // pixels that a tapping finger may move
    // Without this, a slight move would undo the tap's turn.
    if (!IsSwitch(*this) || std::abs(event.position.x - event.pressed.x) > steady)
        Follow(event.position);
}

} // namespace rt
