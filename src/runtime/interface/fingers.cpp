/*
 * Follows each touch from press to lift and tells the handlers of the objects beneath it. Step
 * drives it all: Press finds the target and records a finger, Move reports passing over, dragging
 * and long presses, and Lift ends with a drop or a click. Two records outlast the fingers: first_,
 * where a series of taps began, and lastClick_, what was clicked last. They decide whether a press
 * continues a double tap or was meant for something else and is dropped. Handlers may change the
 * world at any point, so objects are held by Ref and looked up again after events.
 */
#include "runtime/interface/fingers.hpp"

#include "runtime/interface/gui.hpp"
#include "runtime/interface/interface.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <ranges>

namespace rt {

// Beside a widget whose next press does something else: it goes on to what nobody has read yet, or takes back
// what the first has done. A double tap means it once.
class OneAtATime : public Component {
public:
    DESCRIBE(OneAtATime, (Component))
};
REGISTER_COMPONENT(OneAtATime)

namespace {

constexpr double kLongPress = 0.5, kDoubleTap = 0.75; // seconds
constexpr float kSamePlace = 25;                      // pixels between the taps of one double tap
float dragThreshold = 25;

using Callback = void (PointerHandler::*)(const PointerEvent&);

// Tells every handler of the object; each may end the object, itself or the others.
bool Send(const Ref<Object>& to, Callback callback, const PointerEvent& event) {
    Object* object = to.Get();
    if (!object)
        return false;
    // The list is gathered before the first call, because a handler may add or remove components
    // and so upset a loop over the object itself.
    std::vector<Ref<Component>> handlers;
    for (Component* c : object->Components())
        if (detail::As<PointerHandler>(*c))
            handlers.emplace_back(c);
    bool heard = false;
    for (const Ref<Component>& handler : handlers) {
        Component* c = handler.Get();
        // Asked anew before each call: an earlier handler may have ended or disabled this one.
        if (!c || !c->ActiveAndEnabled() || c->object->Dying())
            continue;
        // Set before each call, so a handler that wants to decline must clear it. The result is
        // true if at least one of them left it set.
        event.heard = true;
        try {
            (detail::As<PointerHandler>(*c)->*callback)(event);
        } catch (...) {
            // One failing handler is logged and the others still hear the event. The object may
            // have gone during the call, hence the second look at it.
            Log::Exception(to ? to->Name() + ": pointer event" : "pointer event");
        }
        heard |= event.heard;
    }
    return heard;
}

// Climbs from the object to its ancestors and returns the nearest object, not the component, that
// has an active handler to suit the caller.
template<class F> Object* HandlerAbove(Object* from, F&& suits) {
    for (Object* o = from; o; o = o->Parent())
        for (Component* c : o->Components())
            if (auto* handler = detail::As<PointerHandler>(*c);
                handler && c->ActiveAndEnabled() && suits(*handler))
                return o;
    return nullptr;
}
Object* HandlerAbove(Object* from) {
    return HandlerAbove(from, [](PointerHandler&) { return true; });
}

Object* TopmostAt(Vec2 pixel) {
    // Immediate-mode screens come first, then widgets from the end of the view backwards, and the
    // world last. Where such a screen covers the pixel there is no target at all, so the press
    // reaches nothing behind it.
    if (Gui::Covers(pixel))
        return nullptr;
    auto view = ViewOfInterface();
    for (const ViewItem& item : view | std::views::reverse)
        if (item.Under(pixel))
            return item.object;
    const Camera* camera = Camera::Main();
    if (!camera)
        return nullptr;
    Camera::Ray ray = camera->ScreenRay(pixel);
    // A trigger volume without a handler is a zone that nobody sees: what stands in it is meant.
    auto any = CastRay(ray.from, ray.direction, camera->far, camera->layers, false);
    if (!any)
        return nullptr;
    if (!any->collider->trigger || HandlerAbove(any->collider->object))
        return any->collider->object;
    auto solid = CastRay(ray.from, ray.direction, camera->far, camera->layers);
    return solid ? solid->collider->object : nullptr;
}

} // namespace

std::vector<Object*> WidgetsUnder(Vec2 pixel) {
    std::vector<Object*> under;
    auto view = ViewOfInterface();
    for (const ViewItem& item : view | std::views::reverse)
        if (item.Under(pixel))
            under.push_back(item.object);
    return under;
}

bool PointerOverInterface(Vec2 pixel) {
    const auto* interface = World::Current().FindSystem<Interface>();
    // Also counts what was there a moment ago. Otherwise the tap that closes a window would fall
    // through to the world behind it.
    return Gui::Covers(pixel) || WasAboutToClose(pixel) ||
           (interface && interface->ItsFingers().JustTapped(pixel)) ||
           std::ranges::any_of(ViewOfInterface(Seen::AMomentAgo),
                               [pixel](const ViewItem& item) { return item.Under(pixel); });
}

bool TappedAgain() {
    const auto* interface = World::Current().FindSystem<Interface>();
    return interface && interface->ItsFingers().TappedAgain();
}

float DragThreshold() {
    return dragThreshold;
}

void SetDragThreshold(float pixels) {
    dragThreshold = std::max(0.f, pixels);
}

bool Fingers::JustTapped(Vec2 pixel) const {
    // Time runs from the frame before this one, so a slow frame does not use up the moment. For a
    // click at 10.0, asked at 10.4 in a frame that took 0.3, only 0.1 has passed.
    return lastClick_.onWidget && Time().unscaledNow - Time().unscaledDelta - lastClick_.at < kMoment &&
           glm::distance(lastClick_.position, pixel) <= kSamePlace;
}

// What he tapped there a moment ago: not the world behind it, nor a button that has taken its place or opened
// over it.
bool Fingers::MeantAnother(Object& target, Vec2 pixel) const {
    // The series began on the world and a widget has opened under the finger since: the tap still
    // means the world.
    if (again_ && first_.onLand && target.GetInParents<Canvas>())
        return true;
    if (!JustTapped(pixel))
        return false;
    const Object* before = lastClick_.on.Get(); // none: it may stand there anew, in a list drawn again
    // After a tap on a widget, the world there is never meant. Another widget is refused only
    // while the tapped one still exists; the same widget is refused only if it carries OneAtATime.
    return !target.GetInParents<Canvas>() ||
           (before && (HandlerAbove(&target) != before || before->Get<OneAtATime>()));
}

void Fingers::Step() {
    const auto touches = Input::Touches(); // handlers may feed new ones
    for (Finger& finger : fingers_)
        finger.held = std::ranges::find(touches, finger.id, &Input::Touch::id) != touches.end();
    // A finger that is missing from the touches is forgotten without any event, so its handlers
    // hear neither an up nor the end of a drag.
    std::erase_if(fingers_, [](const Finger& finger) { return !finger.held; });
    for (const Input::Touch& touch : touches) {
        if (touch.phase == Input::Phase::Began) {
            Press(touch);
            continue;
        }
        auto finger = std::ranges::find(fingers_, touch.id, &Finger::id);
        if (finger == fingers_.end())
            continue;
        if (touch.phase == Input::Phase::Ended || touch.phase == Input::Phase::Cancelled) {
            // Taken out of the list before its last events go out, so a handler that gets back
            // into Step does not meet it again.
            Finger last = *finger;
            fingers_.erase(finger);
            Lift(last, touch);
        } else {
            Finger moved = *finger; // a handler that steps the world must not pull the list away
            Move(moved, touch);
            // The handlers may have changed the list, which makes the old iterator worthless; if
            // the finger is gone, its new state is dropped.
            finger = std::ranges::find(fingers_, touch.id, &Finger::id);
            if (finger != fingers_.end())
                *finger = moved;
        }
    }
}

void Fingers::Press(const Input::Touch& touch) {
    Object* target = TopmostAt(touch.position);
    constexpr double atOnce = 0.5;
    again_ =
        Time().unscaledNow <= first_.until && glm::distance(first_.position, touch.position) <= kSamePlace;
    const bool onLand = !target || !target->GetInParents<Canvas>();
    if (!again_)
        first_ = {touch.position, 0, onLand};
    // Each tap on the world prolongs the series, one on a widget does not. Taps on the world at 0,
    // 0.4 and 0.8 seconds are one series, as its end moves to 0.5, 0.9 and 1.3. On a widget the
    // end stays at 0.5, and the tap at 0.8 starts anew.
    if (!again_ || onLand) // a button that he has only just missed answers soon, however often he taps
        first_.until = Time().unscaledNow + atOnce;
    std::erase_if(fingers_, [&](const Finger& finger) { return finger.id == touch.id; });
    Finger finger{touch.id, touch.position, touch.position, Time().unscaledNow, {}, {}, {}};
    // The finger is still followed, but with nothing pressed it can neither click nor drag.
    if (target && MeantAnother(*target, touch.position))
        target = nullptr;
    Object* handler = HandlerAbove(target);
    finger.pressed = finger.over = Ref<Object>(handler);
    // It may have come down right after the last look at the fingers: a slow frame parts no double tap.
    const double since = Time().unscaledNow - Time().unscaledDelta - lastClick_.at;
    bool again = handler && lastClick_.on == handler && since <= kDoubleTap &&
                 glm::distance(lastClick_.position, touch.position) <= std::max(dragThreshold, kSamePlace);
    finger.taps = again ? lastClick_.taps + 1 : 1;
    // The cells may have changed places under the finger, so a press right after a new layout must
    // not end in a click.
    if (const auto* grid = handler ? handler->GetInParents<GridLayout>() : nullptr)
        finger.clickable = !grid->JustLaidAnew();
    // Stored before the events go out, so that it is in the list if a handler gets back into Step.
    fingers_.push_back(finger);

    PointerEvent event{touch.id, touch.position, touch.position, Vec2(0), target, {}, finger.taps};
    Send(finger.pressed, &PointerHandler::OnPointerEnter, event);
    Send(finger.pressed, &PointerHandler::OnPointerDown, event);
    // Only the pressed object itself may start a drag at once, not one further up. The events
    // above may have ended it, and then the search finds nothing; the last test keeps two nulls
    // from counting as equal.
    if (HandlerAbove(finger.pressed.Get(), [](PointerHandler& h) { return h.DragsAtOnce(); }) == handler &&
        handler) {
        BeginDrag(finger, event);
        // BeginDrag changed the local finger only, so the stored one has to be brought up to date.
        auto kept = std::ranges::find(fingers_, touch.id, &Finger::id);
        if (kept != fingers_.end())
            *kept = finger;
    }
}

void Fingers::PassOver(Finger& finger, Object* now, const PointerEvent& event) {
    if (finger.over == now)
        return;
    Ref<Object> before = finger.over;
    // Updated before the events, so the finger already names its new object while the old one
    // hears that it was left.
    finger.over = Ref<Object>(now);
    Send(before, &PointerHandler::OnPointerLeave, event);
    Send(finger.over, &PointerHandler::OnPointerEnter, event);
}

void Fingers::BeginDrag(Finger& finger, const PointerEvent& event) {
    // Set even when there is nothing to drag: the search runs once per touch, and a finger that
    // has strayed gets no long press.
    finger.strayed = true;
    Object* dragger = HandlerAbove(finger.pressed.Get(), [](PointerHandler& h) { return h.Drags(); });
    if (!dragger)
        return; // nothing to drag: the press goes on and may still end in a click
    finger.clickable = false;
    finger.dragging = Ref<Object>(dragger);
    // If a button in a scroll view was pressed, the button hears an up without a click, and from
    // here on the scroll view counts as pressed.
    if (finger.pressed != dragger) { // a scroll view takes the finger over
        Send(finger.pressed, &PointerHandler::OnPointerUp, event);
        finger.pressed = finger.dragging;
    }
    Send(finger.dragging, &PointerHandler::OnBeginDrag, event);
}

void Fingers::Move(Finger& finger, const Input::Touch& touch) {
    PointerEvent event{touch.id, touch.position,  finger.start, touch.position - finger.last,
                       nullptr,  finger.dragging, finger.taps};
    finger.last = touch.position;
    // A resting finger sends no drag or passing events, but still has to reach the long press
    // below.
    if (event.moved != Vec2(0)) {
        Object* target = TopmostAt(touch.position);
        event.target = Ref<Object>(target);
        PassOver(finger, HandlerAbove(target), event);
        if (!finger.strayed && glm::distance(finger.start, touch.position) > dragThreshold) {
            BeginDrag(finger, event);
            // The event was made before the drag began and does not name the dragged object yet.
            // OnDrag follows in the same frame, so the movement that crossed the threshold is not
            // lost.
            event.dragged = finger.dragging;
        }
        if (finger.dragging)
            Send(finger.dragging, &PointerHandler::OnDrag, event);
    }
    if (!finger.strayed && !finger.heldLong && Time().unscaledNow - finger.since >= kLongPress) {
        // Set whether or not somebody listens, so a touch gets one chance at a long press. Only if
        // a handler accepts it does the later click fall away.
        finger.heldLong = true;
        event.target = finger.over;
        if (finger.over == finger.pressed && Send(finger.pressed, &PointerHandler::OnLongPress, event))
            finger.clickable = false;
    }
}

void Fingers::Lift(Finger& finger, const Input::Touch& touch) {
    const bool cancelled = touch.phase == Input::Phase::Cancelled;
    // Without a target a cancelled touch can neither drop nor click, yet the up, the end of a drag
    // and the leave are still sent.
    Object* target = cancelled ? nullptr : TopmostAt(touch.position);
    PointerEvent event{touch.id, touch.position,  finger.start, touch.position - finger.last,
                       target,   finger.dragging, finger.taps};
    Object* handler = HandlerAbove(target);
    Ref<Object> over(handler);
    if (!cancelled && !finger.strayed && glm::distance(finger.start, touch.position) > dragThreshold) {
        BeginDrag(finger, event); // a swipe faster than a frame
        event.dragged = finger.dragging;
    }
    if (finger.dragging && event.moved != Vec2(0))
        Send(finger.dragging, &PointerHandler::OnDrag, event);
    // The up comes first, then either the drop and the end of the drag or the click, and the leave
    // last.
    Send(finger.pressed, &PointerHandler::OnPointerUp, event);
    if (finger.dragging) {
        if (over && over != finger.dragging)
            Send(over, &PointerHandler::OnDrop, event);
        Send(finger.dragging, &PointerHandler::OnEndDrag, event);
    } else if (over && over == finger.pressed && finger.clickable) {
        // Recorded before OnClick, so a handler that asks about the last tap gets this one, and it
        // stays known if the handler destroys the widget.
        lastClick_ = {finger.pressed, touch.position, Time().unscaledNow, finger.taps,
                      handler->GetInParents<Canvas>() != nullptr};
        Send(finger.pressed, &PointerHandler::OnClick, event);
    }
    Send(finger.over, &PointerHandler::OnPointerLeave, event);
}

} // namespace rt
