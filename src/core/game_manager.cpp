#include "core/game_manager.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/store.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(GameManager)

// Belongs to the device, not to the game: it must not travel with a snapshot, so it passes the tracking by.
std::string GameManager::VersionApp() {
    return Store::GetString("VersionApp");
}
void GameManager::SetVersionApp(const std::string& version) {
    Store::SetString("VersionApp", version);
}

std::string GameManager::EnglishName(const std::string& key) {
    return Locale::EnglishText(key).value_or(key);
}

void GameManager::UpdateCounter(int number, Text& counter) {
    const bool shown = number > 0;
    if (Object* parent = counter.object->Parent())
        if (Image* picture = parent->Get<Image>())
            picture->colour = Colour(1, 1, 1, shown ? 1 : 0);
    counter.text = shown ? std::to_string(number) : "";
}

void GameManager::OnCreate() {
    if (Instance) {
        Destroy(object); // came with a scene that is loaded again
        return;
    }
    CollectDeadsData = PlayerPrefsExtend::GetInt("CollectDeadsData", 1);
    Instance = this;
    PlayerState::Instance = this;
    TravelState::Instance = this;
    WorldClock::Instance = this;
    BoostersState::Instance = this;
    RaidState::Instance = this;
    KeepAcrossScenes(*object);
    LoadTrader();
    LoadEnergyAndTransport();
    dateLiveInGame();
    World::Current().sceneLoaded.Add(*this, [](Scene& scene, LoadMode) { OnSceneLoaded(scene.Name()); });
    for (const std::string& name : archivedScenes)
        SceneOptionsList.push_back({name, true});
}

void GameManager::OnStart() {
    LoadStats();
    LoadFuel();
    LoadReputation();
    HintYucca = PlayerPrefsX::GetBool("HintYucca", true);
    HintTwo = PlayerPrefsX::GetBool("HintTwo", true);
    LoadReputationShop();
    LoadBoosters();
    LoadSkills();
    LoadRaiderItems();
    LoadTimeOfDay();

    if (LVL >= 3)
        DisableHints();
    Game::Loaded();
}

// In the store only: hints already on their way in this run are still given.
void GameManager::DisableHints() {
    for (const char* hint : {"Hint_Joystic", "Hint_Building", "Hint_FirstCraft_AxePickaxe", "Hint_Auto",
                             "Hint_Mail", "Hint_Attack"})
        PlayerPrefsX::SetBool(hint, true);
    for (const char* hint : {"Inventory_HintCraft_20", "Inventory_HintCraft_3", "Inventory_HintBox_TakeAll"})
        PlayerPrefsExtend::SetInt(hint, 1);
    for (const char* hint : {"HintTwo", "HintYucca", "HintThree", "HintFindBus"})
        PlayerPrefsX::SetBool(hint, true);
}

void GameManager::OnUpdate() {
    StepTimeOfDay(Time().delta, ActiveSceneName());
    Store::SetInt("TimeRodaSaveDevice", CurrentDate());
}

// A paused app may be ended without a word, so all is kept here too.
void GameManager::OnPause(bool paused) {
    SaveTimeOfDay();
    SetTimeRodaSaveOnDevice(CurrentDate());
    if (!paused) {
        PlayerPrefsExtend::Save();
        return;
    }
    SavePlaceAndBag();
}

void GameManager::OnQuit() {
    WriteTimestamp("sysString", TrustedClock::LocalNow());
    SaveTimeOfDay();
    Log::Info("Date in game {}", LocalTime.ToText());
    SetTimeRodaSaveOnDevice(CurrentDate());
    SavePlaceAndBag();
}

} // namespace game
