#pragma once

#include "enemies/loot_character_controller.hpp"

namespace rt {
class Particles;
}

namespace game {

struct DamageInfo;
class EnemyMovementController;
class DismemberEnemyController;
class EnemyAudioController;

// The body of an infected: wounds, blows, death and what it leaves.
class EnemyCharacterController : public LootCharacterController {
public:
    struct Fight {
        std::string kind;    // its LocalizationNameKey
        int damage, passed;  // to the hero, before and after his armour
        std::string outcome; // for him: "Victory" or "Defeat"
    };
    static inline rt::Signal<const Fight&> Fought;

    int HitDamage = 8;                           // of one close blow
    float HitAttackSpeed = 1;                    // of its clips
    int Armor = 0;                               // percent kept off, 95 at most
    int Experience = 10;                         // for the hero, when he or a trap of his kills it
    int MovingPatternsCount = 1, IdlesCount = 1; // ways to walk and to stand that its controller has

    BaseMovementController* MovementController() override;
    int TakeDamage(const DamageInfo& damageInfo) override;
    void Die() override;
    void SetStartHealth() override { Health = StartHealth; }
    void ActivateHowLootContainer() override;

    // Called by clips.
    void Hit() override { Strike(HitDamage); }
    void HitD(int Damage) { Strike(Damage); }
    void IdleCompleted();

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(EnemyCharacterController, (LootCharacterController), HitDamage, HitAttackSpeed, Armor,
             Experience, MovingPatternsCount, IdlesCount, HitD, IdleCompleted)

protected:
    float Refresh() override;
    virtual int Reduction(int damage) const; // by armour
    virtual void Lose(int health) { Health -= health; }
    virtual void Wounded(const DamageInfo& blow); // heard, and still alive
    virtual bool CanStrike() const;               // at the hero
    void Strike(int damage);
    rt::Ref<EnemyMovementController> movementController;
    rt::Ref<EnemyAudioController> enemyAudioController;
    rt::Ref<DismemberEnemyController> dismemberController;
    bool struckByHero = false; // last, or by a trap of his

private:
    void Report(const char* outcome) const;
    rt::Ref<rt::Particles> bloodEffect;
};

} // namespace game
