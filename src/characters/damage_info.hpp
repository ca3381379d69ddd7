#pragma once

#include <boost/describe/enum.hpp>

#include <string>
#include <utility>

namespace rt {
class Object;
}

namespace game {

// Armour doesn't help the hero against EatWater, Radiation and ToxicGas.
enum class DamageType { Hit, Shoot, EatWater, Radiation, ToxicGas, LaserHit, SporeHit, None };
BOOST_DESCRIBE_ENUM(DamageType, Hit, Shoot, EatWater, Radiation, ToxicGas, LaserHit, SporeHit, None)

// What an attacker, a trap or hunger does to a character.
struct DamageInfo {
    int damage; // before armour
    DamageType type;
    std::string source; // what is told of it: "Player", the attacker's name, or a word such as "Stakes"
    const rt::Object* attacker; // who struck, or whose trap it is; none: nobody's

    DamageInfo(int _damage, DamageType _type, std::string _source, const rt::Object* _attacker = nullptr)
        : damage(_damage), type(_type), source(std::move(_source)), attacker(_attacker) {}
};

} // namespace game
