/*
 * Runs the turret's fight, from the stored encounterState through to its wreck and its loot.
 * StartBossBattle opens the battle; from then on OnUpdate turns the head, counts the pause and
 * draws an attack by weight. Attack sets attacking_ and starts a routine, which does the marking
 * or the hit, sets the next pause and clears the flag. Damage comes in through TakeDamage, which
 * steps through the stages and ends in Die. The clips call the launch and shoot methods on their
 * own time.
 */
#include "enemies/turret_boss/turret_boss_character_controller.hpp"

#include "characters/creature_name.hpp"
#include "characters/hunted.hpp"
#include "characters/resource_controller.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "effects/floating_text_controller.hpp"
#include "effects/map_marker.hpp"
#include "hero/held_weapon.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/monster_loot_object.hpp"
#include "locations/location_settings.hpp"
#include "locations/traps/shoot_area.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/random.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TurretBossCharacterController)
REGISTER_COMPONENT(TurretBossEventTransfer)

static constexpr StoredValue<bool> kRewardWaits{"TurretBossRewardWaits"}; // he hasn't looked into its chest

std::string TurretBossCharacterController::Name() const {
    return CreatureName(LocalizationNameKey);
}

static void Trigger(const Ref<Animator>& animator, const char* name) {
    if (animator)
        animator->SetTrigger(name);
}

static void Burst(const Ref<Particles>& effect) {
    if (effect)
        effect->Play();
}

void TurretBossCharacterController::OnCreate() {
    BaseCharacterController::OnCreate();
    encounterState = Stored().Get();
    if (Loot) // shown before the place gives back what lay in it
        Loot->SetActive(encounterState == Dead);
    // Closing the chest counts as having looked into it, even if something was left inside.
    BoxTrigger::Closed.Add(*this, [this](const BoxTrigger& box) {
        if (box.object == Loot.Get())
            kRewardWaits.Set(false);
    });
}

void TurretBossCharacterController::OnStart() {
    BaseCharacterController::OnStart();
    if (!Instance)
        Instance = this;
    // Off the list of enemies in every state; only Join puts it back, when a battle starts or is
    // resumed.
    Leave();
    if (auto* marker = object->Get<MapMarker>())
        marker->hide(); // nobody knows of it yet
    voice_ = object->Get<AudioSource>();
    AudioSettings::Instance().SetMixerSound(voice_.Get());
    // The order must be that of Attacks, since the index is cast to it and back. The weights
    // aren't stored, so a resumed battle starts with the full ones.
    attackWeight = {NoShootAttackWeight,    OneShootAttackWeight,  TwoShootsAttackWeight,
                    FourShootsAttackWeight, LineShootAttackWeight, GunShootAttackWeight};
    if (encounterState == Dead) {
        Trigger(TurretPadAnimator, "DestroyedBoth");
        Trigger(TurretAnimator, "Dead");
        StopDead();
        // Emptied only if the place was made anew and the chest has been closed since the death;
        // until then the reward is left in it.
        if (auto* loot = Loot ? Loot->Get<BoxTrigger>() : nullptr;
            loot && !ThisPlace::ComesBack() && !kRewardWaits.Get()) {
            loot->SetItems({}); // the place is new, the reward isn't
            loot->firstCheck = false;
            loot->ShowOnMap();
        }
        return;
    }
    // A wreck has returned above, so this runs only for a turret that sleeps or fights.
    StartRoutine(StationaryCalculateDistanceToPlayer());
    if (encounterState != Battle)
        return;
    // The battle was left unfinished: the show is caught up with in one go, and the hero gets 5
    // seconds instead of 1 before the first attack.
    Join();
    OpenTurretBase();
    ShowTurret();
    PreWarmBossBattle();
    attackDelay = 5;
}

void TurretBossCharacterController::Leave() {
    if (LocationSettings::Instance)
        std::erase(LocationSettings::Instance->EnemyBaseControllers, Ref<BaseCharacterController>(this));
}

void TurretBossCharacterController::Join() {
    // Taken off first, so that joining twice doesn't list it twice.
    Leave();
    if (LocationSettings::Instance)
        LocationSettings::Instance->EnemyBaseControllers.emplace_back(this);
    if (auto* marker = object->Get<MapMarker>())
        marker->show();
}

// --- the show

void TurretBossCharacterController::OpenTurretBase() {
    Trigger(TurretPadAnimator, "Open");
}
void TurretBossCharacterController::ShowTurret() {
    Trigger(TurretAnimator, "Open");
}
void TurretBossCharacterController::PreWarmBossBattle() {
    if (TurretAnimator)
        TurretAnimator->SetBool("InBattle", true);
}

void TurretBossCharacterController::StartBossBattle() {
    if (encounterState == Dead)
        return;
    encounterState = Battle;
    // Stored at once, so that a hero who leaves in the middle finds the battle still on.
    Stored().Set(Battle);
    PreWarmBossBattle();
    attackDelay = 1;
    Join();
}

// --- attacks

void TurretBossCharacterController::OnUpdate() {
    constexpr float gunRange = 10; // metres
    const float range = ShotRange();
    const auto* hero = Hunted::Instance.Get();
    const Vec3 way = hero ? hero->object->transform.Position() - object->transform.Position() : Vec3(0);
    const bool battle = encounterState == Battle && hero;
    // Told in every frame, before the return below, so that it also hears when the battle is over.
    hunter.Count(battle && !hero->IsDead() && glm::length(way) <= range);
    if (!battle)
        return;
    if (TurretHead && glm::length(way) > 0.1f) {
        // Height is left out, so the head aims for a level bearing.
        const Quat facing = LookRotation({way.x, 0, way.z});
        // At 60 frames a second this covers 3/60, a twentieth of the remaining turn, per frame;
        // the cap at 1 keeps a long frame from overshooting.
        TurretHead->transform.SetRotation(
            glm::slerp(TurretHead->transform.Rotation(), facing, std::min(1.f, 3 * Time().delta)));
    }
    const LocationSettings* place = LocationSettings::Instance.Get();
    // The clock below stands still meanwhile, so a pause begins only when the attack before it has
    // ended.
    if (attacking_ || hero->IsDead() || (place && place->Quiet())) // he has just come back
        return;
    if (time < attackDelay) {
        time += Time().delta;
        return;
    }
    // Reset even if the hero is out of range: he then has another whole pause before the next try.
    time = 0;
    if (glm::length(way) > range)
        return;
    const Attacks attack = GetRandomAttack();
    // A draw that comes to nothing costs one second and leaves the weights as they are.
    if (attack == None || (attack == Gun && glm::length(way) >= gunRange))
        attackDelay = 1;
    else
        Attack(attack);
}

// Walks along the weights until the roll falls within one. With the default 5, 10, 20, 20, 15, 5
// the sum is 75; a roll of 0.4 gives 30, less 5 is 25, less 10 is 15, which is below 20: TwoAreas.
TurretBossCharacterController::Attacks TurretBossCharacterController::GetRandomAttack() const {
    float sum = 0;
    for (const float weight : attackWeight)
        sum += weight;
    float rest = Random::Float(0, 1) * sum;
    for (std::size_t i = 0; i < attackWeight.size(); ++i) {
        if (rest < attackWeight[i])
            return static_cast<Attacks>(i);
        rest -= attackWeight[i];
    }
    // Reached if rounding carries the roll past the last weight, or if all weights are zero.
    return Gun;
}

void TurretBossCharacterController::Attack(Attacks attack) {
    constexpr const char* triggers[]{"", "1Shoot", "2Shoot", "4Shoot", "LineAttack", "GunShoot"};
    if (attack == None)
        return;
    attacking_ = true;
    Hunted::ShotAt(*object);
    Trigger(TurretAnimator, triggers[attack]);
    if (attack == FourAreas)
        delay = 0.6f;
    if (attack == Gun)
        StartRoutine(GunBurst());
    else
        StartRoutine(MarkAreas(attack - OneArea,
                               attack == TwoAreas    ? 2
                               : attack == FourAreas ? 4
                                                     : 1,
                               attack, attack == FourAreas ? 7 : 6));
}

void TurretBossCharacterController::Used(Attacks attack, float wait) {
    attackDelay = wait;
    // With the default half, 20 becomes 10, then 5. None never gets here, so its share of the
    // draws grows as the fight goes on.
    attackWeight[attack] *= AfterShootMultiplayer;
}

void TurretBossCharacterController::Mark(int kind) const {
    constexpr float lasts = 4; // seconds: the warning, the blast and its smoke
    if (!DamageArea || !TheHero::object)
        return;
    // Placed where the hero stands at this moment, so the areas of a series follow him as he runs.
    Object& area = Instantiate(*DamageArea, TheHero::object->transform.Position(), Quat(1, 0, 0, 0));
    if (auto* marks = area.Get<AttackPointSettings>())
        marks->ShowAttackArea(kind);
    Destroy(&area, lasts);
}

Routine TurretBossCharacterController::MarkAreas(int kind, int count, Attacks attack, float wait) {
    for (int i = 0; i < count; ++i) {
        Mark(kind);
        if (count > 1)
            co_await Seconds{delay};
    }
    // The pause counts only once attacking_ is cleared: four areas 0.6 seconds apart take 2.4,
    // then 1, then the 7 of the pause, so the next draw comes after about 10.4 seconds.
    Used(attack, wait);
    co_await Seconds{1};
    attacking_ = false;
}

Routine TurretBossCharacterController::GunBurst() {
    Used(Gun, 3);
    co_await Seconds{1};
    constexpr int damage = 40;
    // Looked up after the wait, since he may have died or gone in that second. Distance isn't
    // measured again: running out of gun range after the draw doesn't spare him.
    if (auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
        hero && !hero->IsDead())
        hero->TakeDamage({damage, DamageType::Shoot, Name(), object});
    attacking_ = false;
}

// --- what its clips call

void TurretBossCharacterController::PlaySound(const Asset<Sound>& sound) const {
    if (voice_ && !sound.name.empty())
        voice_->PlayOnce(sound.name);
}
void TurretBossCharacterController::RocketLaunchL() {
    Burst(LeftRocket);
    PlaySound(RocketShootSound);
}
void TurretBossCharacterController::RocketLaunchR() {
    Burst(RightRocket);
    PlaySound(RocketShootSound);
}
void TurretBossCharacterController::MassiveLaunch() {
    Burst(LeftRocket);
    Burst(RightRocket);
    PlaySound(RocketShootSound);
}
void TurretBossCharacterController::DoubleShoot() {
    PlaySound(RocketShootSound);
}
void TurretBossCharacterController::GunShoot() {
    Burst(GunFlash);
    FireAtHero(*object, GunFlash ? GunFlash->object : nullptr);
    PlaySound(GunShootSound);
}

// --- wounds

int TurretBossCharacterController::TakeDamage(const DamageInfo& damageInfo) {
    // Asleep or dead it takes nothing, and no number floats up.
    if (encounterState != Battle)
        return 0;
    // Armor 25 against 30 points gives 7.5, rounded to 8, so 22 get through. At the cap of 95, a
    // blow of 100 still takes 5.
    const int absorbed = RoundHalfEven(static_cast<float>(std::clamp(Armor, 0, 95)) / 100.f *
                                       static_cast<float>(damageInfo.damage));
    const int taken = damageInfo.damage - absorbed;
    Health -= taken;
    FloatingTextController::CreateFloatingText("-" + std::to_string(taken),
                                               DamageTextSpawnPosition ? DamageTextSpawnPosition->transform
                                                                       : object->transform);
    // The stage lets each break play once. Both checks run in turn, so a blow from 350 down to 150
    // breaks left and right in the same call.
    if (Health < SecondStageHealthTreshold && stage <= 1) {
        stage = 2;
        Trigger(TurretPadAnimator, "DestroyedLeft");
        Burst(LeftReactorDead);
    }
    if (Health < ThirdStageHealthTreshold && stage <= 2) {
        stage = 3;
        Trigger(TurretPadAnimator, "DestroyedBoth");
        Burst(RightReactorDead);
    }
    if (Health <= 0)
        Die();
    return taken;
}

void TurretBossCharacterController::Die() {
    // Only the first call counts; a second would mark the reward as waiting again.
    if (encounterState == Dead)
        return;
    encounterState = Dead;
    Stored().Set(Dead);
    // Keeps OnStart from emptying the chest before the hero has opened and closed it.
    kRewardWaits.Set(true);
    Health = 0;
    BaseCharacterController::Die();
    StopDead();
    Trigger(TurretAnimator, "Dead");
    Leave();
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    if (Loot)
        Loot->SetActive(true);
    if (auto* loot = Loot ? Loot->Get<MonsterLootObject>() : nullptr)
        loot->EnableLoot();
    Burst(DeathParticles);
}

} // namespace game
