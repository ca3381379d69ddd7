/*
 * Moves a character in one of two ways: steered by movementVector_, which OnUpdate turns into
 * agent steps each frame, or along a path that a routine follows to its end. Each way cancels the
 * other: steering drops the path and its routine, and WalkAlong clears the steering. Agent and
 * obstacle take turns as well, since the obstacle cuts a hole in the mesh the agent walks on:
 * TakeAgent switches back to the agent, Stop to the obstacle.
 */
#include "characters/base_movement_controller.hpp"

#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/navigation/path.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {
using namespace rt;

void BaseMovementController::OnCreate() {
    navAgent = object->Get<NavAgent>();
    navObstacle = object->Get<NavObstacle>();
    animator = object->Get<Animator>();
    if (navAgent)
        navAgent->turns = false;
    if (navObstacle)
        navObstacle->SetEnabled(false);
    if (animator && animator->Has(MovingSpeedMultiplayerName))
        animator->SetFloat(MovingSpeedMultiplayerName, MovingSpeedMultiplayer);
}

void BaseMovementController::TurnToward(Vec3 direction, float rate) {
    direction.y = 0;
    if (glm::length(direction) < 1e-3f)
        return;
    Transform& transform = object->transform;
    // Capped at 1 so that a slow frame ends on the direction instead of turning past it: at rate
    // 10, a frame of 0.02 seconds turns a fifth of what is left, and one of 0.1 or more all of it.
    const float part = std::min(1.f, Time().delta * rate);
    transform.SetRotation(glm::slerp(transform.Rotation(), LookRotation(direction), part));
}

void BaseMovementController::TakeAgent() {
    if (navObstacle)
        navObstacle->SetEnabled(false);
    if (!navAgent || navAgent->Enabled())
        return;
    navAgent->SetEnabled(true);
    if (!navAgent->OnMesh()) // it stands in the hole that the obstacle had cut
        navAgent->Warp(object->transform.Position());
}

void BaseMovementController::SetMovementVector(Vec3 vector) {
    movementVector_ = vector;
    // A zero vector ends the steering but keeps the facing.
    if (vector != Vec3(0))
        TurnToward(vector, TurnSpeed);
}

void BaseMovementController::Move(Vec3 vector) {
    if (State == CharacterState::Dead)
        return;
    TakeAgent();
    SetMovementVector(vector);
}

void BaseMovementController::AttackSwitch() {
    if (navObstacle)
        navObstacle->SetEnabled(true);
}

// Pushed against a stone, or into the corner between two small things, it walks around them; before a wall it
// stays.
static std::vector<Vec3> WayAround(Vec3 here, Vec3 way) {
    constexpr float nearest = 0.8f, farthest = 2.6f, detour = 2.5f; // metres
    constexpr float apart = 0.08f; // beyond a corner: exactly on it a step gets nowhere
    std::vector<Vec3> corners;
    // Probes ever farther ahead for ground beyond the hindrance; the first point that yields
    // corners ends the search.
    for (float ahead = nearest; ahead < farthest && corners.empty(); ahead += 0.3f)
        if (const auto beyond = NearestWalkable(here + way * ahead, 0.1f)) {
            const Path path = FindPath(here, *beyond);
            if (path.status != PathStatus::Complete)
                return {};
            float length = 0;
            for (std::size_t i = 1; i < path.corners.size(); ++i) {
                const Vec3 side = path.corners[i] - path.corners[i - 1];
                length += glm::length(side);
                if (glm::length(side) > 1e-3f)
                    corners.push_back(path.corners[i] + glm::normalize(side) * apart);
            }
            // A point 1.1 m ahead may cost 3.6 m of way; if it takes more, the hindrance counts as
            // a wall and there is no detour.
            if (length > ahead + detour)
                return {};
        }
    return corners;
}

// A step of that length in the direction in which it is steered.
void BaseMovementController::StepOn(float length) {
    const Vec3 way = LookRotation({movementVector_.x, 0, movementVector_.z}) * kForward;
    // Less than 0.9 means more than about 26 degrees away from the direction the detour was found
    // for.
    if (glm::dot(way, aroundFor_) < 0.9f) // steered elsewhere
        around_.clear();
    const Vec3 here = object->transform.Position();
    Vec3 step = object->transform.Forward() * length;
    if (!around_.empty()) {
        // During a detour the step goes straight to the next corner, whatever the facing. A corner
        // within reach is stepped onto and dropped; otherwise the step is cut to the given length.
        step = around_.front() - here;
        step.y = 0;
        const float left = glm::length(step);
        if (left <= length)
            around_.erase(around_.begin());
        else
            step *= length / left;
        TurnToward(step, TurnSpeed * 2);
    }
    navAgent->Move(step);
    // Compares the ground gained along the step with a fifth of it: a step of 0.06 m has to gain
    // 0.012 m. With less it counts as blocked, the detour is dropped and a new one is sought, to
    // be used from the next frame on.
    if (glm::dot(object->transform.Position() - here, step) >= 0.2f * glm::dot(step, step))
        return;
    around_.clear();
    constexpr double pause = 0.2; // seconds: a long wall is no small search
    if (Time().now < lookAgain_)
        return;
    lookAgain_ = Time().now + pause;
    aroundFor_ = way;
    around_ = WayAround(here, way);
}

void BaseMovementController::OnUpdate() {
    if (!navAgent || !navAgent->OnMesh() || State == CharacterState::Dead)
        return;
    if (movementVector_ != Vec3(0)) {
        if (navAgent->HasPath() || navAgent->PathPending()) {
            navAgent->ClearPath();
            // The abandoned walk must not go on to report an arrival.
            remainingDistanceRoutine_.Stop();
        }
        // Goes where it faces, not where the vector points, so it walks a curve while still
        // turning.
        velocity_ = object->transform.Forward() * navAgent->speed;
        StepOn(navAgent->speed * Time().delta);
        moveToPosition_ = Vec3(0);
        return;
    }
    velocity_ = Vec3(0);
    // With neither steering nor a goal it falls back to Idle, but interacting and attacking are
    // done standing and must not be cut short.
    if (moveToPosition_ == Vec3(0) && State != CharacterState::Interacting &&
        State != CharacterState::Attacking)
        ChangeState(CharacterState::Idle);
}

bool BaseMovementController::MoveTo(Vec3 moveToPosition, float stoppingDistance) {
    if (State == CharacterState::Dead)
        return false;
    TakeAgent();
    const Vec3 here = object->transform.Position();
    // Stays without a way when it is off the mesh or near enough already, and is then refused
    // below like a goal that cannot be reached.
    Path path;
    if (navAgent && navAgent->OnMesh() && glm::distance(here, moveToPosition) >= stoppingDistance)
        path = WayTo(moveToPosition);
    if (path.status != PathStatus::Complete) {
        ChangeState(CharacterState::Idle);
        return false;
    }
    ChangeState(CharacterState::Moving);
    WalkAlong(path, moveToPosition, stoppingDistance);
    return true;
}

Path BaseMovementController::WayTo(Vec3 goal) const {
    return FindPath(object->transform.Position(), goal);
}

void BaseMovementController::WalkAlong(const Path& path, Vec3 goal, float stoppingDistance) {
    // Left set, it would make OnUpdate throw the new path away in the next frame. The agent must
    // exist here; MoveTo has checked that.
    movementVector_ = Vec3(0);
    navAgent->stoppingDistance = stoppingDistance_ = stoppingDistance;
    moveToPosition_ = goal == Vec3(0) ? kUp * 1e-4f : goal; // the origin is a goal too
    navAgent->SetStopped(false);
    navAgent->SetPath(path);
    // The routine of an earlier walk would otherwise clear this path when it ends.
    remainingDistanceRoutine_.Stop();
    remainingDistanceRoutine_ = StartRoutine(CheckRemainingDistance());
}

// False: the walk is over.
bool BaseMovementController::StepAlongPath() {
    if (!navAgent || !navAgent->HasPath() || !navAgent->OnMesh())
        return false;
    const float remaining = navAgent->RemainingDistance();
    if (remaining <= stoppingDistance_)
        return false;
    const Vec3 here = object->transform.Position();
    const std::vector<Vec3> corners = navAgent->CurrentPath().corners;
    const float moved = prevPosition_ == Vec3(0) ? 0 : glm::distance(here, prevPosition_);
    // Example: with a stopping distance of 0.3, a frame that goes from 0.5 before the end to 0.6
    // past it has moved 1.1, more than either distance, so the walk is over.
    if (moved > stoppingDistance_ &&
        moved > std::max(remaining, glm::distance(prevPosition_, corners.back())))
        return false; // this frame has carried it past the end
    constexpr float close = 0.1f;
    // Corner 0 is the start of the way. A next corner closer than 0.1 m gives no steady direction,
    // so it already turns to the one after, if there is one.
    if (corners.size() > 1)
        TurnToward(corners[corners.size() > 2 && glm::distance(corners[1], here) < close ? 2 : 1] - here,
                   TurnSpeed);
    prevPosition_ = here;
    return true;
}

Routine BaseMovementController::CheckRemainingDistance() {
    // Otherwise the distance from the last walk's end would count as movement of the first frame.
    prevPosition_ = Vec3(0);
    while (navAgent && navAgent->ActiveAndEnabled() && (!navAgent->HasPath() || navAgent->PathPending()))
        co_await NextFrame{};
    while (StepAlongPath())
        co_await NextFrame{};
    moveToPosition_ = movementVector_ = Vec3(0);
    if (navAgent && navAgent->Enabled())
        navAgent->ClearPath();
    remainingDistanceRoutine_ = {}; // a listener may begin the next walk
    // Also reached when the path or the mesh was lost on the way, so the signal alone does not
    // prove that it stands at the goal.
    OnDestinationReached();
}

void BaseMovementController::Stop() {
    if (!navAgent)
        return;
    if (navAgent->Enabled())
        navAgent->ClearPath();
    // The agent goes off before the obstacle cuts the mesh beneath it.
    if (navObstacle) { // others walk around it
        navAgent->SetEnabled(false);
        navObstacle->SetEnabled(true);
    }
    remainingDistanceRoutine_.Stop();
    OnDestinationReached.Clear();
    movementVector_ = moveToPosition_ = Vec3(0);
}

} // namespace game
