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

// Pushed straight against a stone or a tree it slips past on the nearer side; before a wall it stays.
static Vec3 SideToPass(Vec3 here, Vec3 forward) {
    constexpr float widest = 1.6f, beyond = 0.8f; // metres
    const Vec3 right = FromYaw(90) * forward, free = here - forward * 0.1f;
    for (float aside = 0.2f; aside < widest; aside += 0.2f)
        for (const Vec3 side : {right, -right})
            if (const Vec3 beside = free + side * aside;
                WalkableLine(free, beside) && WalkableLine(beside, beside + forward * beyond))
                return side;
    return Vec3(0);
}

void BaseMovementController::OnUpdate() {
    if (!navAgent || !navAgent->OnMesh() || State == CharacterState::Dead)
        return;
    if (movementVector_ != Vec3(0)) {
        if (navAgent->HasPath() || navAgent->PathPending()) {
            navAgent->ClearPath();
            remainingDistanceRoutine_.Stop();
        }
        velocity_ = object->transform.Forward() * navAgent->speed;
        const Vec3 here = object->transform.Position(), step = velocity_ * Time().delta;
        navAgent->Move(step);
        if (glm::dot(object->transform.Position() - here, step) < 0.2f * glm::dot(step, step))
            navAgent->Move(SideToPass(here, object->transform.Forward()) * glm::length(step));
        moveToPosition_ = Vec3(0);
        return;
    }
    velocity_ = Vec3(0);
    if (moveToPosition_ == Vec3(0) && State != CharacterState::Interacting &&
        State != CharacterState::Attacking)
        ChangeState(CharacterState::Idle);
}

bool BaseMovementController::MoveTo(Vec3 moveToPosition, float stoppingDistance) {
    if (State == CharacterState::Dead)
        return false;
    TakeAgent();
    const Vec3 here = object->transform.Position();
    Path path;
    if (navAgent && navAgent->OnMesh() && glm::distance(here, moveToPosition) >= stoppingDistance)
        path = FindPath(here, moveToPosition);
    if (path.status != PathStatus::Complete) {
        ChangeState(CharacterState::Idle);
        return false;
    }
    ChangeState(CharacterState::Moving);
    WalkAlong(path, moveToPosition, stoppingDistance);
    return true;
}

void BaseMovementController::WalkAlong(const Path& path, Vec3 goal, float stoppingDistance) {
    movementVector_ = Vec3(0);
    navAgent->stoppingDistance = stoppingDistance_ = stoppingDistance;
    moveToPosition_ = goal == Vec3(0) ? kUp * 1e-4f : goal; // the origin is a goal too
    navAgent->SetStopped(false);
    navAgent->SetPath(path);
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
    const float moved = prevPosition_ == Vec3(0) ? 0 : glm::distance(here, prevPosition_);
    if (moved > stoppingDistance_ && moved > remaining)
        return false; // one frame more would carry it past the end
    const std::vector<Vec3> corners = navAgent->CurrentPath().corners;
    constexpr float close = 0.1f;
    if (corners.size() > 1)
        TurnToward(corners[corners.size() > 2 && glm::distance(corners[1], here) < close ? 2 : 1] - here,
                   TurnSpeed);
    prevPosition_ = here;
    return true;
}

Routine BaseMovementController::CheckRemainingDistance() {
    prevPosition_ = Vec3(0);
    while (navAgent && navAgent->ActiveAndEnabled() && (!navAgent->HasPath() || navAgent->PathPending()))
        co_await NextFrame{};
    while (StepAlongPath())
        co_await NextFrame{};
    moveToPosition_ = movementVector_ = Vec3(0);
    if (navAgent && navAgent->Enabled())
        navAgent->ClearPath();
    remainingDistanceRoutine_ = {}; // a listener may begin the next walk
    OnDestinationReached();
}

void BaseMovementController::Stop() {
    if (!navAgent)
        return;
    if (navAgent->Enabled())
        navAgent->ClearPath();
    if (navObstacle) { // others walk around it
        navAgent->SetEnabled(false);
        navObstacle->SetEnabled(true);
    }
    remainingDistanceRoutine_.Stop();
    OnDestinationReached.Clear();
    movementVector_ = moveToPosition_ = Vec3(0);
}

} // namespace game
