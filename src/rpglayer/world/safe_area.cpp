#include "rpglayer/enemies/ai_character_controller.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

// Pushes out those of some tags, and takes their mind off whom they chase.
class SafeArea : public Component {
public:
    std::vector<std::string> UnableTag{"Enemy"};

    void OnTriggerStay(Collider& other) override {
        Object& inside = *other.object;
        if (std::ranges::count(UnableTag, inside.Tag()) == 0)
            return;
        if (auto* leader = inside.Get<AICharacterController>())
            leader->ObjectTarget = nullptr;
        inside.transform.SetPosition(inside.transform.Position() - inside.transform.Forward() * 0.05f);
    }
    DESCRIBE(SafeArea, (Component), UnableTag)
};
REGISTER_COMPONENT(SafeArea)

} // namespace game::rpg
