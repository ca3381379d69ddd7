// Pumpkins that stand there for a week, by the device's calendar.
#include "locations/halloween/halloween_week.hpp"
#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

class PumpkinToHallowen : public Component {
public:
    Ref<Object> Pumkit;

    void OnStart() override {
        if (Pumkit && IsHalloween())
            Pumkit->SetActive(true);
    }
    DESCRIBE(PumpkinToHallowen, (Component), Pumkit)
};
REGISTER_COMPONENT(PumpkinToHallowen)

} // namespace game
