#pragma once

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "characters/gunman.hpp"
#include "core/stored_value.hpp"
#include "locations/i_mechanism.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/render/particles.hpp"

#include <array>

namespace game {

// A gun emplacement that is fought once. It sleeps below its lids until the encounter raises it, then marks
// where its rockets will land. Each attack that it has used becomes rarer.
class TurretBossCharacterController : public BaseCharacterController, public IMechanism, public Gunman {
public:
    enum State { Idle, Battle, Dead }; // as stored
    enum Attacks { None, OneArea, TwoAreas, FourAreas, Line, Gun };
    static inline rt::Ref<TurretBossCharacterController> Instance; // the first of a scene

    std::string UniqName = "CKS_Turret_Encounter"; // keeps its state
    std::string LocalizationNameKey = "TurretBoss";
    int SecondStageHealthTreshold = 300, ThirdStageHealthTreshold = 200;
    int Armor = 0; // percent kept off, 95 at most
    float NoShootAttackWeight = 5, OneShootAttackWeight = 10, TwoShootsAttackWeight = 20,
          FourShootsAttackWeight = 20, LineShootAttackWeight = 15, GunShootAttackWeight = 5;
    float AfterShootMultiplayer = 0.5f; // of the weight of an attack, each time it is used
    rt::Ref<rt::Animator> TurretPadAnimator, TurretAnimator;
    rt::Ref<rt::Object> TurretHead; // faces the hero
    rt::Ref<rt::Object> DamageTextSpawnPosition;
    rt::Ref<rt::Particles> DeathParticles, LeftReactorDead, RightReactorDead, LeftRocket, RightRocket;
    rt::Ref<rt::Particles> GunFlash; // at the muzzle, from which its shots fly
    rt::Ref<rt::Object> DamageArea;  // template with AttackPointSettings
    rt::Asset<rt::Sound> RocketShootSound, GunShootSound;
    rt::Ref<rt::Object> Loot; // stands beside it, hidden until it is dead

    // The show calls them in this order.
    void OpenTurretBase();
    void ShowTurret();
    void PreWarmBossBattle();
    void StartBossBattle();

    void RocketLaunchL(); // called by clips, like those below
    void RocketLaunchR();
    void MassiveLaunch();
    void DoubleShoot();
    void GunShoot();

    int EncounterState() const { return encounterState; }
    int Stage() const { return stage; }
    float Weight(Attacks attack) const { return attackWeight[attack]; }
    Attacks GetRandomAttack() const;
    void Attack(Attacks attack); // now

    std::string Name() const override;
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    bool IsDead() const override { return encounterState == Dead; }
    float ShotRange() const override { return 30; } // of its rockets
    void SetStartHealth() override { Health = StartHealth; }

    std::string UniqueName() const override { return UniqName; } // the place leaves it standing
    bool IsBroken() const override { return IsDead(); }
    void Restore(bool, bool) override {}

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(TurretBossCharacterController, (BaseCharacterController), UniqName, LocalizationNameKey,
             SecondStageHealthTreshold, ThirdStageHealthTreshold, Armor, NoShootAttackWeight,
             OneShootAttackWeight, TwoShootsAttackWeight, FourShootsAttackWeight, LineShootAttackWeight,
             GunShootAttackWeight, AfterShootMultiplayer, TurretPadAnimator, TurretAnimator, TurretHead,
             DamageTextSpawnPosition, DeathParticles, LeftReactorDead, RightReactorDead, LeftRocket,
             RightRocket, GunFlash, DamageArea, RocketShootSound, GunShootSound, Loot)

private:
    StoredValue<int> Stored() const { return {UniqName.c_str()}; }
    void Join();  // the place's list of enemies
    void Leave(); //
    rt::Routine MarkAreas(int kind, int count, Attacks attack, float wait);
    rt::Routine GunBurst();
    void Mark(int kind) const;
    void Used(Attacks attack, float wait);
    void PlaySound(const rt::Asset<rt::Sound>& sound) const;

    int stage = 1;
    int encounterState = Idle;
    std::array<float, 6> attackWeight{};
    bool attacking_ = false;
    float attackDelay = 1, time = 0; // seconds
    float delay = 0.8f;              // seconds between the areas of a strike
    rt::Ref<rt::AudioSource> voice_;
};

// Stands on the model of the turret and hands on what its clips say.
class TurretBossEventTransfer : public rt::Component {
public:
    rt::Ref<TurretBossCharacterController> TurretBoss;
    void RocketLaunchL() { TurretBoss->RocketLaunchL(); }
    void RocketLaunchR() { TurretBoss->RocketLaunchR(); }
    void MassiveLaunch() { TurretBoss->MassiveLaunch(); }
    void DoubleShoot() { TurretBoss->DoubleShoot(); }
    void Shoot() { TurretBoss->GunShoot(); }
    DESCRIBE(TurretBossEventTransfer, (rt::Component), TurretBoss, RocketLaunchL, RocketLaunchR,
             MassiveLaunch, DoubleShoot, Shoot)
};

} // namespace game
