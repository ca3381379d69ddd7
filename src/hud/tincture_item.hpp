#pragma once

#include "core/boosters_state.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
class Text;
} // namespace rt

namespace game {

// One running booster on the HUD: its picture, strength and the time left.
class TinctureItem : public rt::Component {
public:
    rt::Ref<rt::Image> tinctureIcon;
    rt::Ref<rt::Text> timer, parameter;
    Booster id{};

    void Parameters();
    void TinctureTimer(float totalSeconds);
    DESCRIBE(TinctureItem, (rt::Component), tinctureIcon, timer, parameter)

private:
    int shown_ = -1; // seconds
};

} // namespace game
