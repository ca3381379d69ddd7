#pragma once

#include "rpglayer/skills/skill_manager.hpp"

namespace game::rpg {

class CharacterStatus;
class CharacterAttack;
class CharacterSystem;

// Casts with a blow: asked for a skill the character strikes, and the skill leaves him when the blow lands.
class CharacterSkillBase : public rt::Component {
public:
    int indexSkill = 0; // cast next
    int SkillPoint = 0;

    bool attackingSkill = false; // waits for the blow
    rt::Ref<SkillManager> skillManage;
    rt::Ref<CharacterStatus> character;
    rt::Ref<CharacterAttack> characterAttack;
    rt::Ref<CharacterSystem> characterSystem;
    std::vector<double> cooldownTemp; // game time of each skill's last cast

    virtual void DeploySkillIndex(int index);
    virtual void DeploySkill() {}
    virtual void DeployWithAttacking(int index);
    virtual void DeployWithAttacking();

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(CharacterSkillBase, (rt::Component), indexSkill, SkillPoint)

protected:
    void Inz();
    // Before the caster, on its way ahead.
    rt::Object& Release(const rt::Object& skill, rt::Vec3 aside = rt::Vec3(0)) const;
};

// The player's: knows skills by levels, pays mana and waits between casts.
class CharacterSkillManager : public CharacterSkillBase {
public:
    std::vector<int> SkillIndex, SkillLevel; // what he knows, and how well

    int LevelOf(int position) const; // of SkillIndex; 1 when none is noted
    float CooldownLeft(int position) const;
    void DeploySkill() override;
    DESCRIBE(CharacterSkillManager, (CharacterSkillBase), SkillIndex, SkillLevel)
};

// For others: fixed skills that only cost mana.
class CharacterSkillDeployer : public CharacterSkillBase {
public:
    std::vector<rt::Ref<rt::Object>> Skill;
    std::vector<int> ManaCost;
    std::vector<rt::Asset<rt::Sprite>> SkillIcon;

    void DeploySkill() override;
    DESCRIBE(CharacterSkillDeployer, (CharacterSkillBase), Skill, ManaCost, SkillIcon)
};

} // namespace game::rpg
