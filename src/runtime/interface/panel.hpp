#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

// A part of the screen that comes and goes with a short movement. Hidden, its object stays active: it is
// found by name, its components go on; only it is neither seen nor touched.
enum class Appear { Fade, Pop, FromLeft, FromRight, FromTop, FromBottom };
BOOST_DESCRIBE_ENUM(Appear, Fade, Pop, FromLeft, FromRight, FromTop, FromBottom)
class Panel : public Component {
public:
    bool shown = true;
    Appear appear = Appear::Pop;
    float seconds = 0.18f;            // real time
    Signal<> shownEvent, hiddenEvent; // when the movement begins
    void Show();
    void Hide();
    void Flip();
    void OnCreate() override;
    void OnUpdate() override;
    bool Visible() const { return shown || part_ > 0; }
    bool JustHidden() const; // a finger that comes down there now was still meant for it
    struct Look {
        float alpha = 1, scale = 1;
        Vec2 away{0}; // parts of the screen
    };
    Look Now() const;
    DESCRIBE(Panel, (Component), shown, appear, seconds, Show, Hide, Flip)

private:
    float part_ = 1;      // of the movement; 0 is gone
    double hiddenAt_ = 0; // real time; 0: never yet
};

} // namespace rt
