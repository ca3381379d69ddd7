// Space strikes, Z uses what is near.
#include "hero/player_main_character_controller.hpp"
#include "inventory/ui_window.hpp"
#include "locations/location_settings.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "runtime/input/input.hpp"

namespace game {
using namespace rt;

class KeyboardControl : public Component {
public:
    void OnUpdate() override {
        auto* hero = object->Get<PlayerMainCharacterController>();
        if (!hero)
            return;
        const bool listens = LocationSettings::Instance && // neither on the map nor on the way
                             Time().scale == 1 &&          // nor while somebody speaks: his buttons are gone
                             !UIWindow::PlayerInputBlocked() && !hero->IsBuilding() &&
                             !ShiftHeroPosition::HidesHim();
        if (Input::KeyDown("Space") && listens)
            hero->Attack(true, true);
        if (Input::KeyUp("Space"))
            hero->StopAttack();
        if (Input::KeyDown("Z") && listens)
            hero->Interact();
        if (Input::KeyUp("Z"))
            hero->StopInteract(); // also on the way: then he works once
    }
    DESCRIBE(KeyboardControl, (Component))
};
REGISTER_COMPONENT(KeyboardControl)

} // namespace game
