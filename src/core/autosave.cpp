// Keeps what the player has done when the program is killed: half a minute of it is lost at most.
#include "core/game_manager.hpp"
#include "runtime/scene/world.hpp"

namespace game {

class Autosave : public rt::Component {
public:
    float every = 30; // seconds

    void OnUpdate() override {
        if (!GameManager::IsPlayScene(rt::ActiveSceneName()) || (played_ += rt::Time().delta) < every)
            return;
        played_ = 0;
        GameManager::SavePlaceAndBag();
    }
    DESCRIBE(Autosave, (rt::Component), every)

private:
    float played_ = 0;
};
REGISTER_COMPONENT(Autosave)

} // namespace game
