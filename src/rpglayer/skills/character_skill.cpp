/*
 * Turns a request for a skill into objects in the scene. DeploySkillIndex casts at once, while
 * DeployWithAttacking starts a blow and raises a flag that OnUpdate watches until the attack is
 * Activated. Both leave the number in indexSkill, so a later request replaces one still waiting.
 * The casting itself is DeploySkill, which the player's class fills with levels, mana and
 * cooldown, and the class for others with mana alone. Both make their objects through Release.
 */
#include "rpglayer/skills/character_skill.hpp"

#include "rpglayer/character/character_attack.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/skills/skill_base.hpp"
#include "runtime/math/random.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterSkillManager)
REGISTER_COMPONENT(CharacterSkillDeployer)

void CharacterSkillBase::OnStart() {
    Inz();
}

void CharacterSkillBase::Inz() {
    character = object->Get<CharacterStatus>();
    characterAttack = object->Get<CharacterAttack>();
    characterSystem = object->Get<CharacterSystem>();
    skillManage = FindFirst<SkillManager>();
    // One slot for each skill known at this moment. A skill without a slot has no cooldown:
    // CooldownLeft gives 0 and DeploySkill skips the wait.
    if (skillManage)
        cooldownTemp.assign(skillManage->Skills.size(), 0);
}

void CharacterSkillBase::DeploySkillIndex(int index) {
    indexSkill = index;
    DeploySkill();
}
void CharacterSkillBase::DeployWithAttacking(int index) {
    indexSkill = index;
    DeployWithAttacking();
}
void CharacterSkillBase::DeployWithAttacking() {
    if (characterSystem)
        characterSystem->Attack();
    attackingSkill = true;
}

void CharacterSkillBase::OnUpdate() {
    if (!attackingSkill || !characterAttack || !characterAttack->Activated)
        return;
    DeploySkill();
    // Both flags fall together, so one blow lets out one skill.
    attackingSkill = characterAttack->Activated = false;
}

Object& CharacterSkillBase::Release(const Object& skill, Vec3 aside) const {
    Object& made = Instantiate(skill, object->transform.Position(), object->transform.Rotation());
    if (auto* own = made.Get<SkillBase>())
        own->Owner = object;
    made.transform.SetForward(object->transform.Forward() + aside);
    return made;
}

// --- the player's

int CharacterSkillManager::LevelOf(int position) const {
    return position >= 0 && static_cast<std::size_t>(position) < SkillLevel.size()
               ? SkillLevel[static_cast<std::size_t>(position)]
               : 1;
}

// position must lie within SkillIndex. A cast at 10 with a cooldown of 5 leaves 10 - 12 + 5 = 3
// seconds at 12; once the wait is over the result is negative.
float CharacterSkillManager::CooldownLeft(int position) const {
    const int skill = SkillIndex[static_cast<std::size_t>(position)];
    if (!skillManage || skill < 0 || static_cast<std::size_t>(skill) >= cooldownTemp.size())
        return 0;
    const double cast = cooldownTemp[static_cast<std::size_t>(skill)];
    return static_cast<float>(cast - Time().now) + skillManage->GetCooldown(skill, LevelOf(position));
}

void CharacterSkillManager::DeploySkill() {
    const auto known = std::ranges::find(SkillIndex, indexSkill);
    if (!skillManage || known == SkillIndex.end())
        return;
    const int level = LevelOf(static_cast<int>(known - SkillIndex.begin()));
    double* last = indexSkill >= 0 && static_cast<std::size_t>(indexSkill) < cooldownTemp.size()
                       ? &cooldownTemp[static_cast<std::size_t>(indexSkill)]
                       : nullptr;
    if (last) {
        // With a wait of 5 and a cast at 3, a try at 6 is refused (5 <= 9 and 6 < 8) and one at 8
        // passes. With no cast yet *last is 0, and a try at 3 passes because 5 <= 3 fails.
        const auto wait = static_cast<double>(skillManage->GetCooldown(indexSkill, level));
        const double now = Time().now;
        // Early in the play, when nobody can have waited yet, it is free.
        if (wait <= now + *last && now < *last + wait)
            return;
    }
    const auto* cast = skillManage->GetSkillLevel(indexSkill, level);
    if (!cast)
        return;
    if (character && character->SP >= cast->ManaCost) {
        const int half = cast->Num / 2;
        for (int i = 0; i < cast->Num && cast->SkillObject; ++i) {
            // A Num of 3 gives the factors -1, 0 and 1: the middle one flies straight, the outer
            // ones lean to opposite sides by random amounts. A Num of 1 has only the factor 0.
            const auto aside = static_cast<float>(Random::Int(0, 10) * (i - half)) * 0.1f;
            if (auto* own = Release(*cast->SkillObject, {aside, 0, 0}).Get<SkillBase>())
                own->Damage = cast->Damage;
        }
        character->SP -= cast->ManaCost;
    } else if (character) {
        character->Say(Caption("Not enough mana"));
    }
    if (last)
        *last = Time().now;
}

// --- of others

void CharacterSkillDeployer::DeploySkill() {
    const auto index = static_cast<std::size_t>(indexSkill);
    if (indexSkill < 0 || index >= Skill.size() || !Skill[index] || !character)
        return;
    // A skill without an entry in ManaCost is free.
    const int cost = index < ManaCost.size() ? ManaCost[index] : 0;
    if (character->SP < cost)
        return;
    Release(*Skill[index]);
    character->SP -= cost;
}

} // namespace game::rpg
