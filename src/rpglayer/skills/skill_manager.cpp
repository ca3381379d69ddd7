/*
 * Looks up what a skill is and costs at a level. The getters go through GetSkillLevel, and that
 * through Find, so an unknown skill or one without levels ends as 0 or null instead of an access
 * out of range.
 */
#include "rpglayer/skills/skill_manager.hpp"

#include "runtime/scene/object.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(SkillManager)

const SkillData* SkillManager::Find(int skillIndex) const {
    return skillIndex >= 0 && static_cast<std::size_t>(skillIndex) < Skills.size()
               ? &Skills[static_cast<std::size_t>(skillIndex)]
               : nullptr;
}
const SkillLevel* SkillManager::GetSkillLevel(int skillIndex, int level) const {
    const SkillData* skill = Find(skillIndex);
    if (!skill || skill->SkillLevel.empty())
        return nullptr;
    // With three levels, level 0 gives entry 0 and level 5 gives entry 2. The list must not be
    // empty here, or clamp would get an upper bound below its lower one.
    return &skill->SkillLevel[static_cast<std::size_t>(
        std::clamp(level, 1, static_cast<int>(skill->SkillLevel.size())) - 1)];
}
int SkillManager::GetManaCost(int skillIndex, int level) const {
    const SkillLevel* found = GetSkillLevel(skillIndex, level);
    return found ? found->ManaCost : 0;
}
float SkillManager::GetCooldown(int skillIndex, int level) const {
    const SkillLevel* found = GetSkillLevel(skillIndex, level);
    return found ? found->CoolDown : 0;
}
Object* SkillManager::GetSkillObject(int skillIndex, int level) const {
    const SkillLevel* found = GetSkillLevel(skillIndex, level);
    return found ? found->SkillObject.Get() : nullptr;
}

} // namespace game::rpg
