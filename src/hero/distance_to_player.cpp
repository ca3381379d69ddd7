// How long is the way to the hero? Whoever is far off and idle asks seldom, and is told one round later.
#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "locations/location_settings.hpp"

namespace game {
using namespace rt;

Path BaseCharacterController::WayTo(Vec3 goal) const {
    return FindPath(object->transform.Position(), goal);
}

float BaseCharacterController::Follow(Path path) {
    pathToPlayer_ = std::move(path);
    return isPathToPlayerAvailable() ? GetPathLengths(pathToPlayer_) : kUnreachable;
}

// Until the hero has arrived, the way to where he will stand.
bool BaseCharacterController::TakeFirstWay() {
    const auto* location = LocationSettings::Instance.Get();
    if (firstWayTaken_ || !navAgent || !navAgent->OnMesh() || !location || !location->PlayerSpawnPosition)
        return false;
    firstWayTaken_ = true;
    scouted_ = WayTo(location->PlayerSpawnPosition->transform.Position());
    wayLength_ = Follow(scouted_);
    return true;
}

// The way found last still serves while both have hardly moved, measured by how far apart they are. Now and
// then it is found anew all the same: a door may have been shut.
static bool StillServes(const Path& way, Vec3 from, Vec3 to, std::uint64_t turn) {
    constexpr float hardly = 0.03f;
    constexpr std::uint64_t often = 30; // frames
    return way.status == PathStatus::Complete && (Time().frame + turn) % often != 0 &&
           glm::distance(way.corners.front(), from) + glm::distance(way.corners.back(), to) <
               hardly * glm::distance(from, to);
}

float BaseCharacterController::Refresh() {
    constexpr float near = 5, far = 20, idleSpeed = 25; // metres; metres a second of wait
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    const EnemyMovementController* enemy = enemyMovement.Get();
    const bool idle = enemy && !enemy->isHunting;
    if (hero && !(enemy && TakeFirstWay())) {
        const Vec3 goal = hero->object->transform.Position();
        const float straight = enemy ? enemy->distanceToPlayer : 0;
        const bool known = DistanceToPlayer < kUnreachable;
        if (navAgent)
            navAgent->avoidance = idle ? Avoidance::None : Avoidance::Low;
        if (!idle || (straight < far && (straight < near || known))) {
            if (!StillServes(pathToPlayer_, object->transform.Position(), goal, Serial()))
                wayLength_ = Follow(WayTo(goal));
        } else {
            if (scouted_.status == PathStatus::Complete)
                wayLength_ = Follow(scouted_);
            else
                wayLength_ = known ? Follow(WayTo(goal)) : kUnreachable;
            scouted_ = WayTo(goal);
        }
    }
    DistanceToPlayer = wayLength_;
    if (!enemy)
        return 0.25f;
    return idle && enemy->distanceToPlayer > far ? enemy->distanceToPlayer / idleSpeed : 0;
}

Routine BaseCharacterController::CalculateDistanceToPlayer() {
    pathToPlayer_ = {};
    DistanceToPlayer = kUnreachable;
    enemyMovement = dynamic_cast<EnemyMovementController*>(MovementController());
    while (MovementController()->State != CharacterState::Dead) {
        const float wait = Refresh();
        if (wait > 0)
            co_await Seconds{wait};
        else
            co_await NextFrame{};
    }
}

float BaseCharacterController::RefreshStationary() {
    if (const auto* hero = PlayerMainCharacterController::Instance.Get()) {
        TakeFirstWay();
        DistanceToPlayer = scouted_.status == PathStatus::Complete ? Follow(scouted_) : kUnreachable;
        scouted_ = WayTo(hero->object->transform.Position());
    }
    return DistanceToPlayer > 25 ? 0.75f : 0.25f;
}

Routine BaseCharacterController::StationaryCalculateDistanceToPlayer() {
    pathToPlayer_ = {};
    DistanceToPlayer = kUnreachable;
    if (navAgent)
        navAgent->avoidance = Avoidance::None;
    while (MovementController()->State != CharacterState::Dead) {
        const float wait = RefreshStationary();
        co_await Seconds{wait};
    }
}

} // namespace game
