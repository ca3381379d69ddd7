#include "rpglayer/world/teleporter.hpp"

namespace game {

// Entered by walking in.
class TeleporterHitEnter : public rpg::Teleporter {
public:
    void OnUpdate() override {
        if (entering)
            Enter();
    }
    DESCRIBE(TeleporterHitEnter, (rpg::Teleporter))
};
REGISTER_COMPONENT(TeleporterHitEnter)

} // namespace game
