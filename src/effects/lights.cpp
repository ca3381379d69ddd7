// Lights that change by themselves.
#include "effects/portal_light.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

// Blends channel by channel, alpha included: 0 gives a, 1 gives b. It does not clamp, so the
// caller must keep part within 0 to 1.
static Colour Mix(const Colour& a, const Colour& b, float part) {
    return {std::lerp(a.r, b.r, part), std::lerp(a.g, b.g, part), std::lerp(a.b, b.b, part),
            std::lerp(a.a, b.a, part)};
}

// Fades to firstColor, then to secondColor, and so on. Each fade starts from the colour the light
// has at that moment, so the first one leaves its initial colour without a jump.
Routine PortalLightController::Shine() {
    auto* lightPortal = object->Get<Light>();
    for (bool first = true; lightPortal; first = !first) {
        const Colour from = lightPortal->colour, to = first ? firstColor : secondColor;
        for (float passed = 0; passed < duration;) {
            passed += Time().delta;
            // The last step usually overshoots: with a duration of 1, passed may reach 1.02, and
            // the limit makes it land exactly on `to`.
            lightPortal->colour = Mix(from, to, std::min(1.f, passed / duration));
            co_await NextFrame{};
        }
        // Without a duration the inner loop never waits, and this loop would spin forever within
        // one frame.
        if (duration <= 0)
            co_await NextFrame{};
    }
}
REGISTER_COMPONENT(PortalLightController)

// Follows a curve again and again: a lamp about to give up.
class LightBehaviorAuto : public Component {
public:
    std::vector<Vec2> LightCurve; // [part of the round, intensity], rising
    float GraphScaleX = 1;        // seconds of a round
    float GraphScaleY = 1;        // divides the intensity

    void OnEnable() override { startTime = Time().now; }
    void OnUpdate() override {
        auto* lightSource = object->Get<Light>();
        // At needs at least one point, and both scales are divisors.
        if (!lightSource || LightCurve.empty() || GraphScaleX <= 0 || GraphScaleY == 0)
            return;
        const auto passed = static_cast<float>(Time().now - startTime);
        // The new round shows from the next frame on. This frame still uses the old time: 2.1 of 2
        // seconds gives 1.05, normally past the last point and so its value.
        if (passed > GraphScaleX)
            startTime = Time().now;
        lightSource->intensity = At(passed / GraphScaleX) / GraphScaleY;
    }
    DESCRIBE(LightBehaviorAuto, (Component), LightCurve, GraphScaleX, GraphScaleY)

private:
    float At(float part) const {
        // Finds the first point beyond part. Before the first point and after the last, their own
        // values hold. Between (0, 1) and (0.5, 3), part 0.25 gives 2. As next lies strictly
        // beyond part, the divisor cannot be zero, even with two points at one x.
        const auto next = std::ranges::upper_bound(LightCurve, part, {}, &Vec2::x);
        if (next == LightCurve.begin())
            return next->y;
        const Vec2 before = *std::prev(next);
        return next == LightCurve.end()
                   ? before.y
                   : std::lerp(before.y, next->y, (part - before.x) / (next->x - before.x));
    }
    double startTime = 0;
};
REGISTER_COMPONENT(LightBehaviorAuto)

// While it is enabled, another light falls from above and from below: that of a cut scene.
class ColorLightingControl : public Component {
public:
    Colour cut_scene_ambientSkyColor, cut_scene_ambientGroundColor;

    void OnEnable() override {
        environment_ = FindFirst<Environment>();
        if (!environment_)
            return;
        // Saved before the loop overwrites it. OnDisable puts the whole list back, so changes made
        // to the stages in between are lost.
        usual_ = environment_->stages;
        for (Sky& stage : environment_->stages) {
            stage.sky = cut_scene_ambientSkyColor;
            stage.ground = cut_scene_ambientGroundColor;
        }
    }
    void OnDisable() override {
        if (environment_)
            environment_->stages = usual_;
        // Forgotten after restoring, so that the saved list is not written back a second time.
        environment_ = nullptr;
    }
    DESCRIBE(ColorLightingControl, (Component), cut_scene_ambientSkyColor, cut_scene_ambientGroundColor)

private:
    Ref<Environment> environment_;
    std::vector<Sky> usual_;
};
REGISTER_COMPONENT(ColorLightingControl)

} // namespace game
