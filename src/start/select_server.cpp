/*
 * Takes the player from the start scene into the game. SetStartParams waits for the inventory,
 * Choose picks the scene to enter, and PickServer starts LoadBundle, which opens the scenes
 * archive and hands it to GameManager. Finish then fills the progress bar and loads the next
 * scenes. A failed archive is logged but doesn't break this chain.
 */
#include "start/select_server.hpp"

#include "core/first_steps.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SelectServer)

namespace {

// The game ended while he lay dead: nobody asked the player where to go on.
void TellOfDeathAtHome(GameManager& hub) {
    static int waits = 0;
    // Drops the listener of an earlier call, so repeated calls don't tell the player twice.
    Game::SceneEntered.Remove(waits);
    waits = Game::SceneEntered.Add(hub, [](const std::string& scene) {
        // Entering another scene leaves the listener waiting until home is reached.
        if (scene != GameScenes::home)
            return;
        // Removed on the first arrival at home, so later visits bring no message.
        Game::SceneEntered.Remove(waits);
        GameManager::Instance->CallLater(
            [] {
                News::Meanwhile(
                    Locale::TextOr("Death_Popup/WokeAtHome",
                                   "You died and woke up at home. Your things wait where you fell"));
            },
            1);
    });
}

} // namespace

std::string SelectServer::ArchivePath() {
    return Files::DataDirectory() + "/AssetBundles/scenes";
}

Routine SelectServer::SetStartParams() {
    while (!InventoryManager::wasInventoryLoaded)
        co_await Seconds{0.1f};
    Choose();
    PickServer();
}

void SelectServer::Choose() {
    // From level 2 on the tutorial is off, whatever the flag held before.
    if (GameManager::Instance->LVL >= 2)
        kFlagTutorial.Set(false);
    SceneName = SceneOfNextStart();
    GameManager& hub = *GameManager::Instance;
    if (kDie.Get()) { // which the location that comes settles
        hub.Recover();
        TellOfDeathAtHome(hub);
    }
    MoveHero(SceneToEnter{SceneName});
}

void SelectServer::PickServer() {
    const std::string tempPath = ArchivePath();
    Log::Info("#tempPath {}", tempPath);
    progress->object->SetActive(true);
    StartRoutine(LoadBundle(tempPath));
}

// The path is taken by value because the routine runs on after PickServer has returned and its
// local string is gone.
Routine SelectServer::LoadBundle(std::string path) {
    Log::Info("#path {}", path);
    bundle = Archive::Open(path);
    while (!bundle->Advance()) {
        progress->Set(bundle->Progress());
        Log::Info("## bundle.progress {}", bundle->Progress());
        co_await NextFrame{};
    }
    if (bundle->Ready())
        GameManager::Instance->AssetBundleScenes = bundle;
    else
        Log::Error("Failed to load AssetBundle!"); // the loading screen tries once more
    // Lets go of this component's hold; an archive that is ready lives on through
    // AssetBundleScenes.
    bundle = nullptr;
    StartRoutine(Finish());
}

Routine SelectServer::Finish() {
    co_await Seconds{0.1f};
    // Goes on from where loading left the bar. From 0.5 it takes 17 steps of 0.03, the last
    // reaching about 1.01, with a pause of 0.01 seconds after each.
    _progress = progress->value;
    while (_progress < 1) {
        _progress += 0.03f;
        progress->Set(_progress);
        co_await Seconds{0.01f};
    }
    LoadScene("Resources", LoadMode::Add);
    LoadScene("IntermediateScene");
}

} // namespace game
