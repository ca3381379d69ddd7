// Tells on its text who the player is in his social network, so that he can name himself to those who help
// him.
#include "runtime/interface/graphic.hpp"
#include "start/config.hpp"

namespace game {

class PlayerId : public rt::Component {
public:
    void OnStart() override {
        const std::string id = Config::PlayerProfile().id;
        object->Get<rt::Text>()->SetText(id.empty() ? "" : "Id: " + id);
    }
    DESCRIBE(PlayerId, (rt::Component))
};
REGISTER_COMPONENT(PlayerId)

} // namespace game
