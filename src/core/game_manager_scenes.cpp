// What the hub does when the scene changes.
#include "analytics/statistic_manager.hpp"
#include "characters/base_character_controller.hpp"
#include "core/game_manager.hpp"
#include "core/offers_condition.hpp"
#include "core/player_prefs_extend.hpp"
#include "enemies/fauna_movement_controller.hpp"
#include "inventory/box_window.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/object_saver_loader.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "runtime/scene/content.hpp"
#include "store/store.hpp"

#include <algorithm>
#include <unordered_map>

namespace game {
using namespace rt;

void GameManager::LoadScene(const std::string& sceneName) {
    SavePlaceAndBag();
    PlayerPrefsExtend::SetString("NameNextScene", sceneName);
    SetCurrentLocation(sceneName); // only now: the place was saved under its own name
    rt::LoadScene("IntermediateScene");
}

void GameManager::SavePlaceAndBag() {
    if (LocationSaverLoader::Instance)
        LocationSaverLoader::Instance->SaveLocation("");
    if (Instance)
        Instance->SaveInventory();
}

void GameManager::SaveInventory() {
    for (ObjectSaverLoader* container : FindAll<ObjectSaverLoader>(true))
        container->Save();
    PlayerPrefsExtend::Save();
}

bool GameManager::IsPlayScene(const std::string& scene) {
    return std::ranges::find(unGameableScene, scene) == unGameableScene.end();
}

void GameManager::HideInventoryWindows() {
    const auto hide = [](const auto& owner) {
        if (owner && owner->window)
            owner->window->Hide();
    };
    hide(InventoryWindow::Instance);
    hide(BoxWindow::Instance);
}

void GameManager::OpenStore(const std::string& sourse, const std::string& section) {
    if (!Store::Instance)
        if (const Object* store = LoadTemplate("UI/StoreMain"))
            Instantiate(*store).SetName("StoreMain");
    if (Store::Instance)
        Store::Instance->OpenShop(sourse, section == "coins" ? 4 : section == "medicine" ? 5 : 0);
}

Object* GameManager::GetParentOfTag(const std::string& nameTag) {
    static std::unordered_map<std::string, Ref<Object>> parentObjectsOfTags;
    if (nameTag.empty())
        return nullptr;
    Ref<Object>& parent = parentObjectsOfTags[nameTag];
    if (!parent) {
        Object* found = FindObject(nameTag);
        parent = found ? found : &Create(nameTag);
    }
    return parent.Get();
}

void GameManager::OnSceneLoaded(const std::string& scene) {
    if (StatisticManager::Instance && IsPlayScene(scene)) {
        if (scene != "Locations")
            StatisticManager::Instance->AddTravelComeIn(GetCurrentLocationName(false));
        StatisticManager::Instance->CommitToDatabase();
    }
    if (scene == "Level01") {
        if (!OffersCondition::WasInHomeLocation())
            OffersCondition::SetIsFirstTimeInHomeLocation(true);
        if (!OffersCondition::WereHomesEnemiesKilled())
            StartRoutine(DelayedSubscribe());
        return;
    }
    // That the key is there says that the player has been there.
    if (scene == "TipOffFromRaiders" && !PlayerPrefsExtend::HasKey("WasEnteredInRaidsLocation"))
        PlayerPrefsExtend::SetInt("WasEnteredInRaidsLocation", 1);
    const bool hasBunker = std::ranges::find(withBoonkerScenes, scene) != withBoonkerScenes.end();
    if (hasBunker && !PlayerPrefsExtend::HasKey("ArrivaledToBunker"))
        PlayerPrefsExtend::SetInt("ArrivaledToBunker", 0);
}

Routine GameManager::DelayedSubscribe() {
    co_await Seconds{8}; // the enemies have come by then
    if (!LocationSettings::Instance)
        co_return;
    RedDeerCount = 0;
    for (const auto& enemy : LocationSettings::Instance->EnemyBaseControllers) {
        if (!enemy)
            continue;
        enemy->OnDeath.Add(*this, [this] { scanRemainEnemys(); });
        if (enemy->object->Get<FaunaMovementController>())
            ++RedDeerCount;
    }
}

void GameManager::scanRemainEnemys() {
    if (!LocationSettings::Instance)
        return;
    const auto all = static_cast<int>(LocationSettings::Instance->EnemyBaseControllers.size());
    if (all - RedDeerCount - 1 <= 0) // the dying one is still in the list
        OffersCondition::SetWereHomesEnemiesKilled(true);
}

} // namespace game
