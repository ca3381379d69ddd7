#pragma once

#include "runtime/scene/describe.hpp"
#include "runtime/scene/routine.hpp"

namespace rt {
class Image;
class Slider;
class Text;
} // namespace rt

namespace game {

// Shows a value out of a greatest one: as text, on a slider, as a filled picture. Each part may be missing.
struct UIShowValue {
    rt::Ref<rt::Text> textField;
    std::string textFormat = "{0}/{1}"; // {2}: their ratio
    int roundToDecimals = 0;
    bool clearTextWhenZero = true;
    rt::Ref<rt::Slider> slider;
    bool hideSliderWhenZero = false;
    rt::Ref<rt::Image> imageFill;

    void Repaint(float current, float maximum) const;
    void HideAll() const;
    DESCRIBE(UIShowValue, (), textField, textFormat, roundToDecimals, clearTextWhenZero, slider,
             hideSliderWhenZero, imageFill)
};

} // namespace game
