#include "analytics/statistic_manager.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/travel_state.hpp"
#include "hero/player_main_character_controller.hpp"

namespace game {

namespace {

const int travels = Game::SceneEntered.Add([](const std::string& scene) {
    if (!StatisticManager::Instance || !GameScenes::IsPlayScene(scene))
        return;
    if (scene != "Locations")
        StatisticManager::Instance->AddTravelComeIn(TravelState::GetCurrentLocationName(false));
    StatisticManager::Instance->CommitToDatabase();
});
const int deaths = PlayerMainCharacterController::Killed.Add([](const std::string&) {
    if (StatisticManager::Instance)
        StatisticManager::Instance->AddDieHero(TravelState::GetCurrentLocationName(false));
});
const int cloudCopies = CloudSaveController::Saving.Add([](bool) {
    if (StatisticManager::Instance)
        StatisticManager::Instance->CommitToDatabase();
});

} // namespace

} // namespace game
