// Fingers on widgets, and on objects with colliders. A component that implements PointerHandler hears them;
// an event goes to the nearest object with handlers, at or above the topmost widget under the finger.
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

struct PointerEvent {
    int finger = 0;
    Vec2 position{0};          // pixels from the lower left corner
    Vec2 pressed{0};           // where the finger went down
    Vec2 moved{0};             // since the last event
    Ref<Object> target;        // topmost under the finger
    Ref<Object> dragged;       // what a drag in progress carries
    int taps = 1;              // 2 for a double tap
    mutable bool heard = true; // cleared by a handler that has no use for the event
};

class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerLeave(const PointerEvent&) {}
    virtual void OnClick(const PointerEvent&) {} // down and up on it without a drag
    virtual void OnLongPress(const PointerEvent& e) {
        e.heard = false;
    } // 0.5 s; to whoever hears it no click follows
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    virtual void OnDrop(const PointerEvent&) {}  // a drag ended over it
    virtual bool Drags() const { return false; } // else a drag goes on to a handler above: a scroll view
    virtual bool DragsAtOnce() const { return false; } // without straying first: a stick, a slider
};

std::vector<Object*> WidgetsUnder(Vec2 pixel); // front to back
bool PointerOverInterface(Vec2 pixel);         // also for a moment after what was there has closed
float DragThreshold();                         // pixels a finger may stray before a press turns into a drag
void SetDragThreshold(float pixels);

} // namespace rt
