/*
 * Keeps a finger beside one widget, swaying and turned towards it, on the side where it hides the
 * least. PointAt sets the widget; OnLateUpdate measures the finger, lets ChooseSide rate eight
 * sides by what Beside finds, and places it. The chosen side is kept for a while, so the search
 * doesn't run every frame.
 */
#include "quests/tutorial/tutorial_pointer.hpp"

#include "hero/mark_over.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/screen.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TutorialPointer)

namespace {

bool IsRound(const UiRect& widget) {
    const auto* image = widget.object->Get<Image>();
    // Corners of half the height make it round: at height 80 a corner of 40 does, one of 30
    // doesn't.
    return image && image->corner * 2 >= widget.Size().y;
}

Area SquareLike(Vec2 middle, float radius) { // a disc of that size
    // Half the root of pi: radius 50 gives a square of side 88.6 and area 7850, as large as the
    // disc.
    radius *= 0.886f;
    return {middle - radius, middle + radius};
}

// What is to be read or pressed beside the widget, on the same background.
std::vector<Area> Beside(const UiRect& widget) {
    const Area own = widget.OnScreen();
    const auto* canvas = widget.object->GetInParents<Canvas>();
    std::vector<Area> found;
    // True until the walk reaches the widget itself; only what is drawn before it can be its
    // background.
    bool behind = true;
    for (const ViewItem& item : ViewOfInterface()) { // from back to front
        behind &= item.object != widget.object;
        if (!item.graphic || item.alpha <= 0 || item.object->GetInParents<Canvas>() != canvas)
            continue;
        const auto* text = dynamic_cast<const Text*>(item.graphic);
        const auto& rect = *item.object->Get<UiRect>();
        // The letters are measured, as a text's rectangle may be far larger than what is written
        // in it.
        const Area area = text ? LettersOnScreen(*text) : rect.OnScreen();
        if (behind && area.Contains(own))
            found.clear(); // it hides them
        else if (!own.Contains(area) && (text ? !text->text.empty() : item.object->Get<Control>() != nullptr))
            found.push_back(IsRound(rect) ? SquareLike(area.Centre(), area.Size().y / 2) : area);
    }
    return found;
}

float Common(const Area& a, const Area& b) {
    const Vec2 size = glm::min(a.max, b.max) - glm::max(a.min, b.min);
    // Without the zeros, areas apart on both axes would seem to overlap: -10 times -10 gives 100.
    return std::max(size.x, 0.f) * std::max(size.y, 0.f);
}

} // namespace

void TutorialPointer::PointAt(const UiRect* widget) {
    // A new widget gets its side chosen at the next update; naming the same one again changes
    // nothing.
    if (widget != widget_.Get())
        looked_ = -1;
    widget_ = widget;
    if (auto* group = object->Get<CanvasGroup>())
        group->alpha = widget ? 1 : 0;
}

Vec2 TutorialPointer::Spot(Vec2 side, float apart) const {
    const Area over = widget_->OnScreen();
    const Vec2 half = over.Size() * 0.5f;
    // On a round widget the spot follows the curve, on others a slanting side starts at the
    // corner. With half size (100, 50), side (-0.7071, 0.7071) and 30 apart it is about (-121,
    // 71).
    return over.Centre() + half * (IsRound(*widget_) ? side : glm::sign(side)) + side * apart;
}

// Where it covers the least.
void TutorialPointer::ChooseSide() {
    constexpr float slant = 0.7071f;
    // All have length 1. The order matters: of equally good sides the first wins, so above is
    // preferred and the slanting ones come last.
    static constexpr std::array<Vec2, 8> sides{{{0, 1},
                                                {-1, 0},
                                                {1, 0},
                                                {0, -1},
                                                {-slant, slant},
                                                {slant, slant},
                                                {-slant, -slant},
                                                {slant, -slant}}};
    const Area screen{Vec2(0), Vec2(Screen::Width(), Screen::Height())};
    const std::vector<Area> others = Beside(*widget_);
    side_ = *std::ranges::min_element(sides, {}, [&](Vec2 side) {
        const Area own = SquareLike(Spot(side, radius_), radius_);
        // What sticks out of the screen counts double.
        float covered =
            2 * (Common(own, own) - Common(own, screen)); // it would be moved back onto the widget
        for (const Area& other : others)
            covered += Common(own, other);
        return covered;
    });
}

void TutorialPointer::OnLateUpdate() {
    if (!widget_)
        return PointAt(nullptr);
    const auto* canvas = object->GetInParents<Canvas>();
    auto* own = object->Get<UiRect>();
    if (!canvas || !own)
        return;
    const float scale = canvas->Scale();
    // In pixels, and needed by ChooseSide below: height 80 at scale 1.5 gives 60.
    radius_ = own->size.y / 2 * scale;
    constexpr double often = 0.3;
    // Unscaled time, so the side is still chosen anew while the game's own time stands still.
    if (looked_ < 0 || Time().unscaledNow - looked_ > often) {
        looked_ = Time().unscaledNow;
        ChooseSide();
    }
    // Runs from 0 to 5 and is never negative, so the finger doesn't sway onto the widget.
    const float sway = 2.5f * (1 + static_cast<float>(std::sin(Time().now * 6))); // reference units
    const Vec2 most = Vec2(Screen::Width(), Screen::Height()) - radius_;
    // Clamped in pixels so that the whole finger stays on the screen, then divided by the scale,
    // as the position is in the canvas's units.
    own->position = glm::clamp(Spot(side_, radius_ + sway * scale), Vec2(radius_), most) / scale;
    // Below the widget the picture isn't turned; to the right it turns by 90 degrees, above by
    // 180.
    object->transform.SetLocalRotation(FromEuler({0, 0, glm::degrees(std::atan2(side_.x, -side_.y))}));
}

} // namespace game
