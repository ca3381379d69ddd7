// At home the hero is told what raiders have carried off, as soon as he can read it.
#include "characters/base_character_controller.hpp"
#include "core/raid_state.hpp"
#include "core/the_hero.hpp"
#include "inventory/ui_window.hpp"
#include "locations/visitor.hpp"
#include "runtime/scene/scene_change.hpp"

namespace game {

class StolenNotice : public rt::Component {
public:
    void OnUpdate() override {
        const auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
        if (!RaidState::Instance || RaidState::Instance->raiderItems.empty() || !hero || hero->IsDead() ||
            Visitor::IsArriving || UIWindow::PlayerInputBlocked() || rt::SceneChanging())
            return;
        if (UIWindow* list = UIWindow::Find(ItemWindow::attackDialog))
            list->Show(); // which settles it
    }
    DESCRIBE(StolenNotice, (rt::Component))
};
REGISTER_COMPONENT(StolenNotice)

} // namespace game
