#include "hero/hero_fight.hpp"

#include "characters/damage_info.hpp"
#include "characters/gunman.hpp"
#include "characters/hunted.hpp"
#include "characters/prey.hpp"
#include "characters/ragdoll_die.hpp"
#include "characters/resource_controller.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/inventory_window.hpp"
#include "locations/doors/shut_between.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <tuple>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroFight)

void HeroFight::OnCreate() {
    PlayerMovementController::Steered.Add(*this, [this] {
        // The key by which he came may still be down: it counts once the blow has ended.
        if (object->Get<PlayerMovementController>()->State != CharacterState::Attacking)
            StopMovingToEnemy();
    });
}

// --- whom: while he is hunted, game comes last; who can be hit from here comes first, then the one with the
// shortest way to him

// Held on after a kill the button means those who come at him: it wakes nobody and chases no game.
bool HeroFight::GoesOnAgainst(BaseCharacterController& enemy) const {
    return !hasKilled_ || state_ == State::Rests || object->Get<HeroAutoPlay>()->AutoFlag() ||
           enemy.MovementController()->isHunting;
}

void HeroFight::DropEnemy() {
    if (enemyTargetCharacterController)
        ResourceController::Mark(enemyTargetCharacterController->GetResourceController(), false);
    enemyTarget = nullptr;
    enemyTargetCharacterController = nullptr;
}

bool HeroFight::IsNear(const BaseCharacterController& enemy) const {
    constexpr float inView = 20; // metres: whom the player points at, or who shoots at him
    const bool meant = &enemy == meant_.Get(), hunts = enemy.hunter.Hunts();
    const Gunman* gunman = hunts ? enemy.object->Get<Gunman>() : nullptr;
    const bool shoots = gunman && gunman->ShotRange() > 0; // the others come to him
    const float range = std::max(
        {targetSearchRange, object->Get<HeroWeapon>()->currentWeaponRange, meant || shoots ? inView : 0});
    // At exactly 0 its way is not known yet. Whom he can hit over a fence is near, however long the way
    // round, and also if there is none.
    return (enemy.DistanceToPlayer <= range || ((meant || hunts || AttackFlag()) && InReach(enemy))) &&
           enemy.DistanceToPlayer != 0 && std::ranges::find(EnemyTag, enemy.object->Tag()) != EnemyTag.end();
}

void HeroFight::FindEnemy() {
    if (object->Get<PlayerMovementController>()->State == CharacterState::Attacking && !AttackFlag())
        return;
    auto& enemies = LocationSettings::Instance->EnemyBaseControllers;
    std::erase_if(enemies, [](auto& enemy) {
        return !enemy || !enemy->MovementController() ||
               enemy->MovementController()->State == CharacterState::Dead;
    });
    const float reach = object->Get<HeroWeapon>()->currentWeaponRange;
    const bool hunted = object->Get<Hunted>()->HuntingEnemiesCount > 0,
               byHimself = object->Get<HeroAutoPlay>()->AutoFlag();
    const auto rank = [&](const BaseCharacterController& enemy) {
        return std::tuple(&enemy != meant_.Get(), hunted && enemy.object->Get<Prey>() != nullptr,
                          !InReach(enemy), enemy.DistanceToPlayer);
    };
    BaseCharacterController* closest = nullptr;
    std::tuple<bool, bool, bool, float> best;
    for (const auto& listed : enemies) {
        BaseCharacterController& enemy = *listed;
        if (!IsNear(enemy) || !GoesOnAgainst(enemy) ||
            (byHimself && !enemy.MovementController()->Enabled())) // on watch: nobody wakes him unasked
            continue;
        if (const auto its = rank(enemy); !closest || its < best) {
            closest = &enemy;
            best = its;
        }
    }
    if (closest != enemyTargetCharacterController.Get())
        DropEnemy();
    const bool near = closest && (closest->DistanceToPlayer < std::max(7.5f, reach) || InReach(*closest));
    EnemySeen({closest, near});
    TheHero::opponent = near ? closest->object : nullptr;
    if (!closest)
        return;
    enemyTarget = closest->object;
    enemyTargetCharacterController = closest;
    ResourceController::Mark(closest->GetResourceController(), true);
}

bool HeroFight::EnemyLives() const {
    return enemyTarget && enemyTargetCharacterController && !enemyTargetCharacterController->IsDead();
}

static bool IsHiddenFrom(Vec3 here, const BaseCharacterController& enemy) {
    const Vec3 there = enemy.object->transform.Position();
    const float distance = glm::distance(here, there);
    if (distance < 0.01f)
        return false;
    const auto wall = CastRay(here + kUp * 1.5f, (there - here) / distance, distance, kGivesCover);
    return (wall && wall->collider->object->GetInParents<BaseCharacterController>() != &enemy) ||
           ShutBetween(here, there);
}

bool HeroFight::IsHidden(const BaseCharacterController& enemy) const {
    return IsHiddenFrom(object->transform.Position(), enemy);
}

bool HeroFight::InReach(const BaseCharacterController& enemy, float leaning) const {
    return glm::distance(object->transform.Position(), enemy.object->transform.Position()) <
               object->Get<HeroWeapon>()->currentWeaponRange + leaning &&
           !IsHidden(enemy);
}

bool HeroFight::EnemyInReach() const {
    return EnemyLives() && InReach(*enemyTargetCharacterController);
}

// Where to strike the enemy in reach from: sent to him, he doesn't stop where a beam will burn him. Who
// steers him takes that upon himself.
Vec3 HeroFight::BesideBeams() const {
    const Vec3 here = object->transform.Position(), there = enemyTarget->transform.Position();
    if (object->Get<PlayerMovementController>()->SteeredTo() != Vec3(0) || !IsHurtAt(here))
        return here;
    constexpr float toSpare = 0.2f; // metres
    const float reach = object->Get<HeroWeapon>()->currentWeaponRange - toSpare;
    return BesideStrokes(here, [&](Vec3 place) {
        return glm::distance(place, there) < reach && !IsHiddenFrom(place, *enemyTargetCharacterController);
    });
}

// --- the button

void HeroFight::Attack(bool attackFlag, bool disableAuto) {
    const auto comesFirst = [this](const auto& enemy) { // whom the player has tapped is out of reach
        return enemy && !enemy->IsDead() && IsNear(*enemy) &&
               (InReach(*enemy) || enemy->DistanceToPlayer < meant_->DistanceToPlayer);
    };
    if (meant_ && !InReach(*meant_) &&
        std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, comesFirst))
        meant_ = nullptr;
    Begin(attackFlag, disableAuto);
    constexpr float soon = 1; // second
    if (IsMovingToAttack() && object->Get<PlayerMovementController>()->SteeredTo() != Vec3(0))
        pressedUntil_ = Time().now + soon;
}

bool HeroFight::StrikeAt(BaseCharacterController& enemy) {
    meant_ = enemy;
    if (enemy.IsDead() || !IsNear(enemy)) {
        meant_ = nullptr;
        return false;
    }
    hasKilled_ = false;
    FindEnemy();
    Begin(true, true);
    StopAttack();
    return true;
}

void HeroFight::Begin(bool attackFlag, bool disableAuto) {
    auto& movement = *object->Get<PlayerMovementController>();
    auto& byHimself = *object->Get<HeroAutoPlay>();
    if (Visitor::IsArriving || movement.IsDead())
        return;
    hasKilled_ = strikesBack_ = false;
    movement.EndStroke();
    const State told = attackFlag ? State::Striking : State::Rests;
    auto& work = *object->Get<HeroWork>();
    work.StopMovingToInteractable();
    if (disableAuto)
        byHimself.DisableAuto();
    if (movement.State == CharacterState::Attacking) {
        if (!byHimself.AutoFlag())
            state_ = told;
        return;
    }
    if (movement.State == CharacterState::Interacting) { // first he ends the stroke
        if (attackFlag && !byHimself.AutoFlag())
            state_ = State::Coming;
        return work.StopInteract();
    }
    if (!byHimself.AutoFlag())
        state_ = told;
    else if (movement.isSneaking)
        movement.Sneak();
    object->Get<HeroWeapon>()->Show(true);
    FindEnemy(); // a sleeper beyond a fence counts from now on
    GoOn();
}

void HeroFight::WaitForNext() {
    if (hasKilled_)
        state_ = State::Waiting;
}

// The player takes him elsewhere, or there is nobody yet.
bool HeroFight::IsSteeredAway() const {
    const Vec3 steered = object->Get<PlayerMovementController>()->SteeredTo();
    return steered != Vec3(0) && (!enemyTarget || glm::dot(steered, enemyTarget->transform.Position() -
                                                                        object->transform.Position()) <= 0);
}

// The button is held, and he may strike again: he stands, or is steered up to somebody.
bool HeroFight::IsFree() const {
    const auto& movement = *object->Get<PlayerMovementController>();
    return movement.SteeredTo() == Vec3(0) ? movement.State == CharacterState::Idle
                                           : !movement.IsBusy() && !IsSteeredAway() && EnemyInReach();
}

void HeroFight::Follow() {
    if ((state_ == State::Waiting || state_ == State::Striking) && enemyTarget && IsFree()) {
        state_ = State::Striking;
        return GoOn();
    }
    if (state_ == State::Rests && Time().now < pressedUntil_ && enemyTarget && IsFree()) {
        Begin(true, true);
        return StopAttack();
    }
    if (state_ == State::Rests && object->Get<PlayerMovementController>()->State == CharacterState::Idle &&
        enemyTargetCharacterController.Get() == meant_.Get() && EnemyInReach()) {
        StrikeAt(*meant_);
        return;
    }
    if (!IsMovingToAttack() || object->Get<PlayerMovementController>()->State == CharacterState::Interacting)
        return;
    if (enemyTarget)
        return GoOn();
    StopMovingToEnemy();
    object->Get<PlayerMovementController>()->Stop();
}

void HeroFight::GoOn() {
    auto& movement = *object->Get<PlayerMovementController>();
    auto* agent = object->Get<NavAgent>();
    const bool byHimself = object->Get<HeroAutoPlay>()->AutoFlag();
    if (!EnemyLives())
        return Strike(nullptr);
    const Vec3 here = object->transform.Position(), there = enemyTarget->transform.Position();
    const bool inReach = EnemyInReach();
    const Vec3 ground = inReach ? BesideBeams() : here;
    const bool leavesBeams = ground != here;
    if (inReach && !leavesBeams) {
        if (agent)
            agent->avoidance = Avoidance::Low;
        if (!IsMovingToAttack())
            state_ = State::Striking;
        return Strike(enemyTarget.Get());
    }
    if (byHimself)
        state_ = State::Rests;

    const auto goal = leavesBeams ? std::optional(ground)
                                  : NearestWalkable(there + glm::normalize(here - there) * 0.1f, 1.2f);
    // On the way already: a new path for each step of the enemy, or in each frame, would only make him
    // stumble.
    const bool comes =
        IsMovingToAttack() || (byHimself && agent && agent->HasPath() &&
                               glm::distance(agent->CurrentPath().corners.back(), chaseGoal_) < 0.1f);
    if (goal && comes && movement.State == CharacterState::Moving && glm::distance(*goal, chaseGoal_) < 0.4f)
        return;
    // He can't walk up to the middle of what stands rooted there, so he has to come nearer to its edge.
    const float edge = goal ? std::max(0.f, glm::distance(*goal, there) - 0.2f) : 0;
    const float reach = object->Get<HeroWeapon>()->currentWeaponRange - edge;
    constexpr float roundTheCorner = 0.3f; // metres: to whom a wall hides he isn't near yet
    const float stop = leavesBeams                                 ? 0.1f
                       : IsHidden(*enemyTargetCharacterController) ? roundTheCorner
                                                                   : std::clamp(reach - 0.3f, 0.5f, 2.f);
    if (goal && movement.MoveTo(*goal, stop)) {
        if (agent)
            agent->avoidance = Avoidance::None;
        chaseGoal_ = *goal;
        if (!byHimself && !IsMovingToAttack()) // by himself he comes here each frame
            state_ = State::Coming;
    } else if (inReach || !byHimself) {
        Strike(inReach ? enemyTarget.Get() : nullptr);
    }
}

void HeroFight::Strike(Object* target) {
    auto& movement = *object->Get<PlayerMovementController>();
    pressedUntil_ = 0;
    movement.Stop();
    Arrive();
    movement.Attack(target, false);
}

void HeroFight::StopAttack() {
    state_ = IsMovingToAttack() ? State::ComingForOne : State::Rests;
}

void HeroFight::StopMovingToEnemy() {
    meant_ = nullptr;
    Arrive();
}

void HeroFight::Arrive() {
    if (IsMovingToAttack())
        state_ = state_ == State::Coming ? State::Striking : State::Rests;
}

void HeroFight::StopAll() {
    DropEnemy();
    pressedUntil_ = 0;
    meant_ = nullptr;
    state_ = State::Rests;
    object->Get<HeroWeapon>()->Relax();
    if (auto* animator = object->Get<Animator>()) {
        PlayerMovementController::ResetAttackTriggers(*animator);
        animator->SetBool("Attacking", false);
    }
}

void HeroFight::StrikeBack() {
    const auto canStrike = [this] {
        // Some bite from farther away than his weapon reaches; a shot ends where his gun does.
        const bool shoots = object->Get<HeroWeapon>()->currentWeaponType == HeroWeapon::WeaponType::Range;
        const float leaning = shoots ? 0 : 0.5f; // metres
        return EnemyLives() && InReach(*enemyTargetCharacterController, leaning);
    };
    const CharacterState state = object->Get<PlayerMovementController>()->State;
    const auto* agent = object->Get<NavAgent>();
    const bool stands = state == CharacterState::Idle || // or waits before a danger on his way
                        (state == CharacterState::Moving && agent && agent->Stopped());
    const bool held = state_ == State::Striking || state_ == State::Waiting; // then he strikes anyhow
    if (!stands || held || object->Get<HeroAutoPlay>()->AutoFlag() || Visitor::IsArriving)
        return;
    if (!IsMovingToAttack() && !canStrike()) { // whom the player has tapped is not the one who bites
        meant_ = nullptr;
        FindEnemy();
    }
    if (!canStrike())
        return;
    Begin(true, false);
    if (IsMovingToAttack() && canStrike())
        Strike(enemyTarget.Get()); // from where he stands
    StopAttack();
    strikesBack_ = true;
}

// --- the blow

void HeroFight::StrikeAtEnemy(DamageType type, int damage) {
    BaseCharacterController& enemy = *enemyTargetCharacterController;
    enemy.TakeDamage({damage, type, "Player", object});
    hasKilled_ = hasKilled_ || enemy.IsDead();
    EnemySeen({&enemy, true});
    object->Get<HeroWeapon>()->ChangeDurabilityWeapon();
}

void HeroFight::Hit() {
    auto& movement = *object->Get<PlayerMovementController>();
    auto& weapon = *object->Get<HeroWeapon>();
    if (movement.State == CharacterState::Interacting)
        return; // the tool's
    const bool unseen = movement.isSneaking && object->Get<Hunted>()->HuntingEnemiesCount == 0;
    if (movement.isSneaking)
        movement.Sneak();
    constexpr float aside = 1.5f; // metres: so far it steps back from a blow in vain
    const bool strikes = movement.State == CharacterState::Attacking && EnemyLives() &&
                         InReach(*enemyTargetCharacterController, aside);
    if (strikes) {
        const float melee =
            weapon.currentWeaponType == HeroWeapon::WeaponType::Melee ? weapon.meleeDamageMultiplayer : 1;
        StrikeAtEnemy(DamageType::Hit,
                      RoundHalfEven(static_cast<double>(static_cast<float>(weapon.currentWeaponDamage) *
                                                        melee * (unseen ? 3.f : 1.f))));
        movement.PauseAtHit();
    }
    weapon.OnHit(strikes);
}

// Whoever the player may mean with a shot.
bool HeroFight::SeesSomebody() const {
    constexpr float onScreen = 12; // metres
    return std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [this](const auto& enemy) {
        return enemy && !enemy->IsDead() &&
               glm::distance(object->transform.Position(), enemy->object->transform.Position()) < onScreen &&
               !IsHidden(*enemy);
    });
}

void HeroFight::Shoot() {
    auto& movement = *object->Get<PlayerMovementController>();
    auto& weapon = *object->Get<HeroWeapon>();
    if (movement.isSneaking)
        movement.Sneak();
    if (Hunted::IsInvisibleGenomActive && InventoryWindow::Instance)
        InventoryWindow::Instance->StopInvisibleGenomTimer();
    weapon.HitAtEnemy();
    constexpr float chest = 1.2f, ahead = 9; // without an enemy: a good way ahead
    const Vec3 here = object->transform.Position();
    const Vec3 aim =
        enemyTarget ? enemyTarget->transform.Position() : here + object->transform.Forward() * ahead;
    FireTrail(weapon.currentWeaponGO.Get(), aim + kUp * chest);
    if (movement.State == CharacterState::Attacking && EnemyLives() &&
        !IsHidden(*enemyTargetCharacterController) &&
        glm::distance(enemyTarget->transform.Position(), here) <= weapon.currentWeaponRange + 0.1f)
        StrikeAtEnemy(DamageType::Shoot, weapon.currentWeaponDamage);
    else if (!enemyTarget && !hasKilled_ && SeesSomebody() &&
             std::exchange(toldOfReach_, weapon.currentWeaponID) != weapon.currentWeaponID)
        News::Urgent(Locale::TextOr("HUD/OutOfReach", "I can't hit them from here"));
}

} // namespace game
