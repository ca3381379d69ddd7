// Turns the touches of a frame into pointer events.
#pragma once

#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"

namespace rt {

class Fingers {
public:
    void Step();
    bool JustTapped(Vec2 pixel) const; // a widget there, which may be gone by now
    bool TappedAgain() const { return again_; }

private:
    struct Finger {
        int id;
        Vec2 start, last;
        double since; // real time
        Ref<Object> pressed, over, dragging;
        int taps = 1;
        bool strayed = false; // a drag began, or would have
        bool heldLong = false;
        bool clickable = true;
        bool held = true;
    };

    bool MeantAnother(Object& target, Vec2 pixel) const;
    void Press(const Input::Touch& touch);
    void Move(Finger& finger, const Input::Touch& touch);
    void Lift(Finger& finger, const Input::Touch& touch);
    void BeginDrag(Finger& finger, const PointerEvent& event);
    void PassOver(Finger& finger, Object* now, const PointerEvent& event);

    std::vector<Finger> fingers_;
    struct {
        Vec2 position{0};
        double until = -1; // real time
        bool onLand = false;
    } first_; // of several taps there
    bool again_ = false;
    struct {
        Ref<Object> on;
        Vec2 position{0};
        double at = -1;
        int taps = 0;
        bool onWidget = false;
    } lastClick_;
};

} // namespace rt
