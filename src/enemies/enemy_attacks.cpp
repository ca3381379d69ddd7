// Which blow an enemy strikes, and when it ends.
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>

namespace game {
using namespace rt;

static constexpr const char* kLoop = "Attacking"; // repeats the blow

// The animator runs ahead of State: the blow is over once its state is tagged Idle while State
// still says Attacking. Without an animator this stays false.
bool EnemyMovementController::BlowHasEnded() const {
    return State == CharacterState::Attacking && animator && animator->StateTagIs("Idle");
}

// May be called each frame. A new blow is drawn only when the loop was off or a clip has reported
// its end, so a running blow isn't triggered again.
void EnemyMovementController::CloseRangeAttack(bool value) {
    if (!animator)
        return;
    if (value && (canSwitchAttack || !animator->GetBool(kLoop))) {
        constexpr const char* blows[]{"Attack1Trigger", "Attack2Trigger", "Attack3Trigger"};
        canSwitchAttack = false;
        // The upper bound is left out: AttacksCount 2 draws index 0 or 1, and 0 is raised to 1,
        // which leaves Attack1Trigger.
        animator->SetTrigger(blows[Random::Int(0, std::clamp(AttacksCount, 1, 3))]);
    }
    animator->SetBool(kLoop, value);
}

void EnemyMovementController::AttackCompleted() {
    if (State != CharacterState::Dead)
        canSwitchAttack = true;
}

// The order of the list is the priority.
SpecialAttackController* EnemyMovementController::ReadyAttack() const {
    for (const auto& attack : SpecialAttacksList)
        if (attack && attack->CanPerformAttack())
            return attack.Get();
    return nullptr;
}

bool EnemyMovementController::isSpecialAttackAvailable() const {
    return performingSpecialAttack || ReadyAttack();
}

void EnemyMovementController::SpecialAttack() {
    SpecialAttackController* attack = performingSpecialAttack ? nullptr : ReadyAttack();
    if (!attack)
        return;
    // Flag and listener come before PerformAttack, so that an attack which completes at once still
    // finds both to clear.
    performingSpecialAttack = true;
    runningAttack_ = attack;
    completedListener_ = attack->OnSpecialAttackCompleted.Add(*this, [this] { SpecialAttackCompleted(); });
    FaceHero();
    attack->PerformAttack();
}

void EnemyMovementController::SpecialAttackCompleted() {
    // SpecialAttack adds a listener each time, so this one has to go.
    if (runningAttack_)
        runningAttack_->OnSpecialAttackCompleted.Remove(completedListener_);
    performingSpecialAttack = false;
    canSwitchAttack = true;
}

} // namespace game
