// Lets the light of the scene go round the clock: the game's own one, or in a scene opened by itself its own.
#include "core/game_manager.hpp"
#include "runtime/render/render.hpp"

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
        if (auto* environment = object->Get<Environment>())
            environment->day = Hub() ? Hub()->CurrentTimeOfDay()
                                     : std::fmod(environment->day + Time().delta / dayLength, 1.0f);
    }
    DESCRIBE(DayPasses, (Component), start, dayLength)

private:
    static game::GameManager* Hub() { return game::GameManager::Instance.Get(); }
};
REGISTER_COMPONENT(DayPasses)

} // namespace app
