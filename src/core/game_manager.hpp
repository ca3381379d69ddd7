// The root of the running game: one object that lives across all scenes, from "MainMenu" on, and keeps the
// player's state. Everything else reaches it through GameManager::Instance, or a single part of it, such as
// PlayerState::Instance, by that part's header, which changes less often.
#pragma once

#include "core/boosters_state.hpp"
#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/player_state.hpp"
#include "core/raid_state.hpp"
#include "core/run_notes.hpp"
#include "core/shops_state.hpp"
#include "core/skills_state.hpp"
#include "core/travel_state.hpp"
#include "core/world_clock.hpp"
#include "runtime/scene/component.hpp"

#include <string>
#include <vector>

namespace rt {
class Archive;
class Text;
} // namespace rt

namespace game {

struct SceneOptions {
    std::string name;
    bool loadFromBundle; // taken from the scenes archive, not from the program's own content
};

class GameManager : public rt::Component,
                    public GameDates,
                    public GameScenes,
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

    bool isFirstScreen = true; // until the first loading screen has been shown
    int RedDeerCount = 0;      // animals among the enemies at home
    std::vector<SceneOptions> SceneOptionsList;
    std::shared_ptr<rt::Archive> AssetBundleScenes; // none until the main menu has loaded it

    static std::string VersionApp(); // whose archives this device holds
    static void SetVersionApp(const std::string& version);

    // Saves everything, then changes scene by way of the loading screen.
    void LoadScene(const std::string& sceneName);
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
    static void OnSceneLoaded(const std::string& scene);
};

} // namespace game
