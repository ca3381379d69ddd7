/*
 * Ties a place on the map to its names, its saves and the price of a journey there. Saves go by
 * the scene name of the entrance plus the neighbour's name, so HeroLiesHere and End both ask
 * Entrance and NeighbourName first. A tap reaches the travel pop-up through FindVector2, and the
 * journey's end is booked by SetCurLocationReset.
 */
#include "worldmap/find_way_to_location.hpp"

#include "core/move_hero.hpp"
#include "core/player_prefs_extend.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/place_card.hpp"
#include "worldmap/travel/travel_popup.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(FindWayToLocation)

namespace {

struct Neighbour {
    const char* place;
    StoredValue<std::string> name; // made up when he moves in
};
constexpr Neighbour kNeighbours[] = {{"Lucky Joe", {"NairborName1", "Default1"}},
                                     {"Grumpy Ed", {"NairborName2", "Default2"}}};

const Neighbour* NeighbourAt(const std::string& place) {
    const auto* const found = std::ranges::find(kNeighbours, place, &Neighbour::place);
    return found == std::end(kNeighbours) ? nullptr : found;
}

} // namespace

FindWayToLocation* FindWayToLocation::Find(const std::string& nameID) {
    const auto places = FindAll<FindWayToLocation>(true);
    // Compares the nameID, not the object's name; of two places with the same one the first found
    // wins.
    const auto found = std::ranges::find(places, nameID, &FindWayToLocation::nameID);
    return found == places.end() ? nullptr : *found;
}

std::string FindWayToLocation::LocalName() const {
    // An event without a stored name falls through: it is no neighbour either, so the localised
    // term or the object's name is used.
    if (nameID == "Event" && kTargetName.Exists())
        return kTargetName.Get();
    const Neighbour* neighbour = NeighbourAt(nameID);
    return neighbour && neighbour->name.Exists() ? neighbour->name.Get()
                                                 : Locale::TextOr(LocalTerm, object->Name());
}

std::string FindWayToLocation::NeighbourName() const {
    const Neighbour* neighbour = NeighbourAt(nameID);
    return neighbour ? neighbour->name.Get() : "";
}

bool FindWayToLocation::HeroLiesHere() const {
    const auto* entrance = Entrance();
    const auto liesIn = [&](const std::string& scene) {
        return LocationSaverLoader::HeroLiesAt(scene, entrance->difficulty, NeighbourName());
    };
    // liesIn reads entrance without a check, so the test for null has to stay in front of it.
    return entrance && (liesIn(entrance->nameLocation) || liesIn(entrance->nameLocation + "_floor1"));
}

void FindWayToLocation::End() const {
    if (const auto* entrance = Entrance())
        LocationSaverLoader::End("LocationSave" + entrance->nameLocation + NeighbourName());
}

Fare FindWayToLocation::FareFrom(Vec3 departure, Vec3 target) const {
    // Depth is left out: only x and y count as distance on the map.
    const float distance = glm::distance(Vec2(departure), Vec2(target));
    const int units = RoundHalfEven(distance);
    // Whole points, rounded down; a rate of zero or less makes the journey free instead of
    // dividing by it.
    const auto price = [units](int unitsAPoint) { return unitsAPoint > 0 ? units / unitsAPoint : 0; };
    constexpr int tank = 100, farthest = 93; // so that a rested hero gets everywhere
    Fare fare;
    // With 25 units a point, 1000 units cost 40; 2500 would cost 100, a full tank, and are charged
    // 93.
    fare.energy = price(CalculateEnergyRun) < tank ? price(CalculateEnergyRun) : farthest;
    fare.fuel = price(CalculateFuelDrive);
    // Walking is given in seconds a unit and multiplies, the other two in units a second and
    // divide: by default 1000 units take 100 s on foot, 25 s running and 12.5 s driving.
    fare.walk = distance * WalkToDevide;
    fare.run = distance / RunToDevide;
    fare.drive = distance / DriveToDevide;
    return fare;
}

bool FindWayToLocation::Vanishes(float seconds) const {
    const std::string life = "LiveTimeLock" + object->Name();
    // A place without this key doesn't run out. The journey is cut to whole seconds: 60 left and
    // 60.9 on the way means it is gone, 60.5 left means it is still there.
    return PlayerPrefsExtend::HasKey(life) && PlayerPrefsExtend::GetFloat(life) <= std::floor(seconds);
}

const HardandSceneNameOnBtn* FindWayToLocation::Entrance() const {
    const auto* way = object->GetInChildren<HardandSceneNameOnBtn>(true);
    // An entrance without a scene name counts as none, so callers may build save keys from
    // nameLocation unchecked.
    return way && !way->nameLocation.empty() ? way : nullptr;
}

PlaceOfMap FindWayToLocation::MapPlace() const {
    return {nameID, LocalTerm, locationName, NeighbourName()};
}

void FindWayToLocation::FindVector2() {
    if (TravelPopup::Instance)
        TravelPopup::Instance->Show(*this);
}

void FindWayToLocation::SetCurLocationReset() const {
    HeroArrives(MapPlace());
    LocationSaverLoader::ClearSaveLocationAfterMoving(); // what he has felled and mined elsewhere grows back
    object->SetTag("CurrentLocation");
    if (CurrentLocation::Instance)
        CurrentLocation::Instance->SetLocationToMain();
}

} // namespace game
