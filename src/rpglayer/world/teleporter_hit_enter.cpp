#include "rpglayer/world/teleporter.hpp"

namespace game::rpg {

// Entered by walking in.
class TeleporterHitEnter : public Teleporter {
public:
    void OnUpdate() override {
        if (entering)
            Enter();
    }
    DESCRIBE(TeleporterHitEnter, (Teleporter))
};
REGISTER_COMPONENT(TeleporterHitEnter)

} // namespace game::rpg
