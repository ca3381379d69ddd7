/*
 * Runs the hub through its life. OnCreate makes it the instance of each state part and hooks it to
 * saving and scene changes, OnStart loads the rest of the state and then announces it, and
 * OnUpdate moves the time of day on. Pausing and quitting note the time and save.
 */
#include "core/game_manager.hpp"

#include "core/game.hpp"
#include "core/hints.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "core/stored_value.hpp"
#include "core/visited_place.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

constexpr StoredValue<int> kCollectDeadsData{"CollectDeadsData", 1};

REGISTER_COMPONENT(GameManager)

// Belongs to the device, not to the game: it must not travel with a snapshot, so it passes the tracking by.
std::string GameManager::VersionApp() {
    return ValueStore::GetString(PlayerPrefsExtend::kVersionApp);
}
void GameManager::SetVersionApp(const std::string& version) {
    ValueStore::SetString(PlayerPrefsExtend::kVersionApp, version);
}

std::string GameManager::EnglishName(const std::string& key) {
    return Locale::EnglishText(key).value_or(key);
}

void GameManager::UpdateCounter(int number, Text& counter) {
    // Negative numbers count as 0: the text is emptied and the parent's picture, if there is one,
    // turns transparent. A shown picture becomes plain white, whatever tint it had.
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
    CollectDeadsData = kCollectDeadsData.Get();
    // The same object stands behind all these references. They are set before the loads below, so
    // code called from there can already reach the state through them.
    Instance = this;
    PlayerState::Instance = this;
    TravelState::Instance = this;
    WorldClock::Instance = this;
    BoostersState::Instance = this;
    RaidState::Instance = this;
    ShopsState::Instance = this;
    SkillsState::Instance = this;
    RunNotes::Instance = this;
    KeepAcrossScenes(*object);
    // A save gathers the place, the time of day and the bag in this order; listeners of the two
    // signals write their share in between.
    PlayerPrefsExtend::Saving.Add(*this, [this] {
        Game::SavingPlace();
        SaveTimeOfDay();
        Game::SavingBag();
    });
    LoadTrader();
    LoadEnergyAndTransport();
    dateLiveInGame();
    World::Current().sceneLoaded.Add(*this, [](Scene& scene, LoadMode) { OnSceneLoaded(scene.Name()); });
    // The names from the scenes archive are marked as loaded from it; a scene that isn't in that
    // list gets no entry here.
    for (const std::string& name : archivedScenes)
        SceneOptionsList.push_back({name, true});
}

void GameManager::OnStart() {
    LoadStats();
    LoadFuel();
    LoadReputation();
    LoadReputationShop();
    LoadBoosters();
    LoadSkills();
    LoadRaiderItems();
    LoadTimeOfDay();

    if (LVL >= 3)
        Hints::DisableHints();
    // Comes last, so that listeners find the stats, boosters, skills and the rest already loaded.
    Game::Loaded();
}

void GameManager::OnUpdate() {
    StepTimeOfDay(Time().delta, ActiveSceneName());
    // Written each frame, so the stored time is about right even when neither OnPause nor OnQuit
    // gets to run.
    ValueStore::SetInt(kTimeOfSave.key, CurrentDate());
}

// A paused app may be ended without a word, so all is kept here too.
void GameManager::OnPause(bool) {
    // The argument is ignored: going into the pause and coming out of it both save. The time is
    // set first so that the save can include it.
    SetTimeRodaSaveOnDevice(CurrentDate());
    PlayerPrefsExtend::Save();
}

void GameManager::OnQuit() {
    // Only quitting notes this moment; a pause leaves it as it was.
    WriteTimestamp(kLastLeft, TrustedClock::LocalNow());
    Log::Info("Date in game {}", LocalTime.ToText());
    SetTimeRodaSaveOnDevice(CurrentDate());
    PlayerPrefsExtend::Save();
}

} // namespace game
