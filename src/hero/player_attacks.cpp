// Which blow follows which.
#include "characters/base_character_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/player_movement_controller.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"

#include <charconv>
#include <map>

namespace game {
using namespace rt;

namespace {

constexpr const char* kBlows[]{"Attack1Trigger", "Attack2Trigger", "Attack3Trigger",
                               "Attack4Trigger", "Attack5Trigger", "Attack6Trigger",
                               "Attack7Trigger", "Attack8Trigger", "Attack9Trigger"};

using Blows = std::span<const char* const>;
// Counts blows from one and includes both ends: From(3, 5) skips two names and takes three,
// Attack3Trigger to Attack5Trigger.
constexpr Blows From(std::size_t first, std::size_t last) {
    return Blows(kBlows).subspan(first - 1, last - first + 1);
}

// The spans point into kBlows, which lives as long as the program, so they can be handed out
// freely.
const std::map<PlayerMovementController::DoubleIntType, Blows> kAvailable{
    {{-1, 0}, From(1, 9)}, {{-1, 1}, From(3, 5)}, {{8, 0}, From(1, 1)},  {{5, 9}, From(1, 2)},
    {{6, 0}, From(1, 1)},  {{5, 3}, From(1, 4)},  {{5, 2}, From(1, 4)},  {{7, 9}, From(1, 1)},
    {{7, 11}, From(1, 1)}, {{7, 2}, From(3, 3)},  {{7, 13}, From(1, 1)},
};

} // namespace

// Reads one or two numbers joined by a dash: "5-3" gives 5 and 3, and "8" gives 8 and 0. A minus
// before a number belongs to it, so "-1-1" gives -1 and 1. Empty or malformed text gives the
// default value.
PlayerMovementController::DoubleIntType PlayerMovementController::ParseWeaponType(const std::string& text) {
    int types[2]{-1, 0};
    const char *at = text.data(), *end = at + text.size();
    for (int& type : types) {
        int value = 0;
        const auto read = std::from_chars(at, end, value);
        if (read.ec != std::errc() || (read.ptr != end && *read.ptr != '-'))
            return {};
        type = value;
        // A first number of zero also gives the default, whatever follows it.
        if (read.ptr == end)
            return types[0] == 0 ? DoubleIntType{} : DoubleIntType{types[0], types[1]};
        at = read.ptr + 1;
    }
    return {}; // three numbers
}

Blows PlayerMovementController::AvailableAttackAnimations(DoubleIntType weapon) {
    const auto found = kAvailable.find(weapon);
    return found == kAvailable.end() ? Blows{} : found->second;
}

// Clears all nine, since any of them may have been left set.
void PlayerMovementController::ResetAttackTriggers(Animator& animator) {
    for (const char* blow : kBlows)
        animator.ResetTrigger(blow);
}

// A weapon missing from the table still strikes, with the first blow.
void PlayerMovementController::StrikeAtRandom() {
    const Blows blows = AvailableAttackAnimations(currentWeaponType);
    if (animator)
        animator->SetTrigger(
            blows.empty() ? kBlows[0]
                          : blows[static_cast<std::size_t>(Random::Int(0, static_cast<int>(blows.size())))]);
}

// A blow under way is restarted only with ignoreState. hitPerformed is cleared because the new
// blow has not hit yet.
void PlayerMovementController::Attack(Object* target, bool ignoreState) {
    if (!ignoreState && State == CharacterState::Attacking)
        return;
    lookAtTarget_ = target;
    ChangeState(CharacterState::Attacking);
    hitPerformed = false;
    if (animator)
        animator->SetBool("Attacking", true);
    StrikeAtRandom();
}

// Decides at the end of a blow whether another follows. The attack flag is read afresh at each
// step, because the calls to the fight in between may change it.
void PlayerMovementController::AttackCompleted() {
    auto* fight = object->Get<HeroFight>();
    if (State == CharacterState::Interacting || State == CharacterState::Dead || !fight || !animator)
        return;
    const bool byHimself = object->Get<HeroAutoPlay>()->AutoFlag();
    Object* target = fight->enemyTarget.Get();
    const bool inReach = fight->EnemyInReach();
    lookAtTarget_ = inReach ? target : nullptr;
    if (fight->AttackFlag() && !byHimself && !target)
        fight->WaitForNext();
    if (!fight->AttackFlag()) {
        hitPerformed = true;
        animator->SetBool("Attacking", false);
        return;
    }
    const bool leaves = !byHimself && fight->IsSteeredAway();
    // Steered away, he just goes idle. If the target only slipped out of reach, GoOn is called as
    // well, after the state has changed.
    if (leaves || (!byHimself && target && !inReach)) { // or it went away: after it
        animator->SetBool("Attacking", false);
        ChangeState(CharacterState::Idle);
        if (!leaves)
            fight->GoOn();
        return;
    }
    // Playing by himself, he ends the fight when the enemy is out of reach, gone or dead, and the
    // check below then starts no new blow.
    if (byHimself && (!inReach || !fight->enemyTargetCharacterController ||
                      fight->enemyTargetCharacterController->IsDead())) {
        fight->StopAttack();
        hitPerformed = true;
        animator->SetBool("Attacking", false);
    }
    constexpr int rifle = 8; // its clip goes on by itself
    if (fight->AttackFlag() && currentWeaponType.FirstType != rifle &&
        !AvailableAttackAnimations(currentWeaponType).empty())
        StrikeAtRandom();
}

void PlayerMovementController::PauseAtHit() {
    // A second hit during the pause changes nothing, so no two timers overlap, and any other speed
    // set elsewhere is not overwritten.
    if (!animator || animator->speed != 1)
        return;
    animator->speed = 0.05f;
    CallLater([this] { animator->speed = 1; }, 0.06f);
}

} // namespace game
