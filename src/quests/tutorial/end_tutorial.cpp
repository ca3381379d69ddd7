// The way out of the start bunker: who has left it begins at home from then on.
#include "core/first_steps.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

class EndTutorial : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        if (other.object->Tag() != "Player" || !kFlagTutorial.Get())
            return;
        kFlagTutorial.Set(false);
        kFlagAnimateCloseHatch.Set(true);
        Tutorial4BunkerStarting::Passed(BunkerSteps::ExitBunkerTutorial);
    }
    DESCRIBE(EndTutorial, (Component))
};
REGISTER_COMPONENT(EndTutorial)

} // namespace game
