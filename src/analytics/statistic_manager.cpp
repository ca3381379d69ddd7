#include "analytics/statistic_manager.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game_manager.hpp"
#include "hero/player_main_character_controller.hpp"

namespace game {

namespace {

const int travels = Game::SceneEntered.Add([](const std::string& scene) {
    if (!StatisticManager::Instance || !GameManager::IsPlayScene(scene))
        return;
    if (scene != "Locations")
        StatisticManager::Instance->AddTravelComeIn(GameManager::GetCurrentLocationName(false));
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
