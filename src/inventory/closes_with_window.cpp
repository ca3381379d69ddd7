#include "runtime/interface/panel.hpp"

namespace game {
using namespace rt;

// On the panel of a question that stands before a window: it is gone with that window, however that closes.
class ClosesWithWindow : public Component {
public:
    void OnStart() override {
        if (const Object* around = object->Parent())
            if (auto* window = around->GetInParents<Panel>())
                window->hiddenEvent.Add(*this, [this] { object->Get<Panel>()->Hide(); });
    }
    DESCRIBE(ClosesWithWindow, (Component))
};
REGISTER_COMPONENT(ClosesWithWindow)

} // namespace game
