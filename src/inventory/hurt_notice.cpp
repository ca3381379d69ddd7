// Warns the player that something hurts the hero while he looks into a window.
#include "core/event_manager.hpp"
#include "runtime/interface/panel.hpp"

namespace game {

class HurtNotice : public rt::Component {
public:
    void OnCreate() override {
        auto* window = object->Parent()->GetInParents<rt::Panel>();
        if (!window)
            return;
        window->shownEvent.Add(*this, [this] {
            EventManager::StartListening<&HurtNotice::PlayerDamageTaken>("PlayerDamageTaken", *this);
        });
        window->hiddenEvent.Add(*this, [this] {
            EventManager::StopListening<&HurtNotice::PlayerDamageTaken>("PlayerDamageTaken", *this);
            object->Get<rt::Panel>()->Hide();
        });
    }
    DESCRIBE(HurtNotice, (rt::Component))

private:
    void PlayerDamageTaken() { object->Get<rt::Panel>()->Show(); }
};
REGISTER_COMPONENT(HurtNotice)

} // namespace game
