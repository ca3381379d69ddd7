#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"

#include <cmath>

namespace game {
using namespace rt;

// Fills an image after a slider that moves in leaps.
class GlidingBar : public Component {
public:
    Ref<Slider> slider;
    float lag = 0.5f; // seconds behind it

    void OnStart() override { Show(slider->value); }
    void OnUpdate() override {
        Image& image = *object->Get<Image>();
        const float part = 1 - std::exp(-Time().unscaledDelta / lag);
        Show(image.filled + (slider->value - image.filled) * part);
    }
    DESCRIBE(GlidingBar, (Component), slider, lag)

private:
    void Show(float filled) { object->Get<Image>()->filled = filled; }
};
REGISTER_COMPONENT(GlidingBar)

} // namespace game
