#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

// Keeps a guide's mark on what it points at.
class LocationHelperNavigation : public Component {
public:
    Ref<Object> Indicator, HelpIndicator;

    void OnUpdate() override {
        if (Indicator && HelpIndicator)
            HelpIndicator->transform.SetPosition(Indicator->transform.Position());
    }
    DESCRIBE(LocationHelperNavigation, (Component), Indicator, HelpIndicator)
};
REGISTER_COMPONENT(LocationHelperNavigation)

} // namespace game
