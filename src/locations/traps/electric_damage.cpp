/*
 * Registers ElectricDamage; its settings feed the timing and hits of DamageZone.
 */
#include "locations/traps/electric_damage.hpp"

namespace game {

REGISTER_COMPONENT(ElectricDamage)

} // namespace game
