#include "analytics/analytics_manager.hpp"

#include "core/game_manager.hpp"

namespace game {

namespace {

const int launches = Game::Loaded.Add([] {
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->AppLaunch("ordinary");
    GameManager& hub = *GameManager::Instance;
    hub.StatSaved.Add(hub, [](PlayerStat stat, float value, bool) {
        if (stat == PlayerStat::LVL && AnalyticsManager::Instance)
            AnalyticsManager::Instance->LevelUp(static_cast<int>(value));
    });
});

} // namespace

} // namespace game
