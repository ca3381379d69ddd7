// Who hunts or is near measures the way to the hero each frame. Whoever is far off and idle asks seldom, and
// is told one round later.
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

float EnemyCharacterController::Refresh() {
    constexpr float near = 5, far = 20, idleSpeed = 25; // metres; metres a second of wait
    if (!movementController)
        return BaseCharacterController::Refresh();
    const bool idle = !movementController->isHunting;
    const float straight = movementController->distanceToPlayer;
    if (TheHero::object && !TakeFirstWay()) {
        const Vec3 goal = TheHero::object->transform.Position();
        const bool known = DistanceToPlayer < kUnreachable;
        if (navAgent)
            navAgent->avoidance = idle ? Avoidance::None : Avoidance::Low;
        if (!idle || (straight < far && (straight < near || known))) {
            FollowFresh(goal);
        } else {
            if (scouted_.status == PathStatus::Complete)
                wayLength_ = Follow(scouted_);
            else
                wayLength_ = known ? Follow(WayTo(goal)) : kUnreachable;
            scouted_ = WayTo(goal);
        }
    }
    DistanceToPlayer = wayLength_;
    return idle && straight > far ? straight / idleSpeed : 0;
}

} // namespace game
