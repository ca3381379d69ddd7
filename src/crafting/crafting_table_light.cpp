/*
 * Drives a lamp from the state of the mechanism it belongs to. A routine started in OnStart fades
 * the light up and down while the mechanism is broken, then sets the steady colour and brightness
 * and ends, so a later break does not bring the blinking back.
 */
#include "locations/i_mechanism.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/world.hpp"

#include <cmath>

namespace game {
using namespace rt;

// The lamp of a bench: blinks as long as that is broken, then burns steadily.
class CraftingTableLight : public Component {
public:
    float blinkingTime = 0.4f, delayTime = 0.6f; // seconds of a fade, and between two blinks
    float minIntensity = 0, maxIntensity = 1.4f, constIntensity = 0.9f;
    Colour blinkingColor{1, 0.2f, 0.15f, 1}, repareColor{0.8f, 0.95f, 1, 1};

    void OnStart() override { StartRoutine(Blink()); }
    DESCRIBE(CraftingTableLight, (Component), blinkingTime, delayTime, minIntensity, maxIntensity,
             constIntensity, blinkingColor, repareColor)

private:
    Routine Blink() {
        auto* light = object->Get<Light>();
        const auto* bench = object->GetInParents<IMechanism>();
        if (!light)
            co_return;
        // Without a mechanism above it the lamp burns steadily at once. The state is asked between
        // blinks, so a repair shows after up to 0.6 + 2 * 0.4 = 1.4 s.
        while (bench && bench->IsBroken()) {
            light->colour = blinkingColor;
            co_await Seconds{delayTime};
            for (const float goal : {maxIntensity, minIntensity}) {
                const float from = light->intensity;
                for (float passed = 0; passed < blinkingTime;) {
                    passed += Time().delta;
                    // The cap at 1 makes a fade end exactly on its goal, however long the last
                    // frame was.
                    light->intensity = std::lerp(from, goal, std::min(1.f, passed / blinkingTime));
                    co_await NextFrame{};
                }
            }
        }
        light->intensity = constIntensity;
        light->colour = repareColor;
    }
};
REGISTER_COMPONENT(CraftingTableLight)

} // namespace game
