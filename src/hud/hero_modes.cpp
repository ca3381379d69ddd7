// Shows on the HUD's buttons what the hero does by himself or softly until he is told otherwise.
#include "core/the_hero.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_movement_controller.hpp"

namespace game {
using namespace rt;

class HeroModes : public Component {
public:
    Ref<Object> sneaking, working; // lit on the buttons

    void OnUpdate() override {
        const auto* byHimself = TheHero::Get<HeroAutoPlay>();
        const auto* mover = PlayerMovementController::Instance.Get();
        if (sneaking)
            sneaking->SetActive(mover && mover->isSneaking);
        if (working)
            working->SetActive(byHimself && byHimself->AutoFlag());
    }
    DESCRIBE(HeroModes, (Component), sneaking, working)
};
REGISTER_COMPONENT(HeroModes)

} // namespace game
