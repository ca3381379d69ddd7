/*
 * Carries the hero's blows and shots from the button to the damage, along with sneaking and what
 * his animation clips report. Attack strikes at once or sends him towards the enemy; Hit and Shoot
 * deal the damage later, if he is still in the attacking state. AttackFlag holds the wish to go on
 * striking, and DelayedDisableAttackFlag keeps a short press alive until its blow has come.
 */
#include "characters/damage_info.hpp"
#include "core/news.hpp"
#include "hero/i_weapon.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/inventory_window.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// --- blows

void PlayerMainCharacterController::StopMovingToEnemy() {
    IsMovingToAttack = DelayedDisableAttackFlag = false;
}

// True when the target is nearer than the weapon's range and nothing stands between. The ray is as
// long as the range, not the distance: with range 2 and distance 1.5, a wall at 1.2 blocks and one
// at 1.8 doesn't. A hit on the targeted character himself is no wall.
bool PlayerMainCharacterController::InReach(const Object& target) const {
    const Vec3 here = object->transform.Position(), way = target.transform.Position() - here;
    const float distance = glm::length(way);
    if (distance >= currentWeaponRange)
        return false;
    // Keeps the division below away from zero.
    if (distance < 0.01f)
        return true;
    const auto wall = CastRay(here + kUp * 1.5f, way / distance, currentWeaponRange);
    return !wall || wall->distance > distance ||
           wall->collider->object->GetInParents<BaseCharacterController>() ==
               enemyTargetCharacterController.Get();
}

void PlayerMainCharacterController::Attack(bool attackFlag, bool disableAuto) {
    PlayerMovementController& movement = Movement();
    if (IsArriving || movement.State == CharacterState::Attacking || IsDead()) {
        // During a blow the player's button is still noted, so that holding on or letting go
        // counts afterwards.
        if (movement.State == CharacterState::Attacking && !AutoFlag)
            AttackFlag = attackFlag;
        return;
    }
    if (IsMovingToInteract) {
        ForgetArrival();
        IsMovingToInteract = false;
    }
    if (AutoFlag && disableAuto)
        DisableAuto();
    // Work isn't cut off at once: its flag is cleared, and this press starts no blow.
    if (movement.State == CharacterState::Interacting) {
        InteractionFlag = false;
        return;
    }
    if (!AutoFlag)
        AttackFlag = attackFlag;
    else if (movement.isSneaking)
        movement.Sneak();
    ShowWeapon(true);

    const auto strike = [&](Object* target) {
        movement.Stop();
        IsMovingToAttack = false;
        movement.Attack(target, false);
    };
    Object* target = enemyTarget.Get();
    if (!target || !enemyTargetCharacterController || enemyTargetCharacterController->IsDead())
        return strike(nullptr);
    if (InReach(*target)) {
        if (navAgent)
            navAgent->avoidance = Avoidance::Low;
        // Asked before strike clears IsMovingToAttack. If he has walked here, AttackFlag stays as
        // the button left it.
        if (!IsMovingToAttack)
            AttackFlag = true;
        return strike(target);
    }
    if (AutoFlag)
        AttackFlag = DelayedDisableAttackFlag = false;

    const Vec3 here = object->transform.Position(), there = target->transform.Position();
    // A point 0.1 m from the enemy, on the hero's side, moved to walkable ground.
    const auto goal = NearestWalkable(there + glm::normalize(here - there) * 0.1f, 1.2f);
    // On the way already: a new path for each step of the enemy would only make him stumble.
    if (goal && IsMovingToAttack && movement.State == CharacterState::Moving &&
        glm::distance(*goal, chaseGoal_) < 0.4f)
        return;
    // The distance lies a little within his range: 1.5 gives 1.2, while a long range such as 10 is
    // cut to 2 and a short one of 0.6 is raised to 0.5.
    if (goal && movement.MoveTo(*goal, std::clamp(currentWeaponRange - 0.3f, 0.5f, 2.f))) {
        if (navAgent)
            navAgent->avoidance = Avoidance::None;
        chaseGoal_ = *goal;
        IsMovingToAttack = !AutoFlag; // by himself he comes here each frame
    } else if (!AutoFlag) {
        // There is no way to the enemy: he strikes all the same, at nobody.
        strike(nullptr);
    }
}

// Letting go while he still walks to the enemy must not lose the blow: AttackFlag stays set, and
// ClearDelayedAttack takes it back at the blow or shot. Otherwise it ends at once.
void PlayerMainCharacterController::StopAttack() {
    DelayedDisableAttackFlag = IsMovingToAttack;
    if (!IsMovingToAttack)
        AttackFlag = false;
}

// One blow for each that he takes while he stands idle: he neither walks to it nor leaves his work.
void PlayerMainCharacterController::StrikeBack() {
    if (AutoFlag || IsArriving || isBuilding_ || Movement().State != CharacterState::Idle || !enemyTarget ||
        !enemyTargetCharacterController || enemyTargetCharacterController->IsDead() || !InReach(*enemyTarget))
        return;
    // In reach, Attack strikes without walking, so StopAttack clears the flag at once and the
    // button seems pressed for one blow.
    Attack(true, false);
    StopAttack();
}

void PlayerMainCharacterController::ClearDelayedAttack() {
    if (std::exchange(DelayedDisableAttackFlag, false))
        AttackFlag = false;
}

// Callers check first that the enemy is there and alive; nothing here does.
void PlayerMainCharacterController::StrikeAtEnemy(DamageType type, int damage) {
    BaseCharacterController& enemy = *enemyTargetCharacterController;
    enemy.TakeDamage({damage, type, "Player", object});
    EnemySeen({&enemy, true});
    ChangeDurabilityWeapon();
}

// A moment's halt gives the blow its weight.
void PlayerMainCharacterController::PauseAtHit() {
    // A hit during the halt is passed over, so that the speed is slowed and put back once.
    if (!animator || animator->speed != 1)
        return;
    animator->speed = 0.05f;
    CallLater([this] { animator->speed = 1; }, 0.06f);
}

IWeapon* PlayerMainCharacterController::Weapon() const {
    return currentWeaponGO ? currentWeaponGO->Get<IWeapon>() : nullptr;
}

void PlayerMainCharacterController::Hit() {
    PlayerMovementController& movement = Movement();
    // Read before Sneak, which ends the sneaking that earns the triple damage.
    isSneakingAttack_ = movement.isSneaking;
    if (movement.isSneaking)
        movement.Sneak();
    // The answer is kept, so that the test at the end goes by the state before HitWithTool.
    const bool works = movement.State == CharacterState::Interacting;
    if (works)
        HitWithTool();
    enemyWasAttacked_ = false;
    if (movement.State == CharacterState::Attacking) {
        ClearDelayedAttack();
        if (enemyTarget && enemyTargetCharacterController && !enemyTargetCharacterController->IsDead()) {
            const float melee = currentWeaponType == WeaponType::Melee ? meleeDamageMultiplayer : 1;
            // Triple from hiding, as long as nobody hunts him. Damage 5 with a melee factor of 1.5
            // makes 22.5, and halves go to the even number: 22.
            const float unseen = isSneakingAttack_ && HuntingEnemiesCount == 0 ? 3 : 1;
            enemyWasAttacked_ = true;
            StrikeAtEnemy(DamageType::Hit, RoundHalfEven(static_cast<double>(
                                               static_cast<float>(currentWeaponDamage) * melee * unseen)));
            PauseAtHit();
        }
    }
    // A miss is reported too, with false; a stroke of work isn't.
    if (!works && Weapon())
        Weapon()->OnHit(enemyWasAttacked_);
}

// Shows the shot in any case. Damage follows if he is still attacking and the enemy is alive and
// near enough, which is asked anew here because the enemy may have moved since the attack began. A
// range of 10 reaches to 10.1.
void PlayerMainCharacterController::Shoot() {
    if (Movement().isSneaking)
        Movement().Sneak();
    if (IsInvisibleGenomActive && InventoryWindow::Instance)
        InventoryWindow::Instance->StopInvisibleGenomTimer();
    HitAtEnemy();
    constexpr float chest = 1.2f, ahead = 9; // without an enemy: a good way ahead
    const Vec3 aim = enemyTarget ? enemyTarget->transform.Position()
                                 : object->transform.Position() + object->transform.Forward() * ahead;
    FireTrail(currentWeaponGO.Get(), aim + kUp * chest);
    ClearDelayedAttack();
    if (Movement().State == CharacterState::Attacking && enemyTarget && enemyTargetCharacterController &&
        !enemyTargetCharacterController->IsDead() &&
        glm::distance(enemyTarget->transform.Position(), object->transform.Position()) <=
            currentWeaponRange + 0.1f)
        StrikeAtEnemy(DamageType::Shoot, currentWeaponDamage);
}

void PlayerMainCharacterController::HitAtEnemy() {
    if (Weapon())
        Weapon()->OnHit(false);
}

void PlayerMainCharacterController::ResetAttackTriggers() {
    if (animator)
        PlayerMovementController::ResetAttackTriggers(*animator);
}

// --- sneaking

void PlayerMainCharacterController::ShowSpotted() {
    News::Urgent(Locale::TextOr("EventShowMessage/Message_Spotte", "I'm spotted!"));
}

// He can stop sneaking while enemies hunt him, but can't begin.
void PlayerMainCharacterController::Sneak() {
    if (IsArriving)
        return;
    if (Movement().isSneaking || HuntingEnemiesCount == 0)
        Movement().Sneak();
    else
        ShowSpotted();
}

// --- what clips report

void PlayerMainCharacterController::Aim() {
    attackPrepare_ = true;
    if (Weapon())
        Weapon()->OnAim();
    if (animator)
        animator->SetBool("AttackPrepare", true);
}
void PlayerMainCharacterController::Relax() {
    attackPrepare_ = false;
    if (Weapon())
        Weapon()->OnRelax();
    if (animator)
        animator->SetBool("AttackPrepare", false);
}

void PlayerMainCharacterController::FootR() {
    auto* source = object->Get<AudioSource>();
    if (source && !FootStepsGround.empty())
        source->PlayOnce(FootStepsGround, 0.1f);
}

// A call during a transition is ignored. In the idle state it picks the next pose at random; in
// attack or work it means that the stroke's clip was cut short, and the state is brought back into
// step with the picture.
void PlayerMainCharacterController::IdleCompleted() {
    if (!animator || animator->InTransition())
        return;
    const auto rest = [this] {
        animator->SetInt("Idle", Random::Int(0, 5));
        animator->SetTrigger("IdleChangeTrigger");
    };
    PlayerMovementController& movement = Movement();
    if (movement.State == CharacterState::Idle && !IsArriving)
        return rest();
    if (movement.State != CharacterState::Attacking && movement.State != CharacterState::Interacting)
        return;
    // He stands idle, so the work or blow has been lost.
    if (!AutoFlag)
        rest();
    // A trigger still set could start the old stroke later on.
    animator->ResetTrigger("MiningTrigger");
    animator->ResetTrigger("FellingTrigger");
    movement.ChangeState(CharacterState::Idle);
    // The lost stroke won't report any more, so it is marked as done here.
    movement.hitPerformed = true;
    InteractionFlag = AttackFlag = false;
    HideInteractionItems();
    ShowWeapon(true);
}

} // namespace game
