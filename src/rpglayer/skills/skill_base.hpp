#pragma once

#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game::rpg {

// What a cast makes. The caster sets owner and damage right after, so that it acts from its start on.
class SkillBase : public rt::Component {
public:
    rt::Ref<rt::Object> Owner;
    int Damage = 0;
    std::vector<std::string> TagDamage{"Enemy"}; // whom it hurts

    bool Hurts(const rt::Object& other) const { return std::ranges::count(TagDamage, other.Tag()) > 0; }
    DESCRIBE(SkillBase, (rt::Component), Damage, TagDamage)
};

} // namespace game::rpg
