// The way out of the start bunker: who has left it begins at home from then on.
#include "core/player_prefs_x.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

class EndTutorial : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        if (other.object->Tag() != "Player" || !PlayerPrefsX::GetBool("FlagTutorial", true))
            return;
        PlayerPrefsX::SetBool("FlagTutorial", false);
        PlayerPrefsX::SetBool("FlagAnimateCloseHatch", true);
    }
    DESCRIBE(EndTutorial, (Component))
};
REGISTER_COMPONENT(EndTutorial)

} // namespace game
