// Strolls about its first place, with rests between.
#include "characters/base_movement_controller.hpp"
#include "runtime/math/random.hpp"

namespace app {
using namespace rt;

// One endless routine, begun in OnStart, rests, picks a goal, orders the walk and waits until it
// is over. Goals are measured from the place noted at the start, not from where the last walk
// ended, so strolls don't add up to a long way off.
class Wanderer : public Component {
public:
    float range = 6;                   // metres from where it began
    float shortRest = 1, longRest = 6; // seconds

    void OnStart() override {
        home_ = object->transform.Position();
        StartRoutine(Stroll());
    }
    DESCRIBE(Wanderer, (Component), range, shortRest, longRest)

private:
    Routine Stroll() {
        for (;;) {
            co_await Seconds{Random::Float(shortRest, longRest)};
            const float angle = Random::Float(0, 360);
            const Vec3 goal = home_ + FromYaw(angle) * kForward * Random::Float(1, range);
            auto* walker = object->Get<game::BaseMovementController>();
            // Death is noticed after a rest, and ends the routine for good.
            if (walker->State == game::CharacterState::Dead)
                co_return;
            // With no walkable ground near the goal no walk is ordered; unless he is moving
            // anyway, the wait below then ends and the next rest begins.
            if (const auto ground = NearestWalkable(goal, 1))
                walker->MoveTo(*ground, 0.3f);
            Until arrived{[this] {
                return object->Get<game::BaseMovementController>()->State != game::CharacterState::Moving;
            }};
            co_await arrived;
        }
    }
    Vec3 home_{0};
};
REGISTER_COMPONENT(Wanderer)

} // namespace app
