// Points from the screen's edge at whoever shoots at the hero from beyond it, for a while after each shot.
#include "characters/hunted.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <algorithm>

namespace game {
using namespace rt;

struct ShooterArrow {
    Ref<OffScreenIndicator> arrow;
    float left = 0; // seconds
    DESCRIBE(ShooterArrow, (), arrow)
};

class ShooterArrows : public Component {
public:
    std::vector<ShooterArrow> arrows;
    float lasts = 5; // seconds

    void OnCreate() override {
        Hunted::ShotAt.Add(*this, [this](Object& shooter) { PointAt(shooter); });
    }
    void OnLateUpdate() override {
        for (ShooterArrow& one : arrows) {
            one.left -= Time().delta;
            one.arrow->object->SetActive(one.left > 0 && one.arrow->target);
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
