// Notes when nobody but animals is left at home.
#include "characters/base_character_controller.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/offers_condition.hpp"
#include "enemies/fauna_movement_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

namespace {

void ScanRemainEnemies() {
    if (!LocationSettings::Instance || !GameManager::Instance)
        return;
    // With three listed and two animals counted, 3 - 2 - 1 = 0 and the flag is set; with four
    // listed one is left and nothing happens.
    const auto all = static_cast<int>(LocationSettings::Instance->EnemyBaseControllers.size());
    if (all - GameManager::Instance->RedDeerCount - 1 <= 0) // the dying one is still in the list
        OffersCondition::SetWereHomesEnemiesKilled(true);
}

Routine WatchEnemies() {
    co_await Seconds{8}; // they have come by then
    // The hero may have left during the wait, so the scene and both instances are checked after
    // it.
    if (!LocationSettings::Instance || !GameManager::Instance || ActiveSceneName() != GameScenes::home)
        co_return;
    GameManager::Instance->RedDeerCount = 0;
    for (const auto& enemy : LocationSettings::Instance->EnemyBaseControllers) {
        if (!enemy)
            continue;
        // Animals get the listener too, so their deaths also start a count.
        enemy->OnDeath.Add(*GameManager::Instance, ScanRemainEnemies);
        if (enemy->object->Get<FaunaMovementController>())
            ++GameManager::Instance->RedDeerCount;
    }
}

// Initialising this constant adds the listener at program start. Once the flag is set, later
// visits start no watch.
const int atHome = Game::SceneEntered.Add([](const std::string& scene) {
    if (scene == GameScenes::home && !OffersCondition::WereHomesEnemiesKilled())
        GameManager::Instance->StartRoutine(WatchEnemies());
});

} // namespace

} // namespace game
