#pragma once

#include "rpglayer/character/damage_manager.hpp"
#include "rpglayer/items/item.hpp"

namespace game::rpg {

class CharacterSystem;

// What a fighter is made of: his attributes, what follows from them, and what happens when he is hit, gains a
// level or dies. Fighters carry one of the kinds below.
class FighterStats : public DamageManager {
public:
    rt::Ref<rt::Object> DeadbodyModel, ParticleObject, LevelUpFx, Projectile;
    rt::Asset<rt::Sprite> ThumbnailImage;
    Sounds SoundHit, SoundLaunch;
    rt::Ref<rt::Object> FloatingText; // of this template are the numbers over his head

    std::string Name = "Player";
    int HP = 10, SP = 10; // health and mana
    int SPmax = 10, HPmax = 10, BaseHPmax = 10, BaseSPmax = 10;
    int BaseDamage = 1, BaseDefend = 1;
    float AttackSpeedMax = 1.5f, AttackSpeed = 0.2f, AttackSpeedInventory = 0;
    int Damage = 2, Defend = 2, DamageInventory = 2, DefendInventory = 2;
    int ModelIndex = 0;
    int HPregen = 1, SPregen = 1; // a second
    int EXPgive = 2;              // to whoever kills him
    int LEVEL = 1, STR = 2, AGI = 2, INT = 2;
    int STRPlus = 1, AGIPlus = 1, INTPlus = 1; // a level
    int EXP = 0, EXPmax = 2, EXPPlus = 50;
    int StatusPoint = 0, StatusPointPlus = 3;
    WeaponType PrimaryWeaponType = WeaponType::Melee;
    float PrimaryWeaponDistance = 2;
    bool ForceSpeedAttackByAGI = true;
    float AGIspeedForceMult = 0.02f;
    rt::Ref<rt::Object> killer; // who hit him last
    rt::Vec3 velocityDamage{0};
    double rodaRegen = 0; // game time of the last points regained
    rt::Ref<CharacterSystem> character;
    bool offlineMode = false; // only then do hits cost health
    bool isBlocking = false;
    int ManaBlockCost = 5;

    void StateCal(); // all that follows from the attributes
    void StateUpdate(int hp, int sp, int exp, int expmax, int level, int Ssrt, int Sagi, int Sint, int dm);
    void DamageUpdate(int hp, int sp);
    void ApplayEXP(int expgot) { EXP += expgot; }
    void LevelUp();
    void GiveExpToKiller();
    int ApplayDamage(int damage, rt::Vec3 dirdamge, rt::Object* attacker) override;
    void AddFloatingText(rt::Vec3 pos, const std::string& text);
    void Say(const std::string& text); // over his head: why something didn't work, or what he got
    void AddParticle(rt::Vec3 pos) override;
    void Dead();
    void RemoveCharacter() { rt::Destroy(object); }
    void CopyTransformsRecurse(const rt::Object& src, rt::Object& dst);
    virtual void Block() {}
    void Blocking(bool isblock); // arms it for one hit; never takes it back

    void OnStart() override;
    DESCRIBE(FighterStats, (DamageManager), DeadbodyModel, ParticleObject, LevelUpFx, Projectile,
             ThumbnailImage, SoundHit, SoundLaunch, FloatingText, Name, HP, SP, BaseHPmax, BaseSPmax,
             BaseDamage, BaseDefend, AttackSpeedMax, DamageInventory, DefendInventory, ModelIndex, HPregen,
             SPregen, EXPgive, LEVEL, STR, AGI, INT, STRPlus, AGIPlus, INTPlus, EXPmax, EXPPlus, StatusPoint,
             StatusPointPlus, PrimaryWeaponType, PrimaryWeaponDistance, ForceSpeedAttackByAGI,
             AGIspeedForceMult, offlineMode, ManaBlockCost)

protected:
    void Live(); // each frame: regains, gains levels, dies
};

// As all others look for it. By itself it neither regains nor levels nor dies: who drives it decides.
class CharacterStatus : public FighterStats {
public:
    DESCRIBE(CharacterStatus, (FighterStats))
};

// One who lives by himself, and is no target for those who look for a CharacterStatus.
class CharacterStatus1 : public FighterStats {
public:
    void Block() override { Blocking(true); }
    void OnStart() override;
    void OnUpdate() override { Live(); }
    DESCRIBE(CharacterStatus1, (FighterStats))
};

// What the fighters of the arena carry: a status that lives by itself.
class LivingStatus : public CharacterStatus {
public:
    void Block() override { Blocking(true); }
    void OnUpdate() override { Live(); }
    DESCRIBE(LivingStatus, (CharacterStatus))
};

} // namespace game::rpg
