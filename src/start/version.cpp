// Tells on its text which version of the game this is.
#include "runtime/interface/graphic.hpp"
#include "start/config.hpp"

namespace game {

class Version : public rt::Component {
public:
    void OnStart() override { object->Get<rt::Text>()->SetText("Beta v." + Config::AppVersion()); }
    DESCRIBE(Version, (rt::Component))
};
REGISTER_COMPONENT(Version)

} // namespace game
