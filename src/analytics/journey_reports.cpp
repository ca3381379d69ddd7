// What is reported of the ways over the map, and of the places at their ends.
#include "analytics/analytics_manager.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/visited_place.hpp"
#include "inventory/inventory_main.hpp"
#include "locations/location_settings.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {

namespace {

using Hub = AnalyticsManager;

// The listeners for places ask this to keep the map itself from being noted as a place.
bool OnMap() {
    return rt::ActiveSceneName() == GameScenes::map;
}

const int scenes = Game::SceneEntered.Add([](const std::string& scene) {
    // The main menu overwrites both places, so that a journey from before it isn't carried into
    // the next game.
    if (Hub::Instance && scene == "MainMenu")
        Hub::Instance->location1 = Hub::Instance->location2 = scene;
    if (scene == GameScenes::map)
        Hub::Report(Reported::MapOpen);
});

const int arrivals = LocationSettings::Entered.Add([] {
    if (!Hub::Instance || OnMap())
        return;
    // The place is noted before the three reports, because they are given no values of their own
    // and the hub is where the place is kept.
    Hub::Instance->location1 = kLocName.Get();
    Hub::Report(Reported::Progression);
    Hub::Report(Reported::ChangeLocation);
    Hub::Report(Reported::MapLocationVisit);
});

const int departures = LocationSettings::Left.Add([] {
    // Leaving writes only the place left. If kLocName reads A now and B on arrival, the reports
    // made there find location1 = B and location2 = A.
    if (Hub::Instance && !OnMap())
        Hub::Instance->location2 = kLocName.Get();
});

const int journeys = Traveller::SetOut.Add([](const Journey& way) {
    if (!Hub::Instance)
        return;
    // Way and price are noted for every journey, before the return below, so that they are there
    // for the reports on arrival.
    Hub::Instance->mapWay = way.by == Travel::Drive ? "Moto" : rt::EnumName(way.by);
    Hub::Instance->mapWayPrice = way.price;
    if (way.by != Travel::Drive)
        return;
    // A drive notes its destination at once, ahead of the arrival, since its report goes out now.
    // Without an inventory, 0 slots are told.
    Hub::Instance->location1 = way.destination;
    Hub::Report(Reported::MapTransportUse,
                {InventoryMain::Instance ? InventoryMain::Instance->CountSlotsInTransport() : 0});
});

const int walks = Traveller::Arrived.Add([](const Journey& way) {
    if (way.by == Travel::Walk)
        Hub::Report(Reported::RunTap, {way.price});
});

const int raiders = EnterCurrentLocation::Entering.Add([](const std::string& scene) {
    if (scene == "RaiderCamp")
        Hub::Report(Reported::Raiders, {"Come to raiders location"});
    if (scene == "TipOffFromRaiders")
        Hub::Report(Reported::Raiders, {"Go raiding"});
});

} // namespace

} // namespace game
