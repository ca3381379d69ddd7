#include "core/move_hero.hpp"

#include "core/attacked_while_away.hpp"
#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/saving.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "runtime/services/clock.hpp"

namespace game {

static void ComeHome(TravelState& hub, bool fromElsewhere) {
    MoveHero(PlaceOfMap{"Home", "Places/Level01", LocationName::Home});
    if (!kTimeAtHome.Exists())
        GameDates::WriteTimestamp(kTimeAtHome.key, rt::TrustedClock::LocalNow());
    hub.difficulty = DifficultyType::None;
    if (fromElsewhere) {
        // A program killed before he saw his home lets him arrive once more, now without a vehicle.
        if (!hub.travelTransportName.empty() || !kRaiderAttackPassed.Get())
            kCameHomeOn.Set(hub.travelTransportName);
        HeroComesHome();
    }
    hub.SaveTravelTransport(Transport::None, "");
}

void MoveHero(const SceneToEnter& to) {
    TravelState& hub = *TravelState::Instance;
    const PlayerPrefsExtend::OneCommit together;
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
    if (to.nameID != "Suburbs") {
        kContinueChimLab.Set(false);
        kChimLabFloor.Set("");
    }
}

} // namespace game
