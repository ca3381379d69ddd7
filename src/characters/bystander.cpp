// Traders and the like don't fight, but they don't stand through one either: they duck and keep an eye on
// what comes near, and straighten up when it is over.
#include "characters/base_character_controller.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// A routine looks for danger, and OnUpdate turns him towards it in the frames between. startled_
// holds from the first sighting until he has turned back to calm_; without it OnUpdate leaves his
// rotation alone.
class Bystander : public Component {
public:
    float wary = 8; // metres

    void OnStart() override { StartRoutine(Watch()); }
    void OnUpdate() override {
        if (!startled_)
            return;
        const Object* danger = danger_.Get();
        const Vec3 way = danger ? danger->transform.Position() - object->transform.Position() : Vec3(0);
        // Height is left out so that he doesn't tilt. An enemy straight above or below gives no
        // direction, and then calm_ is the goal.
        const Quat wanted = danger && (way.x != 0 || way.z != 0) ? LookRotation({way.x, 0, way.z}) : calm_;
        // At 60 frames a second this is a tenth of the turn that is left; the cap keeps a long
        // frame from overshooting.
        const float part = std::min(Time().delta * 6, 1.0f);
        object->transform.SetRotation(glm::slerp(object->transform.Rotation(), wanted, part));
        // A rotation and its negative are the same turn, hence abs. 0.9999 means within about 1.6
        // degrees.
        if (!danger && std::abs(glm::dot(object->transform.Rotation(), calm_)) > 0.9999f)
            startled_ = false;
    }
    DESCRIBE(Bystander, (Component), wary)

private:
    Routine Watch() {
        while (true) {
            Look();
            co_await Seconds{0.4f};
        }
    }

    void Look() {
        Object* nearest = nullptr;
        float distance = wary;
        for (Object* enemy : FindTagged("Enemy")) {
            const auto* character = enemy->Get<BaseCharacterController>();
            const float away = glm::distance(enemy->transform.Position(), object->transform.Position());
            // distance starts at wary, so this one test keeps to the range and finds the nearest.
            if (character && !character->IsDead() && away < distance) {
                nearest = enemy;
                distance = away;
            }
        }
        // Danger that returns while he is still turning back must not replace calm_ with a
        // half-turned pose.
        if (nearest && !startled_) {
            calm_ = object->transform.Rotation();
            startled_ = true;
        }
        danger_ = nearest;
        if (auto* animator = object->Get<Animator>())
            animator->SetBool("Sneaking", nearest != nullptr);
    }

    Ref<Object> danger_;
    Quat calm_{1, 0, 0, 0}; // how he stood before
    bool startled_ = false;
};
REGISTER_COMPONENT(Bystander)

} // namespace game
