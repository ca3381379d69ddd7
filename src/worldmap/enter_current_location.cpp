#include "worldmap/enter_current_location.hpp"

#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/saving.hpp"
#include "core/transport.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "locations/location_reloader.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/threat/raid_threat.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(HardandSceneNameOnBtn)
REGISTER_COMPONENT(EnterCurrentLocation)

void EnterCurrentLocation::LevelEnter() {
    const auto* place = CurrentLocation::Instance ? CurrentLocation::Instance->Place() : nullptr;
    const auto* way = place ? place->Entrance() : nullptr;
    if (enters_ || !way)
        return;
    enters_ = true;
    const bool goesOn = place->nameID == "Suburbs" && kContinueChimLab.Get() && !kChimLabFloor.Get().empty();
    const std::string scene = goesOn ? kChimLabFloor.Get() : way->nameLocation;
    if (LoadSceneBg)
        LoadSceneBg->Show();
    GameDates::WriteTimestamp(kLastLeft, TrustedClock::LocalNow());
    if (auto* reloader = place->object->Get<LocationReloader>())
        reloader->TimeEnterWthrite();
    Entering(scene);
    CallLater([scene, difficulty = way->difficulty] { Enter(scene, difficulty); }, 0.5f);
}

void EnterCurrentLocation::EnterHome() {
    if (!kTimeAtHome.Exists())
        GameDates::WriteTimestamp(kTimeAtHome.key, TrustedClock::LocalNow());
    RaidThreat::SettleAtHome();
    TravelState::Instance->SaveTravelTransport(Transport::None, "");
}

void EnterCurrentLocation::Enter(const std::string& scene, DifficultyType difficulty) {
    TravelState& hub = *TravelState::Instance;
    {
        const PlayerPrefsExtend::OneCommit together;
        PlayerPrefsExtend::Save();
        if (scene == GameScenes::home)
            EnterHome();
        hub.difficulty = difficulty;
        hub.SetCurrentLocation(scene);
        kNameNextScene.Set(scene);
    }
    rt::LoadScene("IntermediateScene");
}

} // namespace game
