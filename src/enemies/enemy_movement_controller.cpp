/*
 * Drives an enemy frame by frame through the states Idle, Moving, Attacking and Dead. OnUpdate
 * chooses between walking home, hunting and letting go; a hunting frame runs through HauntPlayer,
 * where Notices says whether the hero is noticed and Decide picks chase, special attack or close
 * blow. ChangeState keeps the agent and the animator in step with State, so the state has to be
 * changed through it. isHunting and HasTakenDamage last beyond the frame and keep a chase going.
 * OnLateUpdate then settles whether this enemy counts as a danger.
 */
#include "enemies/enemy_movement_controller.hpp"

#include "characters/hunted.hpp"
#include "characters/ragdoll_die.hpp"
#include "characters/resource_controller.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "locations/doors/shut_between.hpp"
#include "locations/location_settings.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(EnemyMovementController)
REGISTER_COMPONENT(StationaryMovementController)

void EnemyMovementController::OnCreate() {
    BaseMovementController::OnCreate();
    characterController = object->Get<BaseCharacterController>();
    enemyAudioController = object->Get<EnemyAudioController>();
}

void EnemyMovementController::OnStart() {
    Stop();
    if (animator)
        animator->SetBool(bMovingAnimatorName, false);
}

// The order of the tests matters: the dead do nothing, a dead hero ends the hunt, and while a
// visitor arrives even the distance is left as it was.
void EnemyMovementController::OnUpdate() {
    BaseMovementController::OnUpdate();
    const Hunted* hero = Hunted::Instance.Get();
    if (!hero || State == CharacterState::Dead)
        return;
    if (hero->IsDead())
        return GoHome();
    if (Visitor::IsArriving)
        return;
    distanceToPlayer = glm::distance(object->transform.Position(), hero->object->transform.Position());
    if (SeesHero() && !ShiftHeroPosition::HidesHim()) // whoever waits at the portal lets him see it first
        return HauntPlayer();
    CloseRangeAttack(false); // or it would go on striking at him
    // One that is led by somebody else keeps walking when it can't see the hero; only a blow is
    // broken off.
    if (shouldReturnToStart || State == CharacterState::Attacking)
        ChangeState(CharacterState::Idle);
}

bool EnemyMovementController::SeesHero() const {
    return !Hunted::IsInvisibleGenomActive || HasTakenDamage;
}

// Called each frame while the hero is dead. A blow that has begun may finish first, since walking
// starts only from Idle or Moving. It walks while more than 0.5 from home and stands once it is
// nearer.
void EnemyMovementController::GoHome() {
    LoseTrack();
    if (BlowHasEnded())
        ChangeState(CharacterState::Idle);
    const Vec3 home = characterController->StartPosition;
    if (shouldReturnToStart && (State == CharacterState::Idle || State == CharacterState::Moving) &&
        glm::distance(object->transform.Position(), home) > 0.5f)
        MoveTo(home, 0.3f);
    else if (shouldReturnToStart)
        ChangeState(CharacterState::Idle);
    CloseRangeAttack(false);
}

// --- hunting

void EnemyMovementController::HeroSpotted() {
    isHunting = true;
    // A new fight begins, so Report won't include blows from an earlier one.
    characterController->TotalDealtDamage = characterController->TotalDealtPassedDamage = 0;
}

// No frames run while it is disabled, so it is taken out of the count here. isHunting stays, and
// OnLateUpdate counts it again once it is enabled.
void EnemyMovementController::OnDisable() {
    if (characterController)
        characterController->hunter.Count(false);
}

void EnemyMovementController::StopHunting() {
    isHunting = false;
    characterController->hunter.Count(false);
}

void EnemyMovementController::LoseTrack() {
    StopHunting();
    // Otherwise the old wound would let it notice a revived hero at once.
    HasTakenDamage = false;
}

// Whoever set it hunting. From another floor, behind a shut door, or while it can't see him, it hunts on and
// is no danger for now.
void EnemyMovementController::OnLateUpdate() {
    constexpr float aWhile = 5; // seconds
    const bool reaches = State == CharacterState::Attacking || characterController->isPathToPlayerAvailable();
    // Grows only while no way leads to him, so a short break of the path doesn't end the danger.
    // It starts at infinity, so one that has never had a way isn't counted until it gets one.
    barred_ = reaches ? 0 : barred_ + Time().delta;
    characterController->hunter.Count(isHunting && SeesHero() && !characterController->IsDead() &&
                                      barred_ <= aWhile);
}

void EnemyMovementController::HauntPlayer() {
    // Must come before Decide, which doesn't chase while State is Attacking.
    if (BlowHasEnded())
        ChangeState(CharacterState::Idle);
    if (!Notices()) {
        // Asked only from Idle, so a walk under way isn't ordered anew each frame.
        if (shouldReturnToStart && State == CharacterState::Idle)
            MoveTo(characterController->StartPosition, 0.3f);
        return;
    }
    TurnOnTheWay();
    // Noticing him is not enough: the hunt starts once he can be chased or struck at.
    if (Decide() && !isHunting)
        HeroSpotted();
}

// He is heard from any side; when he sneaks he has to be seen.
bool EnemyMovementController::Notices() {
    const float range = SightRange();
    _playerIsSneaking = _visible = false;
    if (const auto* mover = PlayerMovementController::Instance.Get();
        mover && (distanceToPlayer <= range || HasTakenDamage)) {
        constexpr float coneCosine = 0.70710678f; // 45 degrees to each side
        const Vec3 way = mover->object->transform.Position() - object->transform.Position();
        _playerIsSneaking = mover->isSneaking;
        // Both sides are scaled by the distance, which avoids a division by zero. With the hero 4
        // ahead and 3 aside, 4 is more than 0.707 * 5 = 3.54 and he is seen; with 3 ahead and 4
        // aside he is not.
        _visible = glm::dot(object->transform.Forward(), way) >= coneCosine * glm::length(way);
    }
    // Stands before the quiet place and the range, so neither ends a hunt that has begun.
    if (isHunting || HasTakenDamage)
        return true;
    const LocationSettings* place = LocationSettings::Instance.Get();
    // This distance is the character's own measure, not the straight distanceToPlayer used above.
    return !(place && place->Quiet()) &&
           (characterController->DistanceToPlayer <= range && (!_playerIsSneaking || _visible));
}

void EnemyMovementController::TurnOnTheWay() {
    const Vec3 here = object->transform.Position();
    // During a special attack the direction that FaceHero set is kept.
    if (!performingSpecialAttack) {
        if (navAgent && navAgent->HasPath()) {
            const std::vector<Vec3> corners = navAgent->CurrentPath().corners;
            // The first corner is where the path begins, so the second one is the next goal. A
            // path with one corner has only that to offer.
            if (!corners.empty())
                newRotation = corners[corners.size() > 1 ? 1 : 0] - here;
        } else if (isHunting) {
            newRotation = Hunted::Instance->object->transform.Position() - here;
        }
    }
    TurnToward(newRotation, TurnSpeed);
}

void EnemyMovementController::FaceHero() {
    Vec3 way = Hunted::Instance->object->transform.Position() - object->transform.Position();
    way.y = 0;
    if (glm::length(way) < 0.01f)
        return;
    newRotation = way;
    object->transform.SetRotation(LookRotation(way));
}

// Tries chase, special attack and close blow in this order. Attacking is missing from the first
// test on purpose of the states: a blow plays to its end even if he steps away, and the chase
// resumes after HauntPlayer has set Idle.
bool EnemyMovementController::Decide() {
    if ((State == CharacterState::Idle && distanceToPlayer > CloseAttackRange) ||
        (State == CharacterState::Moving && distanceToPlayer >= CloseAttackRange)) {
        CloseRangeAttack(false); // also where no way leads to him: nobody beats the air
        return MoveToPlayer(0.1f);
    }
    // Also true while a special attack runs; SpecialAttack then does nothing, and no close blow
    // starts in between.
    if (isSpecialAttackAvailable()) {
        ChangeState(CharacterState::Attacking);
        SpecialAttack();
        return true;
    }
    const bool near = distanceToPlayer <= CloseAttackRange;
    // If he has left the reach during a blow, the loop is switched off and false is returned, so
    // the blow isn't repeated.
    if (!near || WallBeforeHero(CloseAttackRange)) {
        CloseRangeAttack(false);
        return near && State != CharacterState::Attacking && MoveToPlayer(0.1f); // round the wall
    }
    ChangeState(CharacterState::Attacking);
    FaceHero();
    CloseRangeAttack(true);
    return true;
}

bool EnemyMovementController::WallBeforeHero(float range) const {
    constexpr float chest = 1.25f; // metres
    const Vec3 here = object->transform.Position(),
               way = Hunted::Instance->object->transform.Position() - here;
    // A vector of no length can't be normalized, and nothing fits between them.
    if (glm::length(way) < 0.01f)
        return false;
    const auto wall = CastRay(here + kUp * chest, glm::normalize(way), range, kGivesCover);
    // The ray goes on to the full range, so a wall behind him must not count: with the hero at
    // 1.0, a wall at 0.6 shields him and one at 1.2 does not. A shut door is asked for separately.
    return (wall && wall->distance <= glm::length(way)) || ShutBetween(here, here + way);
}

// --- walking

bool EnemyMovementController::MoveTo(Vec3 moveToPosition, float stoppingDistance) {
    const Vec3 here = object->transform.Position();
    // Already there also gives false, and the state is left as it was.
    if (State == CharacterState::Dead || glm::distance(here, moveToPosition) < stoppingDistance)
        return false;
    // The same goal with a complete path needs no new search, so this may be called each frame.
    if (State == CharacterState::Moving && glm::distance(moveToPosition, this->moveToPosition()) < 0.01f &&
        navAgent && navAgent->HasPath() && navAgent->CurrentPath().status == PathStatus::Complete)
        return true;
    // Entering Moving calls TakeAgent, so the agent is looked at only afterwards. Without a way
    // the state goes back to Idle.
    ChangeState(CharacterState::Moving);
    Path path;
    const bool onMesh = navAgent && navAgent->OnMesh();
    if (onMesh)
        path = FindPath(here, moveToPosition);
    if (path.status != PathStatus::Complete) {
        // Said once for each enemy, or a blocked one would fill the log.
        if (!std::exchange(toldNoWay_, true))
            Log::Warning("{} finds no way to its goal{}", object->Name(),
                         onMesh ? "" : ": it is off the ground");
        ChangeState(CharacterState::Idle);
        return false;
    }
    // The agent stops a little inside the distance that counts as arrived: 0.3 becomes 0.2, while
    // 0.1 stays at 0.1.
    WalkAlong(path, moveToPosition, std::max(stoppingDistance - 0.1f, 0.1f));
    return true;
}

bool EnemyMovementController::MoveToPlayer(float stoppingDistance) {
    if (!SetOffToPlayer(stoppingDistance))
        return false;
    if (enemyAudioController)
        enemyAudioController->PlayRun();
    return true;
}

// Uses the path that the character keeps to the hero instead of searching for one. A path that
// ends short of him is accepted only with partOfTheWay.
bool EnemyMovementController::SetOffToPlayer(float stoppingDistance, bool partOfTheWay) {
    if (State == CharacterState::Dead)
        return false;
    ChangeState(CharacterState::Moving);
    const Path& path = characterController->PathToPlayer();
    if (!navAgent || !navAgent->OnMesh() || path.corners.empty() ||
        (path.status != PathStatus::Complete && !(partOfTheWay && path.status == PathStatus::Partial))) {
        ChangeState(CharacterState::Idle);
        return false;
    }
    const Vec3 goal = path.corners.back();
    // A new walk is ordered only when the end of the path has moved, so a hero who stands still
    // doesn't restart it each frame.
    if (!navAgent->HasPath() || glm::distance(goal, moveToPosition()) > 0.01f)
        WalkAlong(path, goal, stoppingDistance);
    return true;
}

// The effects belong to entering a state, so setting the same one again does nothing. State is
// stored first, and whatever the effects call already sees the new one.
void EnemyMovementController::ChangeState(CharacterState newState) {
    if (State == newState)
        return;
    State = newState;
    const auto halt = [this] {
        Stop();
        if (animator)
            animator->SetBool(bMovingAnimatorName, false);
    };
    switch (newState) {
    case CharacterState::Idle:
    case CharacterState::Attacking:
        halt();
        break;
    case CharacterState::Moving:
        TakeAgent();
        // Set on entering only: a change of MovingSpeed during a walk takes effect with the next
        // one.
        if (navAgent)
            navAgent->speed = MovingSpeed * MovingSpeedMultiplayer;
        if (animator)
            animator->SetBool(bMovingAnimatorName, true);
        break;
    case CharacterState::Dead:
        halt();
        StopHunting();
        // The loop would otherwise go on asking the animator for blows after death.
        CloseRangeAttack(false);
        if (navObstacle)
            navObstacle->SetEnabled(false);
        if (ResourceController* marker = characterController->GetResourceController())
            marker->Marked(false);
        if (animator && animator->Has("Dead"))
            animator->SetTrigger("Dead");
        // Only attacks under way are cancelled; an empty slot in the list is passed over.
        for (const auto& attack : SpecialAttacksList)
            if (attack && attack->isPerforming)
                attack->CancelAttack();
        break;
    default:
        break;
    }
}

} // namespace game
