#pragma once

#include <boost/describe/enum.hpp>

#include <string>
#include <utility>

namespace game {

// Armour doesn't help the hero against EatWater, Radiation and ToxicGas.
enum class DamageType { Hit, Shoot, EatWater, Radiation, ToxicGas, LaserHit, SporeHit, None };
BOOST_DESCRIBE_ENUM(DamageType, Hit, Shoot, EatWater, Radiation, ToxicGas, LaserHit, SporeHit, None)

// What an attacker, a trap or hunger does to a character.
struct DamageInfo {
    int damage; // before armour
    DamageType type;
    std::string source; // "Player", the attacker's name, or a word such as "Stakes"

    DamageInfo(int _damage, DamageType _type, std::string _source)
        : damage(_damage), type(_type), source(std::move(_source)) {}
};

} // namespace game
