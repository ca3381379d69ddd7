// Strolls about its first place, with rests between.
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

namespace app {
using namespace rt;

class Wanderer : public Component {
public:
    float range = 6;                   // metres from where it began
    float shortRest = 1, longRest = 6; // seconds

    void OnStart() override {
        home_ = object->transform.Position();
        StartRoutine(Stroll());
    }
    void OnUpdate() override {
        auto* agent = object->Get<NavAgent>();
        auto* animator = object->GetInChildren<Animator>();
        if (!agent || !animator)
            return;
        animator->SetBool("Moving", glm::length(agent->Velocity()) > 0.1f);
        if (animator->Has("MovingSpeedMultiplayer"))
            animator->SetFloat("MovingSpeedMultiplayer",
                               agent->speed / 0.8f); // their steps fit 0.8 metres a second
    }
    DESCRIBE(Wanderer, (Component), range, shortRest, longRest)

private:
    Routine Stroll() {
        for (;;) {
            co_await Seconds{Random::Float(shortRest, longRest)};
            const float angle = Random::Float(0, 360);
            const Vec3 goal = home_ + FromYaw(angle) * kForward * Random::Float(1, range);
            auto* agent = object->Get<NavAgent>();
            const auto ground = NearestWalkable(goal, 1);
            if (!agent || !ground ||
                FindPath(object->transform.Position(), *ground).status != PathStatus::Complete)
                continue;
            agent->SetDestination(*ground);
            const Ref<NavAgent> walker = agent;
            Until arrived{[walker] {
                return !walker || (!walker->PathPending() && walker->RemainingDistance() < 0.3f);
            }};
            co_await arrived;
        }
    }
    Vec3 home_{0};
};
REGISTER_COMPONENT(Wanderer)

} // namespace app
