/*
 * Drives an armed survivor frame by frame: OnUpdate measures the distance to the hero, then either
 * HeroLost sends him home or HauntPlayer lets him walk, wait or strike. PerformAttack starts a
 * clip, and the clip answers through AttackCompleted, Aim and Relax. The flag attacking ties the
 * two sides together: while it is set both move orders are refused, and it falls when a series of
 * blows ends, when the gun is lowered or when ChangeState leaves Attacking.
 */
#include "enemies/survivors/zozezuri_movement_controller.hpp"

#include "characters/hunted.hpp"
#include "enemies/special_attack_controller.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ZozezuriMovementController)

void ZozezuriMovementController::OnCreate() {
    EnemyMovementController::OnCreate();
    // The weapon's range is read through this without a check, so both controllers have to stand
    // on the same object.
    zozezuriController = object->Get<ZozezuriCharacterController>();
}

void ZozezuriMovementController::OnStart() {
    EnemyMovementController::OnStart();
    if (animator)
        animator->SetFloat(fVelocityZAnimatorName, 1);
}

void ZozezuriMovementController::OnUpdate() {
    ShowSpeed();
    const auto* hero = Hunted::Instance.Get();
    if (!hero || State == CharacterState::Dead)
        return;
    if (hero->IsDead()) {
        LoseTrack();
        lostHim = true;
        return HeroLost();
    }
    const LocationSettings* place = LocationSettings::Instance.Get();
    if (Visitor::IsArriving || (place && place->Quiet() && !isHunting)) // left here on an earlier visit
        return;
    distanceToPlayer = glm::distance(object->transform.Position(), hero->object->transform.Position());
    // Notices is asked only while he is lost; otherwise the hunt goes on without it.
    lostHim = lostHim && !Notices();
    if (lostHim)
        return HeroLost();
    HauntPlayer();
}

void ZozezuriMovementController::FindTrack() {
    lostHim = false;
    if (!isHunting)
        HeroSpotted();
}

void ZozezuriMovementController::ShowSpeed() {
    // Zero in every state but Moving, whatever speed the agent still has, so that he doesn't walk
    // on the spot.
    if (animator && navAgent)
        animator->SetFloat("Speed", State == CharacterState::Moving ? glm::length(navAgent->Velocity()) : 0);
}

void ZozezuriMovementController::HeroLost() {
    if (BlowHasEnded())
        ChangeState(CharacterState::Idle);
    TurnOnTheWay();
    const Vec3 home = characterController->StartPosition;
    // Already bound for home, to within a centimetre: a new order in each frame would add the
    // arrival handler again and again.
    const bool onTheWay = State == CharacterState::Moving && glm::distance(moveToPosition(), home) < 0.01f;
    if (onTheWay || !MoveTo(home, 0.3f))
        return;
    OnDestinationReached.Add(*this, [this] {
        if (animator)
            animator->SetTrigger("IdleChangeTrigger");
        ChangeState(CharacterState::Idle);
    });
}

bool ZozezuriMovementController::HeroInReach(float more) const {
    const float range = zozezuriController->currentWeaponRange;
    // The margin widens only the distance; the search for a wall keeps to the weapon's own range.
    return distanceToPlayer <= range + more && !WallBeforeHero(range);
}

void ZozezuriMovementController::HauntPlayer() {
    if (BlowHasEnded())
        ChangeState(CharacterState::Idle);
    TurnOnTheWay();
    const bool far = distanceToPlayer > zozezuriController->currentWeaponRange, reaches = HeroInReach();
    const float patience = currentWeaponType.Shoots() ? 8 : 1; // seconds: he may look out again
    // Counts only while he is near enough but blocked. With a range of 10 and the hero 8 away
    // behind a wall, a gunman stands for 8 seconds, then walks; stepping out or away starts the
    // count anew.
    hidden_ = far || reaches ? 0 : hidden_ + Time().delta;
    if (far && (State == CharacterState::Idle || State == CharacterState::Moving)) {
        if (!MoveToPlayer(0.3f))
            return;
    } else if (!reaches) {
        if (!attacking && (hidden_ < patience || !MoveToPlayer(0.3f)))
            ChangeState(CharacterState::Idle);
        return;
    } else {
        FaceHero();
        if (!attacking)
            PerformAttack();
    }
    if (!isHunting)
        HeroSpotted();
}

void ZozezuriMovementController::PerformAttack() {
    ChangeState(CharacterState::Attacking);
    // Needed besides ChangeState, which does nothing if State is still Attacking after the last
    // blow.
    attacking = true;
    if (!animator)
        return;
    animator->SetBool("Attacking", true);
    if (aimed)
        return;
    const auto blows = PlayerMovementController::AvailableAttackAnimations(currentWeaponType);
    animator->SetTrigger(
        blows.empty() ? "Attack1Trigger"
                      : blows[static_cast<std::size_t>(Random::Int(0, static_cast<int>(blows.size())))]);
}

void ZozezuriMovementController::AttackCompleted() {
    const auto* hero = Hunted::Instance.Get();
    if (State != CharacterState::Attacking)
        return;
    // A quarter of a metre of grace keeps a series going: with a range of 2, a hero at 2.2 is
    // struck again, though a first blow needs 2.
    if (hero && !hero->IsDead() && HeroInReach(0.25f))
        return PerformAttack();
    aimed = attacking = false;
    if (animator) {
        animator->SetBool("Attacking", false);
        animator->SetBool("AttackPrepare", false);
    }
}

void ZozezuriMovementController::Aim() {
    aimed = true;
    if (animator)
        animator->SetBool("AttackPrepare", true);
}

void ZozezuriMovementController::Relax() {
    // Without a raised gun this does nothing, so a stray call can't cut short a blow.
    if (std::exchange(aimed, false)) {
        attacking = false;
        if (animator)
            animator->SetBool("AttackPrepare", false);
    }
}

bool ZozezuriMovementController::MoveTo(Vec3 moveToPosition, float stoppingDistance) {
    return !attacking && EnemyMovementController::MoveTo(moveToPosition, stoppingDistance);
}

bool ZozezuriMovementController::MoveToPlayer(float stoppingDistance) {
    return !attacking && SetOffToPlayer(stoppingDistance);
}

void ZozezuriMovementController::ChangeState(CharacterState newState) {
    // Death is final: no later order or clip brings him out of it.
    if (State == newState || State == CharacterState::Dead)
        return;
    EnemyMovementController::ChangeState(newState);
    attacking = newState == CharacterState::Attacking;
    if (attacking)
        return;
    aimed = false;
    if (animator) {
        animator->SetBool("Attacking", false);
        animator->SetBool("AttackPrepare", false);
    }
}

} // namespace game
