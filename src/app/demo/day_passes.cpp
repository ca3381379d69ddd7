// Lets the light of the scene go round the clock: the game's own one, or in a scene opened by itself its own.
#include "characters/player_main_character_controller.hpp"
#include "core/game_manager.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>
#include <cmath>

namespace app {
using namespace rt;

class DayPasses : public Component {
public:
    float start = 0.41f;    // fraction of the day
    float dayLength = 1440; // seconds

    void OnStart() override {
        if (auto* environment = object->Get<Environment>())
            environment->day = Hub() ? Hub()->CurrentTimeOfDay() : start;
    }
    void OnUpdate() override {
        auto* environment = object->Get<Environment>();
        if (!environment)
            return;
        environment->day =
            Hub() ? Hub()->CurrentTimeOfDay() : std::fmod(environment->day + Time().delta / dayLength, 1.0f);
        // At night the hero carries a lamp.
        const float dark = std::clamp((std::abs(environment->day - 0.5f) - 0.25f) * 12, 0.f, 1.f);
        if (auto* hero = game::PlayerMainCharacterController::Instance.Get())
            hero->FlashlightState(dark > 0, false, dark);
    }
    DESCRIBE(DayPasses, (Component), start, dayLength)

private:
    static game::GameManager* Hub() { return game::GameManager::Instance.Get(); }
};
REGISTER_COMPONENT(DayPasses)

} // namespace app
