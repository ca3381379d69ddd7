/*
 * Runs a turret that guards a narrow sector in front of its mount. When the shot timer has run
 * out, OnUpdate takes the first living enemy of the location's list that Covers accepts, and
 * ShootAt turns the head to it and deals the damage at once, without a bullet. With no target the
 * head swings slowly back to the middle. The object's tag decides the side: "Turret" leaves it
 * among the enemies, any other takes it off their list and makes the hero the owner of its shots.
 */
#include "enemies/turret_defense_controller.hpp"

#include "characters/base_movement_controller.hpp"
#include "characters/lose_health.hpp"
#include "core/the_hero.hpp"
#include "locations/location_settings.hpp"
#include "runtime/audio/audio.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

// Every character has one.
class TurretMovementController : public BaseMovementController {
public:
    // The empty body keeps the base class from moving anything.
    void OnUpdate() override {}
    DESCRIBE(TurretMovementController, (BaseMovementController))
};

REGISTER_COMPONENT(TurretDefenseController)
REGISTER_COMPONENT(TurretMovementController)

void TurretDefenseController::OnCreate() {
    BaseCharacterController::OnCreate();
    SetStartHealth();
}

void TurretDefenseController::OnStart() {
    BaseCharacterController::OnStart();
    if (object->Tag() == "Turret")
        StartRoutine(StationaryCalculateDistanceToPlayer());
    else if (LocationSettings::Instance)
        std::erase(LocationSettings::Instance->EnemyBaseControllers, Ref<BaseCharacterController>(this));
    AudioSettings::Instance().SetMixerSound(TurretAudioSource.Get());
}

// Measured against the mount and not the head, whose own turning would change the answer. A point
// 3 metres ahead and 3 to the right gives 45. TurretHead must be set; Covers checks that before it
// calls.
float TurretDefenseController::TurnTo(Vec3 point) const {
    const Transform& stand = TurretHead->Parent() ? TurretHead->Parent()->transform : object->transform;
    const Vec3 way = point - TurretHead->transform.Position();
    return glm::degrees(std::atan2(glm::dot(way, stand.Right()), glm::dot(way, stand.Forward())));
}

bool TurretDefenseController::Covers(Vec3 there) const {
    return TurretHead && !isDestroyed &&
           glm::distance(TurretHead->transform.Position(), there) <= static_cast<float>(TargetingDistance) &&
           std::abs(TurnTo(there)) < halfAngle;
}

BaseCharacterController* TurretDefenseController::FindCurrentTarget() const {
    if (!LocationSettings::Instance)
        return nullptr;
    // The order of the list decides, not the distance.
    for (const auto& listed : LocationSettings::Instance->EnemyBaseControllers) {
        BaseCharacterController* enemy = listed.Get();
        if (!enemy || enemy == this || enemy->IsDead() || enemy->Health <= 0)
            continue;
        if (Covers(enemy->object->transform.Position()))
            return enemy;
    }
    return nullptr;
}

void TurretDefenseController::ShootAt(BaseCharacterController& target) {
    aim_ = TurnTo(target.object->transform.Position());
    TurretHead->transform.SetLocalRotation(FromYaw(aim_));
    // The flash is gone by the time the next shot can come.
    Destroy(ShowShot(), shootSpeed);
    const Object* owner = object->Tag() == "Turret" ? object : TheHero::object.Get();
    target.TakeDamage({TurretDamage, DamageType::Shoot, Name(), owner}); // may end the turret too
}

void TurretDefenseController::OnUpdate() {
    if (isDestroyed)
        return;
    // Without a target the timer stays below zero, so the search runs each frame and a newcomer is
    // shot at immediately.
    untilShot_ -= Time().delta;
    if (untilShot_ <= 0) {
        currentTarget = FindCurrentTarget();
        if (currentTarget) {
            untilShot_ = shootSpeed;
            return ShootAt(*currentTarget);
        }
    }
    // Between two shots the target is kept, and the head stays on it.
    if (currentTarget || aim_ == 0)
        return;
    // Back to rest.
    const float step = 60 * Time().delta;
    // At a step of 6 degrees, an aim of 20 goes to 14, 8, 2 and then exactly 0, which the test
    // above needs in order to stop.
    aim_ = std::abs(aim_) < step ? 0 : aim_ - std::copysign(step, aim_);
    TurretHead->transform.SetLocalRotation(FromYaw(aim_));
}

int TurretDefenseController::TakeDamage(const DamageInfo& damageInfo) {
    return isDestroyed ? 0 : LoseHealth(*this, damageInfo.damage);
}

void TurretDefenseController::Die() {
    isDestroyed = true;
    Health = 0;
    Break();
}

} // namespace game
