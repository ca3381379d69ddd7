/*
 * Runs a rooted enemy that puffs harmful clouds, and a queen that only animates. OnUpdate starts
 * one shot at a time while the hero is near and alive; the routine swells, bursts, rests and then
 * clears isShooting for the next. DeadBody serves both a fresh death and a plant already dead at
 * the start, while Die adds blood, sound and messages for the fresh one.
 */
#include "enemies/spore_plant_controller.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/creature_name.hpp"
#include "characters/hunted.hpp"
#include "characters/lose_health.hpp"
#include "characters/resource_controller.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "effects/map_marker.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SporePlantController)
REGISTER_COMPONENT(QueenController)

std::string SporePlantController::Name() const {
    return CreatureName(LocalizationNameKey);
}

void SporePlantController::OnStart() {
    BaseCharacterController::OnStart();
    if (bloodFX)
        bloodFX->SetActive(false);
    if (Health <= 0)
        return DeadBody(); // killed on an earlier visit
    if (navObstacle)
        navObstacle->SetEnabled(true);
    StartRoutine(StationaryCalculateDistanceToPlayer());
}

void SporePlantController::DeadBody() {
    // Set before the rest, and it is what keeps OnUpdate from starting another shot.
    isDead = true;
    if (LocationSettings::Instance)
        std::erase(LocationSettings::Instance->EnemyBaseControllers, Ref<BaseCharacterController>(this));
    StopDead();
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    if (auto* marker = object->Get<MapMarker>())
        marker->SetEnabled(false);
    if (navObstacle)
        navObstacle->SetEnabled(false);
    if (animator)
        animator->SetTrigger("Dead");
}

void SporePlantController::OnUpdate() {
    const auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
    if (!isDead && !isShooting && hero && !hero->IsDead() && DistanceToPlayer < TargetingDistance)
        StartRoutine(SporePlantShoot());
}

Routine SporePlantController::SporePlantShoot() {
    isShooting = true;
    Hunted::ShotAt(*object);
    if (animator)
        animator->SetTrigger("Attack1Trigger");
    co_await Seconds{delayTimeShoot}; // felled by now, it still bursts
    for (const Ref<Particles>& spores : sporaGazzEffect)
        if (spores)
            spores->Play();
    PlayClip(Cloud);
    // The hero is looked up anew, because he may have gone during the wait.
    if (auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr)
        hero->TakeDamage({sporePlantDamage, DamageType::SporeHit, Name(), object});
    // With the defaults, 1.2 s of swelling and 3 to 5 s of rest put at least 4.2 to 6.2 s between
    // two clouds.
    const float rest = Random::Float(minPeriod, maxPeriod);
    co_await Seconds{rest};
    isShooting = false;
}

void SporePlantController::PlayClip(Clip clip) const {
    // Clip is the index into sporaAudioClips, so that list must keep the order cloud, death, hurt.
    // A shorter list is silent for what it lacks.
    if (auto* sound = object->Get<AudioSource>(); sound && clip < sporaAudioClips.size())
        sound->PlayOnce(sporaAudioClips[clip].name);
}

int SporePlantController::TakeDamage(const DamageInfo& damageInfo) {
    LoseHealth(*this, damageInfo.damage);
    // Only a blow that it survives makes it flinch and sound hurt.
    if (Health > 0) {
        if (animator)
            animator->SetTrigger("GetHit");
        PlayClip(Hurt);
    }
    return damageInfo.damage;
}

void SporePlantController::Die() {
    // A second call must not report the same death again.
    if (isDead)
        return;
    DeadBody();
    if (bloodFX)
        bloodFX->SetActive(true);
    PlayClip(Death);
    EnemyCharacterController::Fought(
        {LocalizationNameKey, TotalDealtDamage, TotalDealtPassedDamage, "Victory"});
    News::Chat(Locale::TextOr("EventShowMessage/Message_GoToHell", ""));
    OnDeathEvent();
}

Routine QueenController::Heave() {
    Ref<Animator> animator = object->Get<Animator>();
    if (!animator)
        co_return;
    // The first turn sets "move" and the next clears it, each after 2 s, so a whole cycle lasts 4
    // s.
    for (bool moves = true;; moves = !moves) {
        co_await Seconds{2};
        animator->SetBool("explosion", false);
        animator->SetBool("move", moves);
    }
}

} // namespace game
