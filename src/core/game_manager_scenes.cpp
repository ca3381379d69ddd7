// What the hub does when the scene changes.
#include "core/game_manager.hpp"
#include "core/offers_condition.hpp"
#include "core/player_prefs_extend.hpp"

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
    SavingPlace();
    SaveInventory();
}

void GameManager::SaveInventory() {
    SavingBag();
    PlayerPrefsExtend::Save();
}

bool GameManager::IsPlayScene(const std::string& scene) {
    return std::ranges::find(unGameableScene, scene) == unGameableScene.end();
}

void GameManager::HideInventoryWindows() {
    HidingInventoryWindows();
}

void GameManager::OpenStore(const std::string& sourse, const std::string& section) {
    OpeningStore(sourse, section);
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
    if (scene == "Level01" && !OffersCondition::WasInHomeLocation())
        OffersCondition::SetIsFirstTimeInHomeLocation(true);
    // That the key is there says that the player has been there.
    if (scene == "TipOffFromRaiders" && !PlayerPrefsExtend::HasKey("WasEnteredInRaidsLocation"))
        PlayerPrefsExtend::SetInt("WasEnteredInRaidsLocation", 1);
    const bool hasBunker = std::ranges::find(withBoonkerScenes, scene) != withBoonkerScenes.end();
    if (hasBunker && !PlayerPrefsExtend::HasKey("ArrivaledToBunker"))
        PlayerPrefsExtend::SetInt("ArrivaledToBunker", 0);
    SceneEntered(scene);
}

} // namespace game
