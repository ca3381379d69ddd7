// How long is the way to the hero?
#include "characters/base_character_controller.hpp"
#include "characters/base_movement_controller.hpp"
#include "core/the_hero.hpp"
#include "runtime/navigation/navigation.hpp"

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
    if (firstWayTaken_ || !navAgent || !navAgent->OnMesh() || !TheHero::awaitedAt)
        return false;
    firstWayTaken_ = true;
    scouted_ = WayTo(TheHero::awaitedAt->transform.Position());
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

void BaseCharacterController::FollowFresh(Vec3 goal) {
    if (!StillServes(pathToPlayer_, object->transform.Position(), goal, Serial()))
        wayLength_ = Follow(WayTo(goal));
}

float BaseCharacterController::Refresh() {
    if (TheHero::object) {
        if (navAgent)
            navAgent->avoidance = Avoidance::Low;
        FollowFresh(TheHero::object->transform.Position());
    }
    DistanceToPlayer = wayLength_;
    return 0.25f;
}

Routine BaseCharacterController::CalculateDistanceToPlayer() {
    pathToPlayer_ = {};
    DistanceToPlayer = kUnreachable;
    while (MovementController()->State != CharacterState::Dead) {
        const float wait = Refresh();
        if (wait > 0)
            co_await Seconds{wait};
        else
            co_await NextFrame{};
    }
}

float BaseCharacterController::RefreshStationary() {
    if (TheHero::object) {
        TakeFirstWay();
        DistanceToPlayer = scouted_.status == PathStatus::Complete ? Follow(scouted_) : kUnreachable;
        scouted_ = WayTo(TheHero::object->transform.Position());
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
