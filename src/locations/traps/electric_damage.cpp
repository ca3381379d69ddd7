#include "locations/traps/electric_damage.hpp"

#include "locations/traps/hero_in_danger.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ElectricDamage)

void ElectricDamage::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player" && !electricDamage)
        electricDamage = StartRoutine(Hurt());
}

void ElectricDamage::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player")
        OnDisable();
}

void ElectricDamage::OnDisable() {
    electricDamage.Stop();
    electricDamage = {};
}

Routine ElectricDamage::Hurt() {
    while (HurtHero({Damage, DamageType::Hit, source}))
        co_await Seconds{hitDamageFrequency};
    electricDamage = {};
}

} // namespace game
