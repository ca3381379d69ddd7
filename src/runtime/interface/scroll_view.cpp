/*
 * Moves a content rectangle within its view by drag, by throw and from code. The content's own
 * position is the only record of how far it has gone: Measure works out offset and limits from it,
 * and MoveTo changes it. Drag events move it and gather velocity; OnLateUpdate then lets it glide,
 * draws it back from beyond the ends, sets the bar and reports.
 */
#include "runtime/input/input.hpp"
#include "runtime/interface/place.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/widgets.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace rt {

REGISTER_COMPONENT(ScrollView)

// `offset` is how far the content has moved from its beginning: right and up; it may go from `least` to
// `most`.
struct ScrollView::Range {
    Vec2 offset{0}, least{0}, most{0};
    Vec2 view{0}, size{0};
};

ScrollView::Range ScrollView::Measure() const {
    Range range;
    const auto* rect = object->Get<UiRect>();
    if (!content || !rect)
        return range;
    range.view = LaidSize(*rect);
    Area area = LocalArea(*content, range.view);
    range.size = area.Size();
    // Content 500 high in a view of 200 starts with its top at 200, offset 0, and ends with its
    // top at 500, offset 300, which is `most.y`.
    range.offset = {area.min.x, area.max.y - range.view.y};
    range.least.x = std::min(0.f, range.view.x - range.size.x);
    range.most.y = std::max(0.f, range.size.y - range.view.y);
    return range;
}

void ScrollView::MoveTo(const Range& range, Vec2 offset) {
    // Moves by the difference, because `position` counts from the anchors and not from the view's
    // edge.
    Vec2 step = offset - range.offset;
    content->position += Vec2(horizontal ? step.x : 0, vertical ? step.y : 0);
}

Vec2 ScrollView::Place() const {
    ArrangeAbove(content ? *content->object : *object);
    Range range = Measure();
    // From 0 at the left to 1 at the right, but from 1 at the top to 0 at the bottom; 0 and 1 if
    // there is no room to scroll.
    return {range.least.x < 0 ? range.offset.x / range.least.x : 0,
            range.most.y > 0 ? 1 - range.offset.y / range.most.y : 1};
}

void ScrollView::SetPlace(Vec2 place) {
    if (!content)
        return;
    ArrangeAbove(*content->object);
    Range range = Measure();
    place = glm::clamp(place, Vec2(0), Vec2(1));
    MoveTo(range, {range.least.x * place.x, range.most.y * (1 - place.y)});
    StopMoving();
}

void ScrollView::OnBeginDrag(const PointerEvent&) {
    dragged_ = Usable();
    StopMoving();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragged_ || !content)
        return;
    Range range = Measure();
    Vec2 step = event.moved / PlaceOf(*object).scale;
    Vec2 inside = glm::clamp(range.offset, range.least, range.most);
    if (inside.x != range.offset.x)
        step.x *= 0.4f; // the end gives way, but heavily
    if (inside.y != range.offset.y)
        step.y *= 0.4f;
    MoveTo(range, range.offset + step);
    // The lower bound keeps the division below from a zero delta; mixing by halves evens out jerky
    // moves.
    float dt = std::max(Time().unscaledDelta, 0.001f);
    velocity = glm::mix(velocity, step / dt, 0.5f);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (event.moved == Vec2(0) && glm::length(velocity) < 60)
        StopMoving();
    dragged_ = false;
}

void ScrollView::OnLateUpdate() {
    if (!content)
        return;
    if (velocity != Vec2(0) && Input::PointerDown() && PlaceOf(*object).Contains(Input::Pointer()))
        StopMoving(); // else what he presses would glide away from under the finger
    Range range = Measure();
    float dt = Time().unscaledDelta;
    if (dragged_) {
        velocity *= std::exp(-8 * dt); // a finger that rests before it lifts throws nothing
    } else {
        Vec2 offset = range.offset + velocity * dt;
        Vec2 inside = glm::clamp(offset, range.least, range.most);
        Vec2 back = inside - offset;
        velocity *= std::exp(-(back == Vec2(0) ? 3.f : 18.f) * dt);
        if (glm::length(velocity) < 4)
            StopMoving();
        // Beyond an end, a share of the way back is taken each frame, about a fifth at 60 frames a
        // second; the last half unit is jumped.
        if (back != Vec2(0))
            offset = glm::length(back) < 0.5f ? inside : offset + back * (1 - std::exp(-14 * dt));
        if (offset != range.offset)
            MoveTo(range, offset);
        // The bar and the report below need the offset after the move.
        range = Measure();
    }
    if (bar) {
        float length = std::clamp(range.view.y / std::max(range.size.y, 1.f), 0.08f, 1.f);
        float at = range.most.y > 0 ? std::clamp(1 - range.offset.y / range.most.y, 0.f, 1.f) : 1;
        // With a length of 0.25 the bar spans 0.75 to 1 at the top and 0 to 0.25 at the bottom.
        bar->anchorMin.y = (1 - length) * at;
        bar->anchorMax.y = bar->anchorMin.y + length;
        bar->object->SetActive(range.most.y > 0);
    }
    // Catches every change since the last frame, also those by drag or SetPlace.
    if (range.offset != std::exchange(lastOffset_, range.offset))
        moved(Place());
}

} // namespace rt
