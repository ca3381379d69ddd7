#include "enemies/additional_controller_zombie_wave.hpp"

#include "characters/hunted.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/special_attack_controller.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(AdditionalControllerZombieWave)

static constexpr float kWallSpeed = 0.3f; // metres a second, while it breaks through

void AdditionalControllerZombieWave::OnStart() {
    shouldReturnToStart = false;
    tmpSpeed = Random::Float(0.7f, 1.1f);
    if (animator)
        animator->speed = tmpSpeed;
    if (const auto* control = ZombieWaveControl::Instance.Get())
        _curentPos = control->tmpPointDirection;
    lookedAt_ = object->transform.Position();
}

void AdditionalControllerZombieWave::OnDestroy() {
    if (ZombieWaveControl::Instance)
        ZombieWaveControl::Instance->ClearListEnemies(object);
}

void AdditionalControllerZombieWave::ChangeState(CharacterState newState) {
    const bool dies = newState == CharacterState::Dead && State != CharacterState::Dead;
    EnemyMovementController::ChangeState(newState);
    if (dies && ZombieWaveControl::Instance)
        ZombieWaveControl::Instance->ClearListEnemies(object);
}

void AdditionalControllerZombieWave::DestroyEnemies() {
    if (navAgent)
        navAgent->SetEnabled(false);
    if (ZombieWaveControl::Instance)
        ZombieWaveControl::Instance->ClearListEnemies(object);
    Destroy(object);
}

void AdditionalControllerZombieWave::OnUpdate() {
    EnemyMovementController::OnUpdate();
    if (State == CharacterState::Dead || object->Dying())
        return;
    constexpr float arrived = 5, outOfSight = 20, farFromHero = 50; // metres
    const float left = glm::distance(object->transform.Position(), _curentPos);
    if (left <= arrived ||
        (left <= outOfSight && distanceToPlayer > farFromHero && State != CharacterState::Attacking))
        return DestroyEnemies();

    const auto* hero = Hunted::Instance.Get();
    const bool near = hero && !hero->IsDead() && distanceToPlayer <= SearchRange && SeesHero();
    if (State != CharacterState::Attacking) {
        isHunting = near && characterController->isPathToPlayerAvailable() && MoveToPlayer(0.1f);
        if (near && !isHunting) { // walls stand between: through them
            const Vec3 he = hero->object->transform.Position();
            WalkStraight(he, he - object->transform.Position());
        } else {
            MovingZombies(_curentPos);
        }
    }
    CollideWithWall();
    if (!navAgent)
        return;
    navAgent->speed = triggered() ? kWallSpeed : tmpSpeed;
    navAgent->radius = isHunting ? 0.42f : 0.3f; // side by side round the hero, closer on the march
}

// The target lies on the far side of the world's origin, so the direction from there is the way across the
// base.
void AdditionalControllerZombieWave::MovingZombies(Vec3 target) {
    if (target == Vec3(0) || State == CharacterState::Attacking || State == CharacterState::Dead || isHunting)
        return;
    if (heading_ == Vec3(0)) {
        const auto goal = NearestWalkable(target, 1);
        if (!goal) {
            Log::Warning("path invalid");
            _curentPos = Vec3(0); // it stays and hunts whoever comes near
            return;
        }
        heading_ = *goal;
    }
    // Once the base lies behind it, it makes for the target itself: not all have come through its middle.
    constexpr float behind = 15; // metres
    const Vec3 here = object->transform.Position();
    const bool past = glm::dot(here, glm::normalize(heading_)) > behind;
    WalkStraight(heading_, past ? heading_ - here : heading_);
}

void AdditionalControllerZombieWave::WalkStraight(Vec3 goal, Vec3 way) {
    ChangeState(CharacterState::Moving);
    if (!GoesRound(goal))
        Move(way);
}

// Held up by what nobody built and nobody can break, it looks for a way round and keeps to it for a while,
// each time for longer.
bool AdditionalControllerZombieWave::GoesRound(Vec3 goal) {
    constexpr float every = 1.5f, little = 0.4f; // seconds; metres in that time
    untilLook_ -= Time().delta;
    untilStraight_ -= Time().delta;
    const Vec3 here = object->transform.Position();
    if (untilLook_ <= 0) {
        untilLook_ = every;
        const bool heldUp = !triggered() && glm::distance(here, std::exchange(lookedAt_, here)) < little;
        const Path way = heldUp && untilStraight_ <= 0 ? FindPath(here, goal) : Path{};
        if (way.status == PathStatus::Complete) {
            WalkAlong(way, goal, 0.1f);
            aside_ = Vec3(0);
            untilStraight_ = detour_ *= 2;
        } else if (heldUp) { // on that way too, or shut in: somewhere it will get through
            aside_ = FromYaw(Random::Float(0, 360)) * kForward;
            untilStraight_ = every;
        }
    }
    if (untilStraight_ > 0 && aside_ != Vec3(0))
        Move(aside_);
    return untilStraight_ > 0;
}

// --- what the player has built

void AdditionalControllerZombieWave::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player")
        isPlayer = true;
    else if (other.object->Tag() == "Destructible" && State != CharacterState::Dead)
        touched_.emplace_back(other.object);
}

void AdditionalControllerZombieWave::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player")
        isPlayer = false;
    else
        std::erase(touched_, Ref<Object>(other.object));
}

void AdditionalControllerZombieWave::CollideWithWall() {
    untilBlow_ -= Time().delta;
    const bool before = triggered();
    std::erase_if(touched_, [](const Ref<Object>& part) { return !part || !part->Active(); });
    while (triggered() && untilBlow_ <= 0) {
        if (!HitOnWall(*touched_.back(), wallDamage)) {
            touched_.pop_back(); // a ruin, or nothing that breaks
            continue;
        }
        untilBlow_ = wallBlowEvery;
        CloseRangeAttack(true);
        if (enemyAudioController)
            enemyAudioController->PlayAtack();
    }
    if (before && !triggered())
        CloseRangeAttack(false);
}

} // namespace game
