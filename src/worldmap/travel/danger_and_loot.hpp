#pragma once

#include "runtime/scene/component.hpp"

#include <array>

namespace game {

// How dangerous it is somewhere, for the player to read and to see at a glance.
struct DangerLook {
    std::string text;
    rt::Colour colour;
    static DangerLook Of(int level);
};

// On a place of the map: what is to be found there, 0 to 3 of each. Danger 4 is more than anybody should
// try.
class LocationDangerAndLootToPopup : public rt::Component {
public:
    int DangerLevel = 1, WoodLevel = 0, RockLevel = 0, SteelLevel = 0, LootLevel = 0;
    bool armed = false; // people with guns live there
    bool owned = false; // a house that its owners avenge
    std::string bring;  // term: the tools without which nothing is to be had

    int DangerNow() const; // a place that he has cleared is quiet until it renews
    bool ArmedNow() const;
    DangerLook LookNow() const; // "Deadly: armed men"
    DESCRIBE(LocationDangerAndLootToPopup, (rt::Component), DangerLevel, WoodLevel, RockLevel, SteelLevel,
             LootLevel, armed, owned, bring)
};

} // namespace game
