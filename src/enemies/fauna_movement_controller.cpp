/*
 * Drives an animal through its states and keeps agent, obstacle and animator in step with them.
 * RunAway picks a goal and enters Moving; arrival leads through StopMoving back to Idle.
 * ChangeState is the one place where State is written here, so both paths and death pass through
 * it.
 */
#include "enemies/fauna_movement_controller.hpp"

#include "characters/resource_controller.hpp"
#include "core/the_hero.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(FaunaMovementController)

void FaunaMovementController::OnStart() {
    Stop();
    if (animator)
        animator->SetBool(bMovingAnimatorName, false);
}

void FaunaMovementController::RunAway() {
    const Object* hero = TheHero::object.Get();
    if (!hero)
        return;
    const Vec3 here = object->transform.Position(), way = here - hero->transform.Position();
    // An animal standing exactly on the hero has no direction, and normalising a zero vector would
    // divide by zero; it then looks for ground where it is.
    const Vec3 direction = glm::length(way) > 1e-4f ? glm::normalize(way) : Vec3(0);
    if (const auto ground = NearestWalkable(here + direction * Random::Float(5, 15), 2)) {
        // The state changes first, so that the agent is taken and its speed set before the move is
        // ordered.
        ChangeState(CharacterState::Moving);
        MoveTo(*ground, 0.5f);
    }
    // The old listener goes first, so repeated flights leave just one.
    OnDestinationReached.Remove(arrival_);
    arrival_ = OnDestinationReached.Add(*this, [this] { StopMoving(); });
}

void FaunaMovementController::StopMoving() {
    OnDestinationReached.Remove(arrival_);
    ChangeState(CharacterState::Idle);
}

void FaunaMovementController::ChangeState(CharacterState newState) {
    // A repeated state does nothing, so the death trigger isn't set again.
    if (State == newState)
        return;
    State = newState;
    const bool moves = newState == CharacterState::Moving;
    if (moves) {
        TakeAgent();
        if (navAgent)
            navAgent->speed = MovingSpeed * MovingSpeedMultiplayer;
    } else if (newState == CharacterState::Idle || newState == CharacterState::Attacking ||
               newState == CharacterState::Dead) {
        Stop();
    } else {
        return;
    }
    if (animator)
        animator->SetBool(bMovingAnimatorName, moves);
    if (newState != CharacterState::Dead)
        return;
    CloseRangeAttack(false);
    if (navObstacle)
        navObstacle->SetEnabled(false);
    if (auto* marker = object->Get<ResourceController>())
        marker->Marked(false);
    if (animator)
        animator->SetTrigger("Dead");
}

void FaunaMovementController::LongRangeAttack() {
    if (animator)
        animator->SetTrigger("Attack1Trigger");
}

void FaunaMovementController::CloseRangeAttack(bool value) {
    constexpr const char* loop = "Attack2Bool";
    if (!animator || !animator->Has(loop))
        return;
    // The trigger is set only when the loop goes from off to on.
    if (value && !animator->GetBool(loop))
        animator->SetTrigger("Attack2Trigger");
    animator->SetBool(loop, value);
}

} // namespace game
