/*
 * Moves panels in and out, and remembers the last one that opened and the last one that closed by
 * itself, so that input meant for the screen before can be recognised. Show and Hide switch
 * `shown` and signal at once; OnUpdate then moves part_ after it, and Now turns part_ into alpha,
 * scale and offset.
 */
#include "runtime/interface/panel.hpp"

#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <utility>

namespace rt {

REGISTER_COMPONENT(Panel)

namespace {

struct Change {
    Ref<Panel> panel;
    double at = 0;        // real time
    Area closingButton{}; // where it stood, in pixels
    // Since he could see it: it was drawn at the end of a frame.
    bool Within(double seconds) const {
        return panel && Time().unscaledNow - at < seconds + Time().unscaledDelta;
    }
};
Change opened, closed; // by themselves, the last ones

// Takes the first button whose click calls Hide on this very panel. Such a button needs a UiRect;
// without such a button the area stays at its default.
Area ClosingButton(const Panel& panel) {
    for (const Button* button : panel.object->GetAllInChildren<Button>())
        for (const Binding& call : button->onClick.calls)
            if (call.target == &panel && call.method == "Hide")
                return button->object->Get<UiRect>()->OnScreen();
    return {};
}

} // namespace

void Panel::OnCreate() {
    // Starts at the end of the movement, so a panel shown from the beginning doesn't slide in.
    part_ = shown ? 1.f : 0.f;
}

void Panel::Show() {
    if (!std::exchange(shown, true))
        shownEvent();
}

void Panel::Hide() {
    if (!std::exchange(shown, false))
        return;
    hiddenAt_ = Time().unscaledNow;
    hiddenEvent();
}

void OpenByItself(Panel& panel) {
    if (!panel.shown)
        opened = {panel, Time().unscaledNow};
    panel.Show();
}

void CloseByItself(Panel& panel) {
    // Noted before Hide, while `shown` still tells whether anything changes; a panel already
    // hidden must not renew the time.
    if (panel.shown)
        closed = {panel, Time().unscaledNow, ClosingButton(panel)};
    panel.Hide();
}

bool JustOpened(const Object& widget) {
    if (!opened.Within(kMoment) || !opened.panel->shown)
        return false;
    const Object* above = &widget;
    while (above && above != opened.panel->object)
        above = above->Parent();
    return above;
}

static bool WasAboutToClose() {
    constexpr double onItsWay = 2; // seconds: he does it without looking
    return closed.Within(onItsWay) && !closed.panel->shown;
}

bool WasAboutToClose(Vec2 pixel) {
    return WasAboutToClose() && closed.closingButton.Contains(pixel);
}

bool BackKeyCameLate() {
    const bool late = WasAboutToClose();
    // The note is used up by asking, so the same closing can't excuse a second press.
    closed = {};
    return late;
}

void Panel::Flip() {
    shown ? Hide() : Show();
}

bool Panel::JustHidden() const {
    return !shown && hiddenAt_ > 0 && Time().unscaledNow - hiddenAt_ < kMoment;
}

void Panel::OnUpdate() {
    float step = seconds > 0 ? Time().unscaledDelta / seconds : 1;
    // With 0.2 seconds and frames of 0.02 the step is 0.1, ten frames for the whole way. Turning
    // round midway goes on from the present part_ without a jump.
    part_ += std::clamp((shown ? 1.f : 0.f) - part_, -step, step);
}

Panel::Look Panel::Now() const {
    // Halfway, `left` is already down to 0.125, so Pop stands at alpha 0.875 and scale 0.985.
    float left = (1 - part_) * (1 - part_) * (1 - part_); // quick at first, soft at its place
    switch (appear) {
    case Appear::Fade:
        return {1 - left, 1, {0, 0}};
    case Appear::Pop:
        return {1 - left, 1 - 0.12f * left, {0, 0}};
    case Appear::FromLeft:
        return {1, 1, {-left, 0}};
    case Appear::FromRight:
        return {1, 1, {left, 0}};
    case Appear::FromTop:
        return {1, 1, {0, left}};
    case Appear::FromBottom:
        return {1, 1, {0, -left}};
    }
    return {};
}

} // namespace rt
