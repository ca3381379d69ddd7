#include "runtime/interface/panel.hpp"

#include "runtime/interface/view.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <utility>

namespace rt {

REGISTER_COMPONENT(Panel)

static Ref<Panel> closedByItself; // the last one

void Panel::OnCreate() {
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
    if (closedByItself == this)
        closedByItself = nullptr;
    hiddenEvent();
}

void CloseByItself(Panel& panel) {
    if (!panel.shown)
        return;
    const Ref<Panel> closed(&panel);
    panel.Hide();
    closedByItself = closed;
}

void Panel::Flip() {
    shown ? Hide() : Show();
}

bool Panel::JustHidden() const {
    const double aMoment = closedByItself == this ? 1 : 0.4; // seconds
    return !shown && hiddenAt_ > 0 && Time().unscaledNow - hiddenAt_ < aMoment;
}

void Panel::OnUpdate() {
    float step = seconds > 0 ? Time().unscaledDelta / seconds : 1;
    part_ += std::clamp((shown ? 1.f : 0.f) - part_, -step, step);
}

Panel::Look Panel::Now() const {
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
