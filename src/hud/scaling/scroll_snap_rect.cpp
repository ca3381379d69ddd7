/*
 * Lays the children of a scroll view's content out as pages of equal size and brings the view to
 * rest on one. Buttons, wheel and drags all end in Choose, which limits the number to the pages
 * there are, updates the counter and tells the listeners. SetPage then jumps there, while
 * LerpToPage leaves the motion to the late update, until it arrives or a new drag stops it.
 */
#include "hud/scaling/scroll_snap_rect.hpp"

#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ScrollSnapRect)

void ScrollSnapRect::OnStart() {
    view_ = object->Get<ScrollView>();
    if (!view_ || !view_->content)
        return Log::Error("{}: no pages to scroll", object->Name());
    // If both directions are allowed, or neither, the pages run sideways.
    horizontal_ = view_->horizontal || !view_->vertical;
    SetPagePositions();
    SetPage(startingPage);
}

void ScrollSnapRect::SetPagePositions() {
    if (!view_)
        return;
    const Vec2 page = object->Get<UiRect>()->Size();
    const auto& pages = view_->content->object->Children();
    pageCount_ = static_cast<int>(pages.size());
    const auto count = static_cast<float>(std::max(1, pageCount_));
    view_->content->size = horizontal_ ? Vec2(page.x * count, page.y) : Vec2(page.x, page.y * count);
    float i = 0;
    for (const Object* one : pages)
        if (auto* rect = one->Get<UiRect>()) {
            // Anchor and pivot at the top left let positions count from the content's corner, so
            // upright pages go down by negative y.
            rect->anchorMin = rect->anchorMax = rect->pivot = {0, 1};
            rect->size = page;
            rect->position = horizontal_ ? Vec2(page.x * i++, 0) : Vec2(0, -page.y * i++);
        }
}

// Of 5 pages, number 2 stands at 2/4 = 0.5. A single page stands at 0, which avoids dividing by
// zero.
float ScrollSnapRect::PlaceOf(int page) const {
    return pageCount_ > 1 ? static_cast<float>(page) / static_cast<float>(pageCount_ - 1) : 0;
}

// The view's y runs from the bottom up; turned round, 0 is the first page either way.
float ScrollSnapRect::Place() const {
    return horizontal_ ? view_->Place().x : 1 - view_->Place().y;
}

int ScrollSnapRect::GetNearestPage() const {
    if (!view_ || pageCount_ < 2)
        return currentPage_;
    const float exact = std::clamp(Place(), 0.f, 1.f) * static_cast<float>(pageCount_ - 1);
    // Of 4 pages, a place of 0.5 is exactly 1.5, and rounding up 1.0 gives page 1.
    return static_cast<int>(std::ceil(exact - 0.5f)); // half way: the earlier one
}

bool ScrollSnapRect::Choose(int page) {
    if (!view_ || pageCount_ == 0)
        return false;
    currentPage_ = std::clamp(page, 0, pageCount_ - 1);
    if (counter)
        counter->SetText(std::to_string(currentPage_ + 1) + "/" + std::to_string(pageCount_));
    PageChosen(currentPage_);
    return true;
}

void ScrollSnapRect::SetPage(int page) {
    lerp_ = false;
    if (Choose(page))
        view_->SetPlace({PlaceOf(currentPage_), 1 - PlaceOf(currentPage_)});
}

void ScrollSnapRect::LerpToPage(int page) {
    lerp_ = Choose(page);
}

void ScrollSnapRect::OnLateUpdate() {
    if (!view_)
        return;
    const float pushed = horizontal_ ? -view_->velocity.x : view_->velocity.y;
    if (!lerp_ && pushed != 0 && !Input::PointerHeld()) // by the wheel, which turns a page
        LerpToPage(currentPage_ + (pushed > 0 ? 1 : -1));
    if (!lerp_)
        return;
    const float goal = PlaceOf(currentPage_), now = Place();
    // At rate 10 a frame of 0.05 seconds covers half the remaining way; the limit of 1 keeps a
    // long frame from overshooting.
    const float part = std::min(1.f, decelerationRate * Time().unscaledDelta);
    lerp_ = std::abs(goal - now) > 0.001f;
    const float place = lerp_ ? std::lerp(now, goal, part) : goal;
    view_->SetPlace({place, 1 - place});
}

void ScrollSnapRect::OnBeginDrag(const PointerEvent&) {
    lerp_ = false;
    dragBegan_ = Time().unscaledNow;
    draggedFrom_ = view_ ? Place() : 0;
}

void ScrollSnapRect::OnEndDrag(const PointerEvent&) {
    if (!view_)
        return;
    const Vec2 page = object->Get<UiRect>()->Size();
    const float length = horizontal_ ? page.x : page.y;
    // Turns the change of place back into units: 0.1 over 5 pages of 400 is 160, enough for a
    // swipe at the default 100. A drag of a page's length or more goes by the nearest page
    // instead.
    const float moved = (Place() - draggedFrom_) * length * static_cast<float>(pageCount_ - 1);
    const bool swipe = Time().unscaledNow - dragBegan_ < fastSwipeThresholdTime &&
                       std::abs(moved) > static_cast<float>(fastSwipeThresholdDistance) &&
                       std::abs(moved) < length;
    LerpToPage(swipe ? currentPage_ + (moved > 0 ? 1 : -1) : GetNearestPage());
}

} // namespace game
