#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

// Stands on a model that only shows the clips of a fighter, so that their events find a receiver.
class TempoAnimationEventResiver : public Component {
public:
    void Hit() {}
    void SlamPerformed() {}
    void SpecialCompleted() {}
    DESCRIBE(TempoAnimationEventResiver, (Component), Hit, SlamPerformed, SpecialCompleted)
};
REGISTER_COMPONENT(TempoAnimationEventResiver)

} // namespace game
