#include "quests/tutorial/tutorial_pointer.hpp"

#include "runtime/interface/rect.hpp"
#include "runtime/render/screen.hpp"

#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TutorialPointer)

void TutorialPointer::PointAt(const UiRect* widget) {
    widget_ = widget;
    if (auto* group = object->Get<CanvasGroup>())
        group->alpha = widget ? 1 : 0;
}

void TutorialPointer::OnLateUpdate() {
    if (!widget_)
        return PointAt(nullptr);
    const auto* canvas = object->GetInParents<Canvas>();
    auto* own = object->Get<UiRect>();
    if (!canvas || !own)
        return;
    const Area over = widget_->OnScreen();
    const bool fromBelow = over.max.y > 0.9f * static_cast<float>(Screen::Height());
    const float sway = 5 * static_cast<float>(std::sin(Time().now * 6)), beside = own->size.y / 2 + 4;
    // On the rim of a slot or a round button: above it he would seem to point at its neighbour. Of a very
    // wide one on the right end: above its middle there may be something to read.
    const float wide = over.Size().x / over.Size().y;
    const bool onRim = wide < 1.5f || wide > 5;
    const float apart = (onRim ? -3 : beside) + sway; // reference units
    const float x = wide > 5 ? over.max.x - own->size.x / 2 * canvas->Scale() : over.Centre().x;
    own->position =
        Vec2(x, fromBelow ? over.min.y : over.max.y) / canvas->Scale() + Vec2(0, fromBelow ? -apart : apart);
    object->transform.SetLocalRotation(FromEuler({0, 0, fromBelow ? 180.f : 0.f}));
}

} // namespace game
