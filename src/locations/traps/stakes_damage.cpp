/*
 * Hurts a living enemy or the player when the character's own first collider enters, unless the
 * stakes spare him.
 */
#include "locations/traps/stakes_damage.hpp"

#include "characters/base_character_controller.hpp"
#include "characters/damage_info.hpp"
#include "core/the_hero.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(StakesDamage)

void StakesDamage::OnTriggerEnter(Collider& other) {
    const bool enemy = other.object->Tag() == "Enemy";
    auto* character = other.object->Get<BaseCharacterController>();
    if (!Enabled() || !character || character->IsDead() ||
        (!enemy && (sparesHero || other.object->Tag() != "Player")) ||
        other.object->Get<Collider>() != &other) // its other volumes don't count
        return;
    // Stakes that spare the hero name him as the source of the damage. With Damage at 10 an enemy
    // takes 20, the player 10.
    const Object* owner = sparesHero ? TheHero::object.Get() : nullptr;
    character->TakeDamage({enemy ? 2 * Damage : Damage, DamageType::Hit, "Stakes", owner});
}

} // namespace game
