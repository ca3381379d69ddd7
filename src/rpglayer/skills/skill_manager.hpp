#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace game::rpg {

struct SkillLevel {
    int ManaCost = 2;
    float CoolDown = 0; // seconds
    int Damage = 10, Num = 1;
    rt::Ref<rt::Object> SkillObject; // made so many times a cast
    DESCRIBE(SkillLevel, (), ManaCost, CoolDown, Damage, Num, SkillObject)
};

struct SkillData {
    rt::Asset<rt::Sprite> SkillIcon;
    std::string SkillName = "Skill Name", Descrtiption = "Description";
    int Level = 1, LevelMax = 1;
    std::vector<rpg::SkillLevel> SkillLevel; // level 1 first

    SkillData() = default;
    explicit SkillData(int levelMax) : LevelMax(levelMax), SkillLevel(static_cast<std::size_t>(levelMax)) {}
    DESCRIBE(SkillData, (), SkillIcon, SkillName, Descrtiption, Level, LevelMax, SkillLevel)
};

// Every skill of the scene, known by its place here. Levels count from 1; one above the last is as the last.
class SkillManager : public rt::Component {
public:
    std::vector<SkillData> Skills;

    const SkillData* Find(int skillIndex) const;
    const SkillLevel* GetSkillLevel(int skillIndex, int level) const; // none without levels
    int GetManaCost(int skillIndex, int level) const;
    float GetCooldown(int skillIndex, int level) const;
    rt::Object* GetSkillObject(int skillIndex, int level) const;
    DESCRIBE(SkillManager, (rt::Component), Skills)
};

} // namespace game::rpg
