/*
 * Runs a stationary turret that looks for the hero each frame, turns its head to him and fires one
 * shot at a time. Fire is a coroutine that flies the bullet, deals the damage and then waits, with
 * isShooting keeping OnUpdate from starting another. Die takes the turret out of the location's
 * enemies, breaks it and announces it through Destroyed.
 */
#include "enemies/turret_boss/turret_controller.hpp"

#include "characters/creature_name.hpp"
#include "characters/hunted.hpp"
#include "characters/lose_health.hpp"
#include "core/the_hero.hpp"
#include "locations/location_settings.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/navigation/navigation.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TurretController)

std::string TurretController::Name() const {
    return CreatureName(LocalizationNameKey);
}

void TurretController::OnStart() {
    BaseCharacterController::OnStart();
    AudioSettings::Instance().SetMixerSound(TurretAudioSource.Get());
    StartRoutine(StationaryCalculateDistanceToPlayer());
}

bool TurretController::SeesHero() const {
    const auto* hero = Hunted::Instance.Get();
    if (isDestroed || !hero || hero->IsDead())
        return false;
    const Vec3 here = object->transform.Position(), there = hero->object->transform.Position();
    constexpr float foot = 1; // metres around it where nobody can walk
    const float way = glm::distance(here, there);
    // The line is tested from the hero to a point one metre short of the turret: at 5 metres the
    // fraction is 0.2. Within that metre the test is skipped, which also keeps the fraction from
    // passing 1 and the division from meeting zero.
    return way < TargetingDistance && (way <= foot || WalkableLine(there, glm::mix(here, there, foot / way)));
}

void TurretController::OnUpdate() {
    const bool sees = SeesHero();
    // Told before the early return, so that frames without sight count too.
    hunter.Count(sees);
    if (!sees)
        return;
    const Vec3 here = object->transform.Position(), there = TheHero::object->transform.Position();
    if (TurretHead && glm::distance(here, there) > 0.1f)
        TurretHead->transform.SetRotation(LookRotation({there.x - here.x, 0, there.z - here.z}));
    if (!isShooting)
        StartRoutine(Fire());
}

Routine TurretController::Fire() {
    isShooting = true;
    Hunted::ShotAt(*object);
    const Ref<Object> flash = ShowShot();
    Ref<Object> bullet;
    if (TurretBullet && ShootEffectPosition)
        bullet = &Instantiate(*TurretBullet, ShootEffectPosition.Get());
    const Vec3 muzzle = (ShootEffectPosition ? ShootEffectPosition.Get() : object)->transform.Position();
    // A BulletSpeed of 10 makes the flight last a tenth of a second, whatever the distance. The
    // target is read anew each frame, so the bullet bends after a running hero.
    for (float t = 0; t < 1; t += Time().delta * BulletSpeed) {
        if (bullet && TheHero::object) {
            Vec3 place = glm::mix(muzzle, TheHero::object->transform.Position(), t);
            place.y = muzzle.y;
            bullet->transform.SetPosition(place);
        }
        co_await NextFrame{};
    }
    Destroy(flash.Get());
    Destroy(bullet.Get());
    // Looked up again after the flight, since he may have died or gone. Sight is not asked again:
    // cover reached after the shot does not help him.
    if (auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
        hero && !hero->IsDead())
        hero->TakeDamage({TurretDamage, DamageType::Shoot, Name(), object});
    co_await Seconds{1};
    isShooting = false;
}

int TurretController::TakeDamage(const DamageInfo& damageInfo) {
    return isDestroed ? 0 : LoseHealth(*this, damageInfo.damage);
}

void TurretController::Die() {
    // A second call ends here, so Destroyed is sent once.
    if (std::exchange(isDestroed, true))
        return;
    // TurretDefenseController picks its targets from this list.
    if (LocationSettings::Instance)
        std::erase(LocationSettings::Instance->EnemyBaseControllers, Ref<BaseCharacterController>(this));
    StopDead();
    Break();
    // IsDead goes by isDestroed and not by Health, so full health does not bring the turret back
    // now.
    Health = StartHealth;
    Destroyed(LocalizationNameKey);
}

} // namespace game
