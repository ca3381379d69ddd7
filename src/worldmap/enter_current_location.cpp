/*
 * Takes the hero from the map into the place where he stands. LevelEnter chooses the scene and
 * notes the time at once; half a second later it saves, moves him and loads IntermediateScene.
 */
#include "worldmap/enter_current_location.hpp"

#include "core/game_dates.hpp"
#include "core/move_hero.hpp"
#include "core/saving.hpp"
#include "core/visited_place.hpp"
#include "locations/location_reloader.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/services/clock.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/find_way_to_location.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(HardandSceneNameOnBtn)
REGISTER_COMPONENT(EnterCurrentLocation)

void EnterCurrentLocation::LevelEnter() {
    const auto* place = CurrentLocation::Instance ? CurrentLocation::Instance->Place() : nullptr;
    const auto* way = place ? place->Entrance() : nullptr;
    // A second tap during the delay does nothing. A place without an entrance leaves enters_
    // unset, so a later tap can still succeed.
    if (enters_ || !way)
        return;
    enters_ = true;
    // In the Suburbs a stored floor replaces the entrance's scene if the flag is set too;
    // difficulty and neighbour still come from the place.
    const bool goesOn = place->nameID == "Suburbs" && kContinueChimLab.Get() && !kChimLabFloor.Get().empty();
    const std::string scene = goesOn ? kChimLabFloor.Get() : way->nameLocation;
    if (LoadSceneBg)
        LoadSceneBg->Show();
    GameDates::WriteTimestamp(kLastLeft, TrustedClock::LocalNow());
    if (auto* reloader = place->object->Get<LocationReloader>())
        reloader->TimeEnterWthrite();
    Entering(scene);
    const SceneToEnter to{scene, way->difficulty, place->NeighbourName()};
    // Holds its own copy, as the locals are gone when this runs.
    CallLater(
        [to] {
            {
                // The inner block ends this commit before the next scene is loaded.
                const PlayerPrefsExtend::OneCommit together;
                PlayerPrefsExtend::Save();
                kBunkerEnter.Set(false); // still set when the game was closed on his last way out of a bunker
                kTurnPortalFxOn.Set(false);
                MoveHero(to);
            }
            rt::LoadScene("IntermediateScene");
        },
        0.5f);
}

} // namespace game
