/*
 * Paints one pair of numbers on up to three widgets, skipping those that are not set. Text and
 * slider go by the value when they hide at zero, the picture by the ratio.
 */
#include "inventory/ui_show_value.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/format.hpp"

#include <cmath>

namespace game {

void UIShowValue::Repaint(float current, float maximum) const {
    constexpr float something = 0.0001f;
    // A maximum of 0 or less gives a ratio of 0 instead of a division by zero.
    const float ratio = maximum > 0 ? current / maximum : 0;
    if (textField) {
        const auto rounded = [&](float value) {
            const double scale = std::pow(10.0, roundToDecimals);
            // With no decimals 2.5 becomes 2 and 3.5 becomes 4; with one, 0.25 becomes 0.2.
            return rt::FormatFloat(
                static_cast<float>(std::nearbyint(value * scale) / scale)); // halves to even
        };
        const bool shown = current >= something || !clearTextWhenZero;
        std::string text;
        if (shown) {
            text = rt::Replace(textFormat, "{0}", rounded(current));
            text = rt::Replace(rt::Replace(text, "{1}", rounded(maximum)), "{2}", rounded(ratio));
        }
        textField->SetText(text);
        textField->object->SetActive(shown);
    }
    if (slider) {
        slider->min = 0;
        slider->max = maximum;
        slider->Set(current);
        slider->object->SetActive(current >= something || !hideSliderWhenZero);
    }
    if (imageFill) {
        imageFill->filled = ratio;
        // 1 of 2000 is 0.0005, so the picture hides while the text still shows.
        imageFill->object->SetActive(ratio > 0.001f);
    }
}

void UIShowValue::HideAll() const {
    if (textField)
        textField->object->SetActive(false);
    if (slider)
        slider->object->SetActive(false);
    if (imageFill)
        imageFill->object->SetActive(false);
}

} // namespace game
