/*
 * Plays a short scene when the hero walks up to the turret boss, then starts the fight. The
 * trigger launches one coroutine, Show, which halts the hero, holds the infected, hides the HUD
 * and times the boss's steps. Meanwhile OnUpdate moves the camera between from_ and to_ at the
 * speed that Show sets, and cuts the scene short if the hero dies. Both endings, and destruction
 * midway, go through GiveBack, which returns what the scene took.
 */
#include "enemies/turret_boss/turret_boss_encounter.hpp"

#include "core/the_hero.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/follow_target.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "locations/turret_power.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TurretBossEncounter)

static constexpr StoredValue<bool> kTurretBossDead{"TurretBossDead"};

void TurretBossEncounter::OnCreate() {
    // Both values are read just once, so a later change in storage counts from the next time this
    // component is created.
    StartBattle = kStartTurretBossBattle.Get();
    BossDead = kTurretBossDead.Get();
}

// A battle that is under way goes on by itself.
void TurretBossEncounter::OnTriggerEnter(Collider& other) {
    if (!Boss)
        Boss = TurretBossCharacterController::Instance;
    if (other.object->Tag() != "Player" || !StartBattle || BossDead || shown_ || !Boss ||
        Boss->EncounterState() != TurretBossCharacterController::Idle)
        return;
    // Not reset anywhere, so the scene plays at most once in the life of this component.
    shown_ = true;
    battleEncounter = StartRoutine(Show());
}

// Unseen he would go on into danger: sentries shoot all the same.
static void HaltHero() {
    auto* legs = TheHero::Get<PlayerMovementController>();
    if (!legs)
        return;
    TheHero::Get<HeroAutoPlay>()->DisableAuto();
    Input::LetGo(); // of the stick, or of the key that he walks by
    if (legs->State == CharacterState::Moving) {
        TheHero::Get<HeroWork>()->StopMovingToInteractable();
        legs->Stop();
    }
}

Routine TurretBossEncounter::Show() {
    showing_ = true;
    HaltHero();
    HoldInfected();
    ShowHud(false);
    if (MainCamera) {
        const auto* follow = MainCamera->Get<FollowTarget>();
        from_ = MainCamera->transform.Position();
        // With a follow offset of (0, 8, -8) the camera stops at (0, 6, -6) from the boss: the
        // usual angle, a quarter closer.
        to_ = Boss->object->transform.Position() + (follow ? follow->offset * 0.75f : Vec3(0, 8, -7));
        if (auto* following = MainCamera->Get<FollowTarget>())
            following->SetEnabled(false);
    }
    // The way is 1 long, so this speed covers it in just the 1.8 seconds waited next; the -1
    // further down brings the camera back in one second.
    speed_ = 1 / 1.8f;
    co_await Seconds{1.8f};
    Boss->OpenTurretBase();
    co_await Seconds{3};
    Boss->ShowTurret();
    Boss->PreWarmBossBattle();
    co_await Seconds{6};
    speed_ = -1;
    co_await Seconds{1};
    // The player has control again three seconds before the fight. From here on OnUpdate no longer
    // looks for his death, and the routine runs to its end.
    GiveBack();
    co_await Seconds{3};
    Boss->StartBossBattle();
}

void TurretBossEncounter::OnUpdate() {
    if (!showing_)
        return;
    if (MainCamera && speed_ != 0) {
        // The clamp lets the camera rest at either end while the routine waits. The curve below
        // eases it in and out: a part of 0.25 gives 0.16 of the way, 0.5 gives 0.5.
        part_ = std::clamp(part_ + speed_ * Time().delta, 0.f, 1.f);
        MainCamera->transform.SetPosition(glm::mix(from_, to_, part_ * part_ * (3 - 2 * part_)));
    }
    const auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
    if (!hero || !hero->IsDead())
        return;
    // The routine must stop first, or it would go on to open the base and start the battle a
    // second time.
    battleEncounter.Stop(); // he has to see that he is dead, and what he can do about it
    GiveBack();
    Boss->OpenTurretBase();
    Boss->ShowTurret();
    Boss->StartBossBattle();
}

void TurretBossEncounter::ShowHud(bool shown) {
    if (auto* hud = Canvas ? Canvas->Get<rt::Canvas>() : nullptr)
        hud->SetEnabled(shown);
}

void TurretBossEncounter::HoldInfected() {
    for (EnemyMovementController* one : FindAll<EnemyMovementController>()) {
        // One that was already disabled is left out of held_, so GiveBack does not wake it by
        // mistake.
        if (one->State == CharacterState::Dead || !one->Enabled())
            continue;
        one->CloseRangeAttack(false);
        one->ChangeState(CharacterState::Idle);
        one->SetEnabled(false);
        held_.emplace_back(one);
    }
}

void TurretBossEncounter::GiveBack() {
    showing_ = false;
    ShowHud(true);
    if (auto* following = MainCamera ? MainCamera->Get<FollowTarget>() : nullptr)
        following->SetEnabled(true);
    // Emptying held_ in the same step means that a second call enables nobody again.
    for (const auto& one : std::exchange(held_, {}))
        if (one)
            one->SetEnabled(true);
}

void TurretBossEncounter::OnDestroy() {
    if (showing_)
        GiveBack();
}

} // namespace game
