#pragma once

#include "core/location_name.hpp"
#include "runtime/render/render.hpp"

namespace game {

// A place on the map of the world that one can travel to. Its position is in units of the map.
class FindWayToLocation : public rt::Component {
public:
    std::string nameID;    // stored as "LocName" while the hero is there; the object bears it too
    std::string LocalTerm; // its name for the player
    LocationName locationName = LocationName::Unknown;
    int NeedTransportInt = 1;    // 1: one can walk there, 2: only drive, others: no way leads there
    int CalculateEnergyRun = 25; // units of the map that a point of energy lasts
    int CalculateFuelDrive = 40; // the same of a unit of fuel
    float WalkToDevide = 0.1f;   // seconds a unit
    float RunToDevide = 40, DriveToDevide = 80; // units a second
    rt::Asset<rt::Sprite> LockationPrewImage;   // the place, as the travel pop-up shows it

    void FindVector2(); // the player has tapped it: asks how to travel there
    DESCRIBE(FindWayToLocation, (rt::Component), nameID, LocalTerm, locationName, NeedTransportInt,
             CalculateEnergyRun, CalculateFuelDrive, WalkToDevide, RunToDevide, DriveToDevide,
             LockationPrewImage, FindVector2)
};

// What is to be found in a place: 0 to 3 of each, danger up to 4.
class LocationDangerAndLootToPopup : public rt::Component {
public:
    int DangerLevel = 1, WoodLevel = 0, RockLevel = 0, SteelLevel = 0, LootLevel = 0;
    DESCRIBE(LocationDangerAndLootToPopup, (rt::Component), DangerLevel, WoodLevel, RockLevel, SteelLevel,
             LootLevel)
};

} // namespace game
