// A text that follows the scene's time of day.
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
        const int minutes = static_cast<int>(environment->day * 24 * 60);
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
