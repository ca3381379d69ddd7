/*
 * Takes him from place to place over the map and books the time and energy of each way. GoTo turns
 * a remembered name into a scene and a difficulty, Go opens the map, rests or waits, pays for the
 * way, and Enter loads the scene and notes what lies there and when he came. OpenMap surveys the
 * place he leaves before its scene is gone. The planning reads all this later from places and
 * lastWild, where a "*" after the name marks the floor below.
 */
#include "app/earning_player.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_reloader.hpp"
#include "runtime/scene/world.hpp"
#include "store/energy_refill.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"

namespace game {

void EarningPlayer::EndTheEvening() {
    // Fills the evening up to a full day: after 1500 seconds played, 84900 pass. Spend has already
    // moved the clock by the played part.
    const double pause = 86400 - (played - began);
    away += pause;
    rt::TrustedClock::Advance(pause);
    began = played;
    ++evenings;
    const std::string scene = rt::ActiveSceneName();
    Start(scene);
    LookForPlaces(); // some have gone overnight
}

FindWayToLocation* EarningPlayer::On(const std::string& scene, DifficultyType difficulty) {
    // "Motel_floor1" becomes "Motel", since a floor has no entrance of its own on the map; a name
    // without "_floor" stays whole.
    const std::string entrance = scene.substr(0, scene.find("_floor"));
    for (FindWayToLocation* place : rt::FindAll<FindWayToLocation>(true))
        if (const auto* way = place->Entrance();
            way && way->nameLocation == entrance &&
            (difficulty == DifficultyType::None || way->difficulty == difficulty))
            return place;
    return nullptr;
}

void EarningPlayer::OpenMap() {
    if (rt::ActiveSceneName() == "Locations")
        return;
    // Has to come before KillAndGo, while the things he left are still in the scene.
    if (here != "Home")
        places[here].left = Survey();
    else if (!brings)
        Unload();
    KillAndGo("Locations", DifficultyType::None);
    LookForPlaces();
}

void EarningPlayer::LookForPlaces() {
    for (auto& [name, place] : places) {
        place.there = FindWayToLocation::Find(Above(name))->object->Active();
        // There and back from home, walked or run as his energy allows at this moment.
        const float fare = name == "Home" ? 0 : 2 * Way("Home", Above(name)).first;
        place.fresh.fare = place.left.fare = fare;
    }
}

// With too little energy he walks, which costs more time but no energy. Rest takes an energy of 0
// as the sign that he would have to walk.
std::pair<float, int> EarningPlayer::Way(const std::string& from, const std::string& to) {
    const auto& target = *FindWayToLocation::Find(to);
    const Fare fare = target.FareFrom(FindWayToLocation::Find(from)->object->transform.LocalPosition(),
                                      target.object->transform.LocalPosition());
    return TravelState::Instance->Energy() < static_cast<float>(fare.energy)
               ? std::pair(fare.walk, 0)
               : std::pair(fare.run, fare.energy);
}

void EarningPlayer::Rest(const std::string& from, const std::string& to) {
    const auto tired = [&] { return from != to && Way(from, to).second == 0; };
    constexpr float tip = 15; // seconds, and points of energy
    // With 12 energy and a way that takes 40, two tips bring him over 27 to 42. He pays only if he
    // is still tired when no videos are left.
    for (; tired() && EnergyRefill::VideosLeft() > 0; EnergyRefill::CountVideo()) {
        Spend("resting", tip);
        TravelState::Instance->SetEnergy(TravelState::Instance->Energy() + tip);
    }
    constexpr int price = 15;
    if (tired())
        EnergyRefill::Buy(price);
}

void EarningPlayer::Go(const std::string& scene, DifficultyType difficulty) {
    OpenMap();
    FindWayToLocation* place = On(scene, difficulty);
    ASSERT_TRUE(place) << scene;
    for (int i = 0; i < 50 && !place->object->Active(); ++i) { // he looks again later
        Spend("waiting", 300);
        // Starting again replaces the scene's objects, so the place has to be looked up anew. The
        // same holds after EndTheEvening below.
        Start("Locations");
        place = On(scene, difficulty);
    }
    EXPECT_TRUE(place->object->Active())
        << scene << " isn't on the map, at level " << PlayerState::Instance->LVL;
    const std::string from = Above(here);
    Rest(from, place->nameID);
    // Who would have to walk for minutes leaves it at that for today, unless it will be gone tomorrow.
    constexpr double patience = 120, shortest = 1200;
    // Sends him to bed only if the way takes over 120 seconds and he has played more than 1200
    // this evening; 1000 played seconds and a long walk still mean walking.
    if (!EventPlace::Named(place->nameID) && Way(from, place->nameID).first > patience &&
        played - began > shortest) {
        EndTheEvening();
        place = On(scene, difficulty);
    }
    // Reckoned again, because tips, a purchase or the night may have changed his energy.
    const auto [seconds, energy] = Way(from, place->nameID);
    Spend("ways", seconds + kLoads);
    TravelState::Instance->SetEnergy(TravelState::Instance->Energy() - static_cast<float>(energy));
    // Set before Enter, which files its notes under this name.
    here = place->nameID;
    place->SetCurLocationReset();
    auto* reloader = place->object->Get<LocationReloader>();
    if (reloader)
        reloader->TimeEnterWthrite();
    const std::string entrance = place->Entrance()->nameLocation;
    Enter(entrance, place->Entrance()->difficulty, reloader ? reloader->ReloadSeconds : 0);
    if (scene != entrance)
        GoDown();
}

void EarningPlayer::Enter(const std::string& scene, DifficultyType difficulty, int reload) {
    KillAndGo(scene, difficulty);
    at = TheHero::object->transform.Position();
    Place& place = places[here];
    place.reload = reload;
    place.entered = Now();
    // Places with a difficulty are the wild ones. GoDown passes None, so a floor below never
    // counts as wild and leaves lastWild alone.
    place.wild = difficulty != DifficultyType::None;
    if (place.wild)
        lastWild = here;
    // Surveyed on the first visit and kept, as what the place holds whenever it is new again.
    if (place.fresh.things.empty())
        place.fresh = Survey();
    if (here == "Home")
        Unload();
}

void EarningPlayer::GoDown() {
    Clear();
    Spend("doors", kDoorsOfAFloor);
    // Read under the old name: the floor below gets its own entry in places, with the same reload
    // time.
    const int reload = places[here].reload;
    here += "*";
    Enter(rt::ActiveSceneName() + "_floor1", DifficultyType::None, reload);
}

void EarningPlayer::GoTo(const std::string& place) {
    if (place == here)
        return;
    // The entrance is looked up on the map, so that has to be open first; the OpenMap in Go then
    // returns at once.
    OpenMap();
    const HardandSceneNameOnBtn& way = *FindWayToLocation::Find(Above(place))->Entrance();
    Go(way.nameLocation + (place.ends_with("*") ? "_floor1" : ""), way.difficulty);
}

// Empties the bag after counting it, so a second call adds nothing twice.
void EarningPlayer::Unload() {
    for (const ItemPtr& item : InventoryManager::GetItemInventory())
        if (item)
            store[item->ID()] += static_cast<int>(item->currentStackSize);
    InventoryManager::RemoveAllItemsInventory();
}

} // namespace game
