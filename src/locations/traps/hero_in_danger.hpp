#pragma once

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/the_hero.hpp"

namespace game {

// False: there is nobody alive to hurt.
inline bool HurtHero(const DamageInfo& damage) {
    auto* hero = TheHero::object ? TheHero::object->Get<BaseCharacterController>() : nullptr;
    if (!hero || hero->IsDead())
        return false;
    hero->TakeDamage(damage);
    return true;
}

} // namespace game
