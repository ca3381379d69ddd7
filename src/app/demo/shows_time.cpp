// A text that follows the time of day: the game's own one, or in a scene opened by itself the scene's.
#include "core/game_manager.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/render.hpp"

#include <fmt/core.h>

namespace app {
using namespace rt;

class ShowsTime : public Component {
public:
    void OnUpdate() override {
        const auto* environment = FindFirst<Environment>();
        auto* text = object->Get<Text>();
        if (!environment || !text)
            return;
        const game::GameManager* hub = game::GameManager::Instance.Get();
        const float day = hub ? hub->CurrentTimeOfDay() : environment->day;
        const int minutes = static_cast<int>(day * 24 * 60);
        if (minutes != shown_)
            text->SetText(fmt::format("{}:{:02}", minutes / 60, minutes % 60));
        shown_ = minutes;
    }
    DESCRIBE(ShowsTime, (Component))

private:
    int shown_ = -1;
};
REGISTER_COMPONENT(ShowsTime)

} // namespace app
