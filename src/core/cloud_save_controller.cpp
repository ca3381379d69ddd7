/*
 * Hands a save to the cloud controller first, then commits the statistics, if their manager exists
 * at that moment.
 */
#include "core/cloud_save_controller.hpp"

#include "analytics/statistic_manager.hpp"
#include "start/gpg_load_save_controller.hpp"

namespace game::CloudSaveController {

void SaveGame(bool preSaveToLocal) {
    SaveToCloud::GPG_LoadSaveController::Instance().Save(preSaveToLocal);
    if (StatisticManager::Instance)
        StatisticManager::Instance->CommitToDatabase();
}

} // namespace game::CloudSaveController
