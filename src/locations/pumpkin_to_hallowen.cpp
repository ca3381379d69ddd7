// Pumpkins that stand there for a week, by the device's calendar.
#include "runtime/scene/object.hpp"
#include "runtime/services/clock.hpp"

namespace game {
using namespace rt;

class PumpkinToHallowen : public Component {
public:
    Ref<Object> Pumkit;

    void OnStart() override {
        const auto [year, month, day, hour, minute, second, weekday] = DeviceNow().Split();
        if (Pumkit && ((month == 10 && day == 31) || (month == 11 && day <= 6)))
            Pumkit->SetActive(true);
    }
    DESCRIBE(PumpkinToHallowen, (Component), Pumkit)
};
REGISTER_COMPONENT(PumpkinToHallowen)

} // namespace game
