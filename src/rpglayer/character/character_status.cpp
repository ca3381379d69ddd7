/*
 * Keeps a fighter's numbers and takes them through hits, growth and death. StateCal derives
 * maxima, damage, defence and attack speed from base values, attributes and equipment.
 * ApplayDamage takes health and remembers who struck, but death is noticed later, by Live, in the
 * kinds that call it each frame. Dead then leaves a body, tells CharacterDie, rewards the killer
 * and removes the object, in that order.
 */
#include "rpglayer/character/character_status.hpp"

#include "rpglayer/character/character_die.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/floating_text.hpp"
#include "rpglayer/skills/character_skill.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterStatus)
REGISTER_COMPONENT(CharacterStatus1)
REGISTER_COMPONENT(LivingStatus)

void FighterStats::OnStart() {
    // Comes before StateCal, which hands the attack speed on to it.
    character = object->Get<CharacterSystem>();
    StateCal();
}

void CharacterStatus1::OnStart() {
    FighterStats::OnStart();
    if (character)
        character->IsDead = false;
}

// Everything is rebuilt from its sources rather than added to, so it can run each frame. With STR
// 2, base 1 and 2 from equipment, Damage is 1 + 4 + 2 = 7.
void FighterStats::StateCal() {
    SPmax = BaseSPmax + 3 * INT;
    HPmax = BaseHPmax + 5 * STR;
    // Live regains points without looking at the maximum; the surplus is cut here in the same
    // frame.
    HP = std::min(HP, HPmax);
    SP = std::min(SP, SPmax);
    Damage = BaseDamage + 2 * STR + DamageInventory;
    Defend = BaseDefend + DefendInventory;
    float speed = std::max(AttackSpeedInventory, 0.f);
    if (ForceSpeedAttackByAGI)
        speed += AGIspeedForceMult * static_cast<float>(AGI);
    AttackSpeed = std::min(speed < 0 ? 0.01f : speed, AttackSpeedMax);
    if (character)
        character->speedAttack = AttackSpeed;
}

// The maxima are not touched, and dm holds until the next StateCal works Damage out again.
void FighterStats::StateUpdate(int hp, int sp, int exp, int expmax, int level, int Ssrt, int Sagi, int Sint,
                               int dm) {
    DamageUpdate(hp, sp);
    EXP = exp, EXPmax = expmax, LEVEL = level;
    STR = Ssrt, AGI = Sagi, INT = Sint, Damage = dm;
}

void FighterStats::DamageUpdate(int hp, int sp) {
    HP = hp, SP = sp;
}

void FighterStats::Live() {
    offlineMode = true;
    if (character && !character->IsDead) {
        if (Time().now - rodaRegen >= 1) {
            HP += HPregen;
            SP += SPregen;
            rodaRegen = Time().now;
        }
        if (HP <= 0)
            Dead();
        // One large reward can bring several levels: 60 points against a need of 2, growing by 50,
        // leave 58 against 52, then 6 against 102.
        while (EXP >= EXPmax)
            LevelUp();
    }
    StateCal();
}

void FighterStats::LevelUp() {
    EXP -= EXPmax;
    EXPmax += EXPPlus;
    ++LEVEL;
    STR += STRPlus, AGI += AGIPlus, INT += INTPlus;
    StatusPoint += StatusPointPlus;
    if (auto* skills = object->Get<CharacterSkillBase>())
        ++skills->SkillPoint;
    // The gains above count without an effect; the caption depends on it.
    if (!LevelUpFx)
        return;
    Instantiate(*LevelUpFx, object->transform.Position(), FromYaw(0), object);
    Say(Caption("Level up!"));
}

// --- hits

int FighterStats::ApplayDamage(int damage, Vec3 dirdamge, Object* attacker) {
    const Vec3 place = object->transform.Position();
    if (isBlocking) {
        // The block is used up even if the mana has run short since it was armed, and then the hit
        // goes through.
        isBlocking = false;
        if (SP >= ManaBlockCost) {
            AddFloatingText(place, Caption("Block!"));
            SP -= ManaBlockCost;
            return 0;
        }
    }
    if (HP < 0)
        return 0;
    PlayOneOf(SoundHit, place);
    if (character)
        character->GotHit(1);
    // Defence never swallows a hit whole: 10 against 3 costs 7, 2 against 3 still costs 1.
    const int dealt = std::max(damage - Defend, 1);
    AddFloatingText(place, std::to_string(dealt));
    if (offlineMode) {
        killer = attacker;
        velocityDamage = dirdamge;
        HP -= dealt;
    }
    return dealt;
}

void FighterStats::Blocking(bool isblock) {
    if (SP >= ManaBlockCost && !isBlocking)
        isBlocking = isblock;
}

void FighterStats::AddFloatingText(Vec3 pos, const std::string& text) {
    if (!FloatingText)
        return;
    Object& label = Instantiate(*FloatingText, pos, object->transform.Rotation());
    if (auto* shown = label.Get<rpg::FloatingText>())
        shown->Text = text;
    Destroy(&label, 1);
}

void FighterStats::Say(const std::string& text) {
    AddFloatingText(object->transform.Position() + kUp * 1.2f, text);
}

void FighterStats::AddParticle(Vec3 pos) {
    if (ParticleObject)
        Destroy(&Instantiate(*ParticleObject, pos, object->transform.Rotation()), 1);
}

// --- death

void FighterStats::Dead() {
    // Set first, so that Live passes him over if another update comes before he is gone.
    if (character)
        character->IsDead = true;
    if (DeadbodyModel) {
        Object& body =
            Instantiate(*DeadbodyModel, object->transform.Position(), object->transform.Rotation());
        CopyTransformsRecurse(*object, body);
        Destroy(&body, 10);
    }
    if (auto* die = object->Get<CharacterDie>())
        die->OnDead();
    GiveExpToKiller();
    RemoveCharacter();
}

void FighterStats::GiveExpToKiller() {
    // A killer who is gone by now, or who carries a CharacterStatus1, gets nothing.
    if (auto* winner = killer ? killer->Get<CharacterStatus>() : nullptr)
        winner->ApplayEXP(EXPgive);
}

// Gives the body the pose of the dying, matching children by name. A parent is placed before its
// children, since moving it afterwards would drag them along. A part without a namesake keeps the
// template's pose, as does all below it.
void FighterStats::CopyTransformsRecurse(const Object& src, Object& dst) {
    dst.transform.SetPosition(src.transform.Position());
    dst.transform.SetRotation(src.transform.Rotation());
    dst.transform.SetLocalScale(src.transform.LocalScale());
    for (Object* part : dst.Children()) {
        if (auto* body = part->Get<Body>())
            body->AddForce(velocityDamage / 3.f);
        const auto same = std::ranges::find(src.Children(), part->Name(), &Object::Name);
        if (same != src.Children().end())
            CopyTransformsRecurse(**same, *part);
    }
}

} // namespace game::rpg
