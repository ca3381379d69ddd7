// Shows on the HUD's buttons what the hero does by himself or softly until he is told otherwise.
#include "hero/player_main_character_controller.hpp"

namespace game {
using namespace rt;

class HeroModes : public Component {
public:
    Ref<Object> sneaking, working; // lit on the buttons

    void OnUpdate() override {
        const auto* hero = PlayerMainCharacterController::Instance.Get();
        const auto* mover = PlayerMovementController::Instance.Get();
        if (sneaking)
            sneaking->SetActive(mover && mover->isSneaking);
        if (working)
            working->SetActive(hero && hero->AutoFlag);
    }
    DESCRIBE(HeroModes, (Component), sneaking, working)
};
REGISTER_COMPONENT(HeroModes)

} // namespace game
