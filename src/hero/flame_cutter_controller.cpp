// Lights the cutter's flame for each stroke: the hero's clips call it.
#include "runtime/animation/animation.hpp"

namespace game {
using namespace rt;

class FlameCutterController : public Component {
public:
    Ref<Animator> animator;

    void StartCutting() { Fire("Start"); }
    void StopCutting() { Fire("Stop"); }
    DESCRIBE(FlameCutterController, (Component), animator, StartCutting, StopCutting)

private:
    void Fire(const char* trigger) {
        if (animator)
            animator->SetTrigger(trigger);
    }
};
REGISTER_COMPONENT(FlameCutterController)

} // namespace game
