// What an item gives, and what the player has: health, water, attack ... each stat is told apart by its name.
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>

namespace game {

struct StatDefinition {
    int ID = 0; // place in the list
    std::string statName;
    std::string category = "Player"; // "Item": a property of items only, no player has it
    float baseValue = 0, maxValue = 100;
    std::string nameLocalize() const;
    DESCRIBE(StatDefinition, (), statName, category, baseValue, maxValue)
};

// Stats that rules know by name. The names stand in content/inventory.json too.
namespace StatNames {
inline constexpr const char* HP = "HP";
inline constexpr const char* Level = "Level";
inline constexpr const char* Experience = "Experience";
inline constexpr const char* Radiation = "Radiation";
inline constexpr const char* Hunger = "Hunger"; // 100 is full
inline constexpr const char* Water = "Water";   // 100 is full
inline constexpr const char* Armour = "Armour";
inline constexpr const char* Attack = "Attack";
inline constexpr const char* AttackRange = "Attack Range";
inline constexpr const char* AttackSpeed = "Attack Speed";
inline constexpr const char* Speed = "Speed";
inline constexpr const char* WeaponType = "Weapon Type";
inline constexpr const char* ResistanceDamage = "Resistance Damage"; // the five boosters, per cent
inline constexpr const char* DamageColdWeapons = "Damage Cold Weapons";
inline constexpr const char* InvisibleGenom = "Invisible Genom";
inline constexpr const char* HealthRegenerator = "Health Regenerator";
inline constexpr const char* SpeedAccelerator = "Speed Accelerator";
inline constexpr const char* Invulnerability = "Invulnerability"; // how long a booster lasts, seconds
inline constexpr const char* Durability = "Durability";           // wear at which an item breaks
inline constexpr const char* Coins = "Coins";                     // what a unit is worth
inline constexpr const char* ReputationCoins = "Reputation Coins";
inline constexpr const char* CountRepair = "Count Repair"; // how often a repair kit can be used
} // namespace StatNames

} // namespace game
