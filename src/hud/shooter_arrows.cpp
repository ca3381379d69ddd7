// Points from the screen's edge at whoever shoots at the hero from beyond it, for a while after each shot.
#include "characters/hunted.hpp"
#include "effects/map_canvas_controller.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <algorithm>

namespace game {
using namespace rt;

struct ShooterArrow {
    Ref<OffScreenIndicator> arrow;
    Ref<Object> icon;
    float left = 0; // seconds
    DESCRIBE(ShooterArrow, (), arrow, icon)
};

class ShooterArrows : public Component {
public:
    static constexpr int order = OffScreenIndicator::order + 1; // the arrow is turned, its icon stays upright
    std::vector<ShooterArrow> arrows;
    float lasts = 5; // seconds

    void OnCreate() override {
        Hunted::ShotAt.Add(*this, [this](Object& shooter) { PointAt(shooter); });
    }
    void OnLateUpdate() override {
        for (ShooterArrow& one : arrows) {
            one.left -= Time().delta;
            one.arrow->object->SetActive(one.left > 0 && one.arrow->target);
            one.icon->SetActive(one.arrow->Points());
            SetTurn(*one.icon, 0);
        }
    }
    DESCRIBE(ShooterArrows, (Component), arrows, lasts)

private:
    // His own arrow, or the one that has pointed longest.
    void PointAt(Object& shooter) {
        if (arrows.empty())
            return;
        const auto own = std::ranges::find_if(
            arrows, [&](const ShooterArrow& one) { return one.arrow->target == &shooter; });
        ShooterArrow& one =
            own != arrows.end() ? *own : *std::ranges::min_element(arrows, {}, &ShooterArrow::left);
        one.arrow->target = &shooter;
        one.left = lasts;
    }
};
REGISTER_COMPONENT(ShooterArrows)

} // namespace game
