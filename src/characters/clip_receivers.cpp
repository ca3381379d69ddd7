// Stand on animated objects whose clips report to the hero's components, which these objects don't have.
#include "runtime/scene/world.hpp"

namespace game {

class CallbackStub : public rt::Component {
public:
    void IdleCompleted() {}
    void FootL() {}
    void FootR() {}
    DESCRIBE(CallbackStub, (rt::Component), IdleCompleted, FootL, FootR)
};
REGISTER_COMPONENT(CallbackStub)

class empty_for_animations_error : public rt::Component {
public:
    void OnStepFootLeftSquat() {}
    void OnStepFootRightSquat() {}
    DESCRIBE(empty_for_animations_error, (rt::Component), OnStepFootLeftSquat, OnStepFootRightSquat)
};
REGISTER_COMPONENT(empty_for_animations_error)

} // namespace game
