// Space strikes, Z uses what is near.
#include "hero/hero_orders.hpp"
#include "inventory/ui_window.hpp"
#include "runtime/input/input.hpp"

namespace game {
using namespace rt;

class KeyboardControl : public Component {
public:
    void OnUpdate() override {
        auto* hero = object->Get<HeroOrders>();
        if (!hero)
            return;
        if (Input::KeyDown("Space") && !UIWindow::PlayerInputBlocked())
            hero->Attack(true, true);
        if (Input::KeyUp("Space"))
            hero->StopAttack();
        if (Input::KeyDown("Z") && !UIWindow::PlayerInputBlocked())
            hero->Interact();
        if (Input::KeyUp("Z"))
            hero->StopInteract(); // also on the way: then he works once
    }
    DESCRIBE(KeyboardControl, (Component))
};
REGISTER_COMPONENT(KeyboardControl)

} // namespace game
