/*
 * Records where the hero is, both in the hub's TravelState and in stored values, whenever he
 * enters a scene or a place of the map. A move to the home scene passes through ComeHome, which
 * calls the place overload of MoveHero, so scene and place agree. HeroArrives builds on that
 * overload too and adds the time of arrival. The scene overload needs a living TravelState; the
 * place overload does without one.
 */
#include "core/move_hero.hpp"

#include "core/attacked_while_away.hpp"
#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/saving.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>

namespace game {

static void ComeHome(TravelState& hub, bool fromElsewhere) {
    MoveHero(PlaceOfMap{"Home", "Places/Level01", LocationName::Home});
    // Only a missing time is filled in, so a time that HeroArrives wrote on the way here stays.
    if (!kTimeAtHome.Exists())
        GameDates::WriteTimestamp(kTimeAtHome.key, rt::TrustedClock::LocalNow());
    hub.difficulty = DifficultyType::None;
    if (fromElsewhere) {
        // A program killed before he saw his home lets him arrive once more, now without a vehicle.
        if (!hub.travelTransportName.empty() || !kRaiderAttackPassed.Get())
            kCameHomeOn.Set(hub.travelTransportName);
        HeroComesHome();
    }
    // Comes last because the vehicle's name is still read above.
    hub.SaveTravelTransport(Transport::None, "");
}

void MoveHero(const SceneToEnter& to) {
    TravelState& hub = *TravelState::Instance;
    // Saves asked for below wait until this goes out of scope, so one write carries the whole
    // move.
    const PlayerPrefsExtend::OneCommit together;
    // Must be read before SetCurrentLocation replaces it.
    const bool wasHome = hub.CurrentLocation() == GameScenes::home;
    kNameNextScene.Set(to.name);
    hub.SetCurrentLocation(to.name);
    hub.difficulty = to.difficulty;
    hub.CurrentNeighbor = to.neighbour;
    if (to.name == GameScenes::home)
        ComeHome(hub, !wasHome);
    else if (!kRaiderAttackPassed.Get()) // else he hasn't seen yet what they took
        kCameHomeOn.Forget();
}

void MoveHero(const PlaceOfMap& to) {
    kLocName.Set(to.nameID);
    kLocNameForeDie.Set(to.nameID);
    TravelState::SetCurrentLocationName(to.locationName);
    if (!to.LocalTerm.empty())
        kLocNameLocalizeKey.Set(to.LocalTerm);
    if (TravelState* hub = TravelState::Instance.Get())
        hub->CurrentNeighbor = to.neighbour;
    if (!to.neighbour.empty())
        kNairborRoda.Set(to.neighbour);
    // Moving to any other place ends a visit of the laboratory that was to go on.
    if (to.nameID != "Suburbs")
        KeepLaboratory(false, "");
}

void HeroArrives(const PlaceOfMap& at) {
    MoveHero(at);
    if (at.nameID == "Home")
        GameDates::WriteTimestamp(kTimeAtHome.key, rt::TrustedClock::LocalNow());
    else
        kTimeAtHome.Forget();
    const auto& bunkers = GameScenes::withBoonkerLocations;
    if (std::ranges::find(bunkers, at.nameID) != bunkers.end() && !kArrivaledToBunker.Exists())
        kArrivaledToBunker.Set(1);
}

void KeepLaboratory(bool goesOn, const std::string& floor) {
    kContinueChimLab.Set(goesOn);
    kChimLabFloor.Set(floor);
}

} // namespace game
