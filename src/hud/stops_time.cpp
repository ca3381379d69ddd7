#include "runtime/interface/panel.hpp"

#include <algorithm>
#include <utility>

namespace game {
using namespace rt;

// On the panel of a question: nobody walks or strikes until it is answered.
class StopsTime : public Component {
public:
    void OnCreate() override {
        auto& panel = object->GetOrAdd<Panel>();
        panel.shownEvent.Add(*this, [this] { Stop(true); });
        panel.hiddenEvent.Add(*this, [this] { Stop(false); });
    }
    void OnDestroy() override { Stop(false); }
    DESCRIBE(StopsTime, (Component))

private:
    void Stop(bool on) {
        if (std::exchange(stopped_, on) == on)
            return;
        const bool asked = std::ranges::any_of(FindAll<StopsTime>(), &StopsTime::stopped_);
        World::Current().time.scale = on || asked ? 0 : 1; // one question may lie above another
    }
    bool stopped_ = false;
};
REGISTER_COMPONENT(StopsTime)

} // namespace game
