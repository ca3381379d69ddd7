// The root of the running game: one object that lives across all scenes, from "MainMenu" on, and keeps the
// player's state. Everything else reaches it through GameManager::Instance.
#pragma once

#include "core/boosters_state.hpp"
#include "core/player_state.hpp"
#include "core/raid_state.hpp"
#include "core/run_notes.hpp"
#include "core/shops_state.hpp"
#include "core/skills_state.hpp"
#include "core/travel_state.hpp"
#include "core/world_clock.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/archive.hpp"

#include <string>
#include <vector>

namespace rt {
class Text;
}

namespace game {

struct SceneOptions {
    std::string name;
    bool loadFromBundle; // taken from the scenes archive, not from the program's own content
};

class GameManager : public rt::Component,
                    public PlayerState,
                    public TravelState,
                    public WorldClock,
                    public ShopsState,
                    public SkillsState,
                    public BoostersState,
                    public RaidState,
                    public RunNotes {
public:
    static constexpr int order = -100; // all others start with the state loaded
    static inline rt::Ref<GameManager> Instance;

    bool isFirstScreen = true;             // until the first loading screen has been shown
    bool HintYucca = true, HintTwo = true; // true: the hint is done
    int RedDeerCount = 0;                  // animals among the enemies at home
    std::vector<SceneOptions> SceneOptionsList;
    std::shared_ptr<rt::Archive> AssetBundleScenes; // none until the main menu has loaded it

    static const std::vector<std::string> archivedScenes; // what the scenes archive holds
    static inline const std::vector<std::string> unGameableScene{"Init", "IntermediateScene", "MainMenu",
                                                                 "Resources"};
    static inline const std::vector<std::string> withBoonkerLocations{"Large military bunker", "Suburbs",
                                                                      "Radar stations Center"};
    static inline const std::vector<std::string> withBoonkerScenes{"Large military bunker", "Taun_City",
                                                                   "CKS"};
    static inline const std::vector<std::string> tags{"Enemy", "Resource",
                                                      "DoorOpen"}; // a location saves these

    // Whole seconds since 1970 by the trusted clock. Timers keep UTC; calendar days go by the local one.
    static int CurrentDate();
    static int CurrentDateLocal();
    static rt::DateTime ReadTimestamp(const std::string& key, const rt::DateTime& defaultValue);
    static void WriteTimestamp(const std::string& key, const rt::DateTime& time);
    static rt::DateTime dateLiveInGame(); // of the first start
    static void SetDateLiveInGame(const rt::DateTime& time);

    static int TimeRodaSaveOnDevice(); // when this device last saved
    static void SetTimeRodaSaveOnDevice(int time);
    static std::string VersionApp(); // whose archives this device holds
    static void SetVersionApp(const std::string& version);

    // What the hub has done by floors that it can't see. Who does it subscribes for the whole run, in the
    // file that knows how.
    static inline rt::Signal<> Loaded;                 // the stored state, at the program's start
    static inline rt::Signal<> SavingPlace, SavingBag; // into the store; in this order
    static inline rt::Signal<> HidingInventoryWindows;
    static inline rt::Signal<const std::string&, const std::string&> OpeningStore; // as OpenStore is called

    static inline rt::Signal<const std::string&> SceneEntered; // its name; all its objects stand

    // Saves everything, then changes scene by way of the loading screen.
    void LoadScene(const std::string& sceneName);
    static void SaveInventory();   // all that lies in bags, boxes and stations
    static void SavePlaceAndBag(); // the place first, so that the disk never holds a thing in both or in none
    static bool IsPlayScene(const std::string& scene); // none of unGameableScene
    static void HideInventoryWindows();                // all in which items are handled
    // The object under which all of one tag are gathered, made when missing; none for "".
    static rt::Object* GetParentOfTag(const std::string& nameTag);
    // At the goods of a section: "coins", "medicine" or any. sourse tells where the player came from.
    static void OpenStore(const std::string& sourse, const std::string& section);
    // A badge: the number on its picture, or nothing for 0.
    static void UpdateCounter(int number, rt::Text& counter);
    static std::string EnglishName(const std::string& key); // of a text's term; the term itself when unknown

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    DESCRIBE(GameManager, (rt::Component, TravelState, WorldClock, ShopsState), LoadScene)

private:
    void DisableHints();
    static void OnSceneLoaded(const std::string& scene);
};

} // namespace game
