#include "analytics/statistic_manager.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/travel_state.hpp"
#include "crafting/item_crafted.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/item_database.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {

namespace {

const int travels = Game::SceneEntered.Add([](const std::string& scene) {
    if (!StatisticManager::Instance || !GameScenes::IsPlayScene(scene))
        return;
    if (scene != "Locations")
        StatisticManager::Instance->AddTravelComeIn(TravelState::GetCurrentLocationName(false));
    StatisticManager::Instance->CommitToDatabase();
});
const int journeys = Traveller::Arrived.Add([](const Journey&) {
    if (StatisticManager::Instance)
        StatisticManager::Instance->AddTravelWalk(TravelState::GetCurrentLocationName(false));
});
const int deaths = PlayerMainCharacterController::Killed.Add([](const std::string&) {
    if (StatisticManager::Instance)
        StatisticManager::Instance->AddDieHero(TravelState::GetCurrentLocationName(false));
});
const int furniture = OnItemCrafted.Add([](const ItemCrafted& crafted) {
    if (StatisticManager::Instance && crafted.byHand &&
        crafted.item == crafted.blueprint.resultItems.front().item &&
        ItemManager::database().Create(crafted.item)->categoryName() == "Furniture")
        StatisticManager::Instance->AddBuilding(crafted.blueprint);
});
const int cloudCopies = CloudSaveController::Saving.Add([](bool) {
    if (StatisticManager::Instance)
        StatisticManager::Instance->CommitToDatabase();
});

} // namespace

} // namespace game
