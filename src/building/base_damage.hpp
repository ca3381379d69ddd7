// What an attack that nobody saw does to the base; set in the scene.
#pragma once

#include "runtime/scene/describe.hpp"

namespace game {

// In percent of hits, and in durability that a hit takes.
struct BaseDamage {
    int damageCellsCount = 7; // width of the attacked strip, less one
    int damageFurnitureChance = 70, damageFurniture = 80;
    int damageConstructionL1Chance = 80, damageConstructionL2Chance = 70, damageConstructionL3Chance = 60;
    int damageConstruction = 40;
    int raDamageL1Chances = 100, raDamageL2Chances = 75, raDamageL3Chances = 50, raDamageL4Chances = -1;
    DESCRIBE(BaseDamage, (), damageCellsCount, damageFurnitureChance, damageFurniture,
             damageConstructionL1Chance, damageConstructionL2Chance, damageConstructionL3Chance,
             damageConstruction, raDamageL1Chances, raDamageL2Chances, raDamageL3Chances, raDamageL4Chances)
};

} // namespace game
