// At home the hero is told what raiders have carried off, as soon as he can read it.
#include "core/raid_state.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/ui_window.hpp"

namespace game {

class StolenNotice : public rt::Component {
public:
    void OnUpdate() override {
        const auto* hero = PlayerMainCharacterController::Instance.Get();
        if (!RaidState::Instance || RaidState::Instance->raiderItems.empty() || !hero || hero->IsDead() ||
            PlayerMainCharacterController::IsArriving || UIWindow::PlayerInputBlocked())
            return;
        if (UIWindow* list = UIWindow::Find(ItemWindow::attackDialog))
            list->Show(); // which settles it
    }
    DESCRIBE(StolenNotice, (rt::Component))
};
REGISTER_COMPONENT(StolenNotice)

} // namespace game
