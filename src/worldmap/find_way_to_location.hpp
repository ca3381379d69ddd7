#pragma once

#include "core/location_name.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"
#include "worldmap/travel/journey.hpp"

namespace game {

class HardandSceneNameOnBtn;
class LocationNameTransformUI;
struct PlaceOfMap;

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
    std::string closed = "Travel/Closed";       // says why it can't be entered
    rt::Asset<rt::Sprite> LockationPrewImage;   // the place, as the travel pop-up shows it
    rt::Ref<LocationNameTransformUI> card;      // its name over the map

    static FindWayToLocation* Find(const std::string& nameID); // hidden ones too

    std::string LocalName() const; // in the player's language; a neighbour's own name once he has one
    Fare FareFrom(rt::Vec3 departure, rt::Vec3 target) const;
    bool Vanishes(float seconds) const;            // an event that is over before he could be there
    const HardandSceneNameOnBtn* Entrance() const; // none: it can't be entered yet
    std::string NeighbourName() const;             // who lives there, if it is a neighbour's house
    bool HeroLiesHere() const;                     // he died here, and his things are not fetched yet
    void End() const; // it leaves the map: his things come by mail, and the next one there is another

    void FindVector2();               // the player has tapped it: asks how to travel there
    void SetCurLocationReset() const; // he has arrived
    PlaceOfMap MapPlace() const;

    DESCRIBE(FindWayToLocation, (rt::Component), nameID, LocalTerm, locationName, NeedTransportInt,
             CalculateEnergyRun, CalculateFuelDrive, WalkToDevide, RunToDevide, DriveToDevide, closed,
             LockationPrewImage, FindVector2)
};

} // namespace game
