/*
 * Turns the stick into steps and keeps the hero's state, his agent's speed and his animator in
 * agreement. Each frame UserControls first ends a finished stroke, then reads the stick and
 * steers; after that the base class moves him and ShowSpeed tells the animator how fast. Changes
 * of state go through ChangeState, which sets obstacle, speed and triggers together. A blow or
 * piece of work ends when hitPerformed is set and its button is up. The speed is a product of
 * three parts: the top speed, how far the stick is pushed, and a smoothed share that grows while
 * he walks.
 */
#include "hero/player_movement_controller.hpp"

#include "core/first_steps.hpp"
#include "core/hints.hpp"
#include "core/player_prefs_x.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/ui_window.hpp"
#include "locations/i_interactable.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerMovementController)

// A window came up while he was steered: the same push doesn't count after it.
static bool mustLetGo = false;

void PlayerMovementController::OnCreate() {
    BaseMovementController::OnCreate();
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    navAgentVelocity_ = TopSpeed();
}

void PlayerMovementController::OnStart() {                    // the HUD is there
    if (!Hints::Done(Hint::Joystick) && !kFlagTutorial.Get()) // the start bunker teaches him to walk
        Hints::Ask(Hint::Joystick);
}

// --- walking

float PlayerMovementController::TopSpeed() const {
    return (isSneaking ? SneakingSpeed : MovingSpeed) * MovingSpeedMultiplayer;
}
float PlayerMovementController::AgentSpeed() const {
    // The push counts as at least 0.3, so a light touch doesn't make him crawl. With a top speed
    // of 0.5, a share of 0.6 and a push of 0.2 he goes 0.6 * 0.5 * 0.3 = 0.09.
    return tmpVelocity_ * navAgentVelocity_ * std::clamp(animatorZVelocity_, 0.3f, 1.f);
}
// Changes only the remembered top speed. The agent gets it when Sneak, Steer or ChangeState next
// sets its speed.
void PlayerMovementController::UpdateSpeed() {
    navAgentVelocity_ = TopSpeed();
}

void PlayerMovementController::Sneak() {
    isSneaking = !isSneaking;
    UpdateSpeed();
    if (navAgent)
        navAgent->speed = navAgentVelocity_;
    Stirred();
    if (animator)
        animator->SetBool("Sneaking", isSneaking);
}

bool PlayerMovementController::MoveTo(Vec3 moveToPosition, float stoppingDistance) {
    // Sent to a goal he has no stick to set his pace, so both parts are full and AgentSpeed equals
    // the top speed. They have to be set before the state turns to Moving, as ChangeState reads
    // them.
    animatorZVelocity_ = tmpVelocity_ = 1;
    return BaseMovementController::MoveTo(moveToPosition, stoppingDistance);
}

Path PlayerMovementController::WayTo(Vec3 goal) const {
    const auto* byHimself = object->Get<HeroAutoPlay>();
    if (byHimself && byHimself->AutoFlag()) // he has eyes for his enemies alone
        return BaseMovementController::WayTo(goal);
    return WayPastDangers(object->transform.Position(), goal);
}

void PlayerMovementController::OnUpdate() {
    if (!Visitor::IsArriving)
        UserControls();
    BaseMovementController::OnUpdate();
    // While striking he keeps turning after his target at half the usual speed, until it is dead.
    // A target without a movement controller is not followed.
    if (State == CharacterState::Attacking && lookAtTarget_) {
        const auto* target = lookAtTarget_->Get<BaseMovementController>();
        if (target && target->State != CharacterState::Dead)
            TurnToward(lookAtTarget_->transform.Position() - object->transform.Position(), TurnSpeed * 0.5f);
    }
    ShowSpeed();
}

// Steps as long as the ground that passes under them.
void PlayerMovementController::ShowSpeed() {
    if (!animator || !navAgent)
        return;
    // Steered by the stick he has a movement vector and his own velocity counts; on the way to a
    // goal it is the agent that moves him.
    const float speed = glm::length(movementVector() != Vec3(0) ? Velocity() : navAgent->Velocity());
    animator->SetFloat("Speed", State == CharacterState::Moving ? speed : 0);
}

void PlayerMovementController::EndStroke() {
    const auto* work = object->Get<HeroWork>();
    const auto* fight = object->Get<HeroFight>();
    const bool worked = State == CharacterState::Interacting && work && !work->InteractionFlag(),
               struck = State == CharacterState::Attacking && fight && !fight->AttackFlag();
    if (!hitPerformed || (!worked && !struck))
        return;
    // Must be set before ChangeState, whose Idle branch reads it to decide on the weapon's pose
    // and then clears it.
    isInteractionEnded_ = isInteractionEnded_ || worked;
    ChangeState(CharacterState::Idle);
    // Cleared for the next stroke, which has to report its own effect.
    hitPerformed = false;
}

static Vec3 OnTheGround(Vec2 stick) {
    const Camera* camera = Camera::Main();
    // The camera's right lies level as long as it doesn't roll, so forward made from it is level
    // and of full length however steeply the camera looks down. Without a camera both are 0 and
    // Steer moves nothing.
    const Vec3 right = camera ? camera->object->transform.Right() : Vec3(0), forward = FromYaw(-90) * right;
    return forward * stick.y + right * stick.x;
}

void PlayerMovementController::UserControls() {
    // Comes before the stick is read: a stroke that ends now leaves him free to walk in this same
    // frame.
    EndStroke();
    constexpr float still = 0.05f;
    const Vec2 stick{Input::Axis("Horizontal"), Input::Axis("Vertical")};
    const bool steers = std::abs(stick.x) > still || std::abs(stick.y) > still;
    const auto* hero = object->Get<PlayerMainCharacterController>();
    const bool builds = hero && hero->IsBuilding(); // and may be out of sight
    // Once set it holds until both axes are back within 0.05. Pushed to 0.8 as a window opens, the
    // stick is still ignored after the window closes; let go to 0.03, it counts again at the next
    // push.
    mustLetGo = steers && (mustLetGo || builds || UIWindow::PlayerInputBlocked());
    steeredTo_ = steers && !mustLetGo ? OnTheGround(stick) : Vec3(0);
    if (steers && !mustLetGo) {
        Steer(stick);
    } else {
        // A hero on his way to a goal is Moving with the stick at rest, and must keep the full
        // push that MoveTo gave him.
        if (State != CharacterState::Moving)
            animatorZVelocity_ = 0;
        SetMovementVector(Vec3(0));
    }
    if (State == CharacterState::Interacting && interactionTarget_) {
        const Object& aim = interactionLookAt_ ? *interactionLookAt_ : *interactionTarget_;
        TurnToward(aim.transform.Position() - object->transform.Position(), TurnSpeed * 2);
    }
}

void PlayerMovementController::Steer(Vec2 stick) {
    if (!Hints::Done(Hint::Joystick))
        Hints::Follow(Hint::Joystick);
    // Sent before the test below, so listeners hear of the push also while he is in the middle of
    // a blow and can't walk.
    Steered();
    if (!IsFree() || steeredTo_ == Vec3(0) || !navAgent)
        return;
    navAgent->avoidance = Avoidance::Low;
    SetMovementVector(steeredTo_);
    // The two axes are added: 0.7 and 0.7 give 1.4, cut to 1, and 0.1 alone is raised to 0.2.
    animatorZVelocity_ = std::clamp(std::abs(stick.x) + std::abs(stick.y), 0.2f, 1.f);
    // Goes part of the way to the target in each frame: at 0.05 s a tenth, so 0.6 becomes 0.64
    // with a target of 1. The min keeps a long frame from overshooting.
    tmpVelocity_ += (targetVelocity_ - tmpVelocity_) * std::min(1.f, 2 * Time().delta);
    ChangeState(CharacterState::Moving);
    if (animator)
        animator->SetFloat(fVelocityZAnimatorName, animatorZVelocity_);
    // ChangeState does nothing when he walks already, so the speed for the present push has to be
    // set here in each frame.
    navAgent->speed = AgentSpeed();
}

// --- states

void PlayerMovementController::ChangeState(CharacterState newState) {
    // Asking for the present state again has no effect: signals and triggers below belong to a
    // change.
    if (State == newState)
        return;
    State = newState;
    const bool moves = newState == CharacterState::Moving;
    const bool stands = newState == CharacterState::Interacting || newState == CharacterState::Attacking ||
                        newState == CharacterState::Dead;
    if (moves || newState == CharacterState::Attacking || newState == CharacterState::Dead)
        Stirred();
    // He is an obstacle to others only while he strikes or works. Dead he stands still too, but
    // doesn't block the way; Idle and Arriving don't touch the obstacle here.
    if (navObstacle && (moves || stands))
        navObstacle->SetEnabled(stands && newState != CharacterState::Dead);
    if (newState == CharacterState::Arriving && navAgent)
        navAgent->SetEnabled(false);
    if (newState == CharacterState::Idle)
        TakeAgent();
    if (stands)
        SetMovementVector(Vec3(0));
    if (moves || stands || newState == CharacterState::Idle) {
        targetVelocity_ = moves ? 1.f : 0.f;
        // Has to come before AgentSpeed() below, which multiplies by it.
        if (moves)
            tmpVelocity_ = std::max(tmpVelocity_, 0.6f); // the first step answers the push at once
        if (navAgent)
            navAgent->speed = moves ? AgentSpeed() : 0;
        if (animator)
            animator->SetBool(bMovingAnimatorName, moves);
    }
    if (!animator)
        return;
    if (moves)
        animator->SetFloat(fVelocityZAnimatorName, animatorZVelocity_);
    // Triggers of blows not yet played would otherwise make the dead man strike.
    if (newState == CharacterState::Dead)
        ResetAttackTriggers(*animator);
    if (newState == CharacterState::Idle) {
        animator->SetBool(bIsDeadAnimatorName, false);
        // Work begun without a lock has cleared shouldInstaSwitch_, so its end doesn't trigger the
        // switch of pose. The line after this block sets it again, so that the next locked work
        // ends with one.
        if (isInteractionEnded_ && shouldInstaSwitch_)
            animator->SetTrigger(tWeaponSwitchAnimatorName);
        shouldInstaSwitch_ = shouldInstaSwitch_ || isInteractionEnded_;
        isInteractionEnded_ = false;
    }
}

void PlayerMovementController::SetWeapon(int firstType, int secondType, bool force) {
    currentWeaponType = {firstType, secondType};
    if (!animator)
        return;
    animator->SetInt(iWeaponAnimatorName, firstType);
    animator->SetInt(iWeaponRightAnimatorName, secondType);
    // The pose numbers are set in any case, but a switch still waiting is dropped, so no clip of
    // changing weapons plays.
    if (!force || Visitor::IsArriving) {
        animator->ResetTrigger(tWeaponSwitchAnimatorName);
        return;
    }
    animator->SetTrigger(tWeaponSwitchAnimatorName);
    if (const auto* fight = object->Get<HeroFight>(); fight && fight->AttackFlag())
        Attack(fight->enemyTarget.Get(), true);
}

// --- work

void PlayerMovementController::Interact(Object* target, const char* trigger, bool shouldLock,
                                        Object* lookAt) {
    // Work under way isn't replaced: a second target is ignored until he has left the state.
    if (State == CharacterState::Interacting)
        return;
    ChangeState(CharacterState::Interacting);
    // Without a lock the effect counts as done from the start, so EndStroke waits for the button
    // alone.
    hitPerformed = !shouldLock;
    if (!shouldLock)
        shouldInstaSwitch_ = false;
    if (!target)
        return;
    interactionTarget_ = target;
    interactionLookAt_ = lookAt;
    Vec3 way = target->transform.Position() - object->transform.Position();
    way.y = 0;
    if (glm::length(way) > 0.1f)
        object->transform.SetForward(way);
    if (!animator)
        return;
    animator->ResetTrigger(tWeaponSwitchAnimatorName); // of the stroke before: it would cut this one off
    animator->SetTrigger(trigger ? trigger : "Attack1Trigger");
}

// Work at a place instead of on an object. Types other than the two below only turn him and change
// his state.
void PlayerMovementController::Interact(Vec3 point, InteractionType type) {
    ChangeState(CharacterState::Interacting);
    Vec3 way = point - object->transform.Position();
    way.y = 0;
    if (glm::length(way) > 0.01f)
        object->transform.SetForward(way);
    if (animator && type == InteractionType::Interacting)
        animator->SetTrigger("ActivateTrigger");
    if (animator && type == InteractionType::PickUp)
        animator->SetTrigger("PickupTrigger");
}

} // namespace game
