#include "hud/scaling/aspect_ratio.hpp"
#include "runtime/interface/rect.hpp"

namespace game {
using namespace rt;

// On very wide screens its window is a little smaller, so that it keeps clear of the edges.
class WindowScale : public Component {
public:
    float newScale = 0.93f;

    void OnCreate() override {
        const float scale = AspectRatio::VeryWide() ? newScale : 1;
        object->transform.SetLocalScale({scale, scale, 1});
    }
    DESCRIBE(WindowScale, (Component), newScale)
};
REGISTER_COMPONENT(WindowScale)

} // namespace game
