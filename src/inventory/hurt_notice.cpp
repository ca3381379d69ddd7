// Warns the player that something hurts the hero while he looks into a window, until it stops.
#include "core/event_manager.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/world.hpp"

namespace game {

class HurtNotice : public rt::Component {
public:
    void OnCreate() override {
        auto* window = object->Parent()->GetInParents<rt::Panel>();
        if (!window)
            return;
        window->shownEvent.Add(*this, [this] {
            EventManager::StartListening<&HurtNotice::PlayerDamageTaken>(Events::PlayerDamageTaken, *this);
        });
        window->hiddenEvent.Add(*this, [this] {
            EventManager::StopListening<&HurtNotice::PlayerDamageTaken>(Events::PlayerDamageTaken, *this);
            object->Get<rt::Panel>()->Hide();
        });
    }
    void OnUpdate() override {
        if (hurtAt_ > 0 && rt::Time().unscaledNow - hurtAt_ > kShown) {
            hurtAt_ = 0;
            object->Get<rt::Panel>()->Hide();
        }
    }
    DESCRIBE(HurtNotice, (rt::Component))

private:
    static constexpr double kShown = 4; // seconds after the last blow
    void PlayerDamageTaken() {
        hurtAt_ = rt::Time().unscaledNow;
        object->Get<rt::Panel>()->Show();
    }
    double hurtAt_ = 0;
};
REGISTER_COMPONENT(HurtNotice)

} // namespace game
