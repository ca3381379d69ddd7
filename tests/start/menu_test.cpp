// The road from the main menu through the loading screen to the first steps, played without a window.
#include "core/attacked_while_away.hpp"
#include "core/game_manager.hpp"
#include "core/horde_schedule.hpp"
#include "core/location_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/the_hero.hpp"
#include "items/inventory_manager.hpp"
#include "locations/open_doors.hpp"
#include "locations/pine_tree_object.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"
#include "start/content_packer.hpp"
#include "start/scene_preloading.hpp"
#include "start/select_server.hpp"
#include "start/social_manager.hpp"
#include "start/windows_manager.hpp"
#include "worldmap/enter_current_location.hpp"

#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <thread>

using namespace rt;
using namespace game;

namespace {

// Game seconds per frame. The loops below count in these steps, so their limits are game time and
// don't depend on the machine's speed.
constexpr float kFrame = 1.0f / 60;

// Each test gets a new world over an empty store, with the scene archive in its place. The content
// is packed once for the whole suite, and tests work on a copy of the archive, so they may cut or
// remove it.
struct Menu : testing::Test {
    std::unique_ptr<World> world;
    const std::string archive = SelectServer::ArchivePath();

    static void SetUpTestSuite() { PackContent(Packed()); }
    static std::string Packed() { return Files::DataDirectory() + "/packed"; }

    void SetUp() override {
        Input::Reset();
        // The store is emptied before the world is made, or the new objects could begin with
        // values from an earlier test.
        PlayerPrefsExtend::DeleteAll();
        BringArchive();
        Begin();
    }
    void TearDown() override {
        // The world goes before the store is emptied, so anything its objects may still write on
        // their way out is deleted too.
        world.reset();
        Files::Remove(archive);
        PlayerPrefsExtend::DeleteAll();
    }
    // Also repairs a damaged archive: folders that exist are no error, and an old file is
    // overwritten.
    void BringArchive() {
        std::filesystem::create_directories(std::filesystem::path(archive).parent_path());
        std::filesystem::copy_file(Packed() + "/server/AssetBundles/0_1_4/VANTREL/scenes", archive,
                                   std::filesystem::copy_options::overwrite_existing);
    }
    void Begin() {
        // Assigning alone would build the new world while the old one is still alive; the reset
        // keeps them from overlapping.
        world.reset();
        world = std::make_unique<World>();
        UseSceneFiles(*world);
    }
    void Play(float seconds) {
        // Only whole frames are played, so a remainder shorter than a frame still costs a full
        // one.
        for (float t = 0; t < seconds; t += kFrame)
            world->Frame(kFrame);
    }
    // Whether it came; the world clock tells how long it took.
    bool PlayUntil(const std::function<bool()>& ready, float atMost = 15) {
        for (float t = 0; t < atMost && !ready(); t += kFrame)
            world->Frame(kFrame);
        // Asked once more because the last frame allowed may have brought it about. The condition
        // is therefore evaluated often and must have no side effects that matter.
        return ready();
    }
    bool Reaches(const std::string& scene, float atMost = 15) {
        return PlayUntil([&] { return ActiveSceneName() == scene; }, atMost);
    }
    // Looked up on each call, since every load brings a new object. It is valid only while a
    // loading screen is in the scene, so callers open or reach one first.
    ScenePreloading& LoadingScreen() { return *FindFirst<ScenePreloading>(); }
    void OpenLoadingScreen(const std::string& next) {
        // The loading screen learns its target from the store, so the name has to be there before
        // the scene is loaded; the frame after it lets the change of scene happen.
        PlayerPrefsExtend::SetString("NameNextScene", next);
        LoadScene("IntermediateScene");
        world->Frame(kFrame);
    }
    // A hub of its own, without the rest of the main menu.
    void BringHub() {
        Create("Hub").Add<GameManager>();
        world->Frame(kFrame);
    }
};

} // namespace

TEST_F(Menu, FirstSceneFollowsTheTable) {
    struct Row {
        bool died, training;
        int tutorial; // -1: not stored
        float level;
        const char* scene;
    };
    // Death outweighs training, and training outweighs the rest: with the tutorial over, the same
    // flags lead to Level01 after a death but to the map without one.
    for (const Row& row : {
             Row{true, true, 1, 1, "bunker_starting"}, Row{true, true, 0, 1, "Level01"},
             Row{false, true, 1, 1, "bunker_starting"}, Row{false, true, 0, 1, "Locations"},
             Row{false, false, 1, 1, "bunker_starting"}, Row{false, false, 0, 1, "Level01"},
             Row{false, false, -1, 1.4f, "bunker_starting"},
             Row{false, false, 1, 1.5f, "Level01"}, // rounds to 2: the tutorial is over
         }) {
        SCOPED_TRACE(row.scene + std::string(row.died ? " died" : "") + (row.training ? " training" : ""));
        PlayerPrefsExtend::DeleteAll();
        PlayerPrefsX::SetBool("Die", row.died);
        PlayerPrefsX::SetBool("FlagTraining", row.training);
        // With -1 the key stays absent and the level decides: 1.4 rounds to 1, which still means
        // the bunker.
        if (row.tutorial >= 0)
            PlayerPrefsX::SetBool("FlagTutorial", row.tutorial);
        PlayerPrefsExtend::SetFloat("LVL", row.level);
        PlayerPrefsExtend::SetString("LocName", "CKS"); // where he quit
        // A negative time puts the horde in the past, as if it had come while the game was closed.
        HordeComesIn(-60);
        PlayerPrefsExtend::SetFloat("HP", 30);
        PlayerPrefsExtend::SetFloat("Water", 20);
        PlayerPrefsExtend::SetFloat("Radiation", 40);
        Begin();
        BringHub();
        // Anything but None would do; the check below has to see it reset.
        GameManager::Instance->difficulty = DifficultyType::Hard;
        // The flag is static and outlives the world, so each row must lower it again, or the wait
        // for the bag would be skipped from the second row on.
        InventoryManager::wasInventoryLoaded = false;
        auto& server = Create("Menu").Add<SelectServer>();
        server.object->Add<WindowsManager>();
        server.progress = Create("Bar").Add<Slider>();
        Play(0.3f);
        EXPECT_EQ(server.SceneName, "") << "the bag is not loaded yet";
        InventoryManager::wasInventoryLoaded = true;
        ASSERT_TRUE(PlayUntil([&] { return !server.SceneName.empty(); }, 0.2f));
        EXPECT_EQ(server.SceneName, row.scene);
        EXPECT_EQ(PlayerPrefsExtend::GetString("NameNextScene"), row.scene);
        EXPECT_EQ(GameManager::Instance->CurrentLocation(), row.scene);
        EXPECT_EQ(GameManager::Instance->difficulty, DifficultyType::None);
        // A death replaces the stored 30, 20 and 40 by 100, 100 and 0; otherwise they are carried
        // over.
        EXPECT_EQ(GameManager::Instance->HP, row.died ? 100 : 30);
        EXPECT_EQ(GameManager::Instance->water, row.died ? 100 : 20);
        EXPECT_EQ(GameManager::Instance->radiation, row.died ? 0 : 40);
        // Choosing the scene reads the flag but doesn't clear it.
        EXPECT_EQ(PlayerPrefsX::GetBool("Die"), row.died);
        // Only a start in Level01 moves the player from CKS to Home and lets the overdue horde
        // count as passed. In the bunker and on the map both stay as they were.
        const bool home = row.scene == std::string("Level01");
        EXPECT_EQ(PlayerPrefsExtend::GetString("LocName"), home ? "Home" : "CKS");
        EXPECT_EQ(kZombieWavePassed.Get(), home) << "a closed game counts as away";
    }
}

TEST_F(Menu, PlayersHaveNames) {
    auto& menu = Create("Menu").Add<WindowsManager>();
    Play(0.05f);
    EXPECT_TRUE(PlayerPrefsExtend::GetString("PlayerName").starts_with("Zozezuri"));

    // Each object becomes the parent of the next, so at ends on the innermost, Text, whose content
    // is the name typed in.
    Object *canvas = &Create("Canvas"), *at = canvas;
    for (const char* name : {"name_popup", "Body", "NameInputField", "Text"})
        at = &Create(name, at);
    menu.windows = {*canvas->FindPath("name_popup"), Create("server_pick_server_popup")};
    // Blanks at the ends are dropped while the one between the names stays.
    at->Add<Text>().text = "  Anna Maria ";
    menu.SetPlayerName();
    EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Anna Maria");
    EXPECT_FALSE(menu.windows[0]->ActiveSelf());
    EXPECT_TRUE(menu.windows[1]->ActiveSelf());

    // The popup was closed by the first name, so it is opened again before the second try.
    menu.WindowActivate("name_popup");
    // Nothing is left of this after trimming, so a made-up name must replace Anna Maria instead of
    // an empty one.
    at->Get<Text>()->text = "   ";
    menu.SetPlayerName();
    EXPECT_TRUE(PlayerPrefsExtend::GetString("PlayerName").starts_with("Zozezuri"));
}

TEST_F(Menu, WhatIsPackedCanBeReadByEverybody) {
    // The iterator yields folders as well as files, so both need the permission to be read by
    // others.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Packed()))
        EXPECT_NE(entry.status().permissions() & std::filesystem::perms::others_read,
                  std::filesystem::perms::none)
            << entry.path();
}

TEST_F(Menu, GreetsWhoIsKnownAndAsksForHisName) {
    // Keeps a proxy set in the environment from taking the requests meant for the loopback.
    setenv("no_proxy", "127.0.0.1", 1);
    httplib::Server server;
    server.Get("/me", [](auto&, auto& answer) {
        // Any real picture will do, so the first one listed is served.
        answer.set_content(*Content::Read(Content::List("sprites/places").front()), "image/png");
    });
    server.set_keep_alive_max_count(1);
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { server.listen_after_bind(); });
    while (!server.is_running())
        std::this_thread::yield();
    const std::string settings = Files::DataDirectory() + "/settings.json";
    // In fmt a doubled brace stands for a single one; only the lone {} is filled, with the port.
    Files::Write(settings, fmt::format(R"({{"profile": {{"name": "Екатерина Долгорукова", )"
                                       R"("picture": "http://127.0.0.1:{}/me"}}}})",
                                       port));
    Create("Social").Add<SocialManager>();
    // The answers come from a real server, so the limit is real time here and not a number of
    // frames.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!SocialManager::Instance && std::chrono::steady_clock::now() < end) {
        world->Frame(kFrame);
        std::this_thread::yield();
    }
    // The server may go only after the manager is there; the menu below is played without it.
    server.stop();
    thread.join();
    Files::Remove(settings);

    LoadScene("MainMenu");
    Play(1);
    // The name has 21 characters and is cut to 17, which the three dots bring to 20. They are
    // counted as characters: in UTF-8 each of these Cyrillic letters takes two bytes.
    EXPECT_EQ(FindObjectAt("Popups/name_popup/Welcome")->Get<Text>()->text, "Welcome, Екатерина Долгору...");
    EXPECT_EQ(FindObject("Avatar")->Get<Image>()->sprite.name, "profile picture");
    EXPECT_EQ(ActiveSceneName(), "MainMenu") << "he is still asked";
    const Object& loading = *FindObject("Canvas")->FindPath("server_pick_server_popup");
    EXPECT_FALSE(loading.Active()) << "nothing loads while he writes";
    // A known name doesn't skip the popup; the way goes on only after this click.
    FindObjectAt("Canvas/name_popup/Body/Confirm")->Get<Button>()->Click();
    EXPECT_TRUE(Reaches("IntermediateScene"));
}

TEST_F(Menu, LeadsThroughTheBunkerHomeAndBackAfterARestart) {
    LoadScene("MainMenu");
    ASSERT_TRUE(Reaches("IntermediateScene"));
    EXPECT_TRUE(LoadingScreen().messageScreen->Active() ||
                PlayUntil([&] { return LoadingScreen().messageScreen->Active(); }, 0.1f));
    EXPECT_TRUE(GameManager::Instance->AssetBundleScenes);
    // One second would be too short for a scene from the archive, which takes at least three
    // below.
    ASSERT_TRUE(Reaches("bunker_starting", 1)) << "it comes with the app: no pause";
    Play(0.2f);

    Object& hero = *TheHero::object;
    EXPECT_EQ(FindTagged("Player").size(), 1u);
    EXPECT_LT(glm::distance(hero.transform.Position(), FindObjectAt("Location/Spawn")->transform.Position()),
              0.5f);
    GameManager::Instance->SaveGold(70);
    GameManager::Instance->SaveWater(45);
    GameManager::Instance->SetEnergy(60);
    const Vec3 door = FindObject("Exit")->transform.Position();
    // The warp ends 4 units before the door and the rest is walked, so it is his own approach that
    // triggers the exit.
    hero.Get<NavAgent>()->Warp(door - Vec3(0, 0, 4)); // past all that he learns there
    ASSERT_TRUE(hero.Get<NavAgent>()->SetDestination(door));
    ASSERT_TRUE(Reaches("IntermediateScene")) << "the way to the door is blocked";
    // Taken from the world's clock on arrival at the loading screen, so the walk to the door isn't
    // counted.
    const double began = Time().now;
    ASSERT_TRUE(Reaches("Level01"));
    EXPECT_GE(Time().now - began, 3) << "a scene from the archive rests at 95 %";
    Play(0.2f);
    // The hero found in the bunker is still used here, so he outlives the change of scene; a
    // second one brought by Level01 would show in this count.
    EXPECT_EQ(FindTagged("Player").size(), 1u);
    EXPECT_TRUE(hero.Get<NavAgent>()->OnMesh());
    EXPECT_EQ(GameManager::Instance->CurrentLocation(), "Level01");

    Play(30);
    // Counted before one tree is destroyed, since after the restart exactly one must be missing.
    const std::size_t trees = FindAll<PineTreeObject>().size();
    DestroyNow(FindFirst<PineTreeObject>()->object);
    const float timeOfDay = GameManager::Instance->CurrentTimeOfDay();
    GameManager::Instance->SaveLVL(1);
    world->Quit();
    world->Frame(kFrame);
    // A new world over the store left as it is makes the restart. The hero reference from above
    // dies with the old world and mustn't be used from here on.
    Begin();
    LoadScene("MainMenu");
    ASSERT_TRUE(Reaches("Locations")) << "who has left the bunker begins on the map";
    EXPECT_EQ(GameManager::Instance->gold, 70);
    EXPECT_NEAR(GameManager::Instance->water, 45, 2) << "he grows thirsty meanwhile";
    EXPECT_EQ(GameManager::Instance->LVL, 1);
    EXPECT_NEAR(GameManager::Instance->Energy(), 60, 0.1f);
    // The time of day goes on from where it stood at quitting.
    EXPECT_NEAR(GameManager::Instance->CurrentTimeOfDay(), timeOfDay, 0.01f);

    Play(0.2f);
    FindFirst<EnterCurrentLocation>()->LevelEnter();
    ASSERT_TRUE(Reaches("Level01"));
    Play(0.2f);
    EXPECT_EQ(FindAll<PineTreeObject>().size(), trees - 1) << "what was taken there grows back";
}

TEST_F(Menu, EveryListedPlaceCanBeEnteredAndLeft) {
    BringHub();
    for (const auto& [scene, archived] : GameManager::Instance->SceneOptionsList) {
        if (scene == "Locations") // nobody walks on the map
            continue;
        SCOPED_TRACE(scene);
        OpenLoadingScreen(scene);
        // Must be set before the next frame: with its usual pause an archived scene would miss the
        // limit of one second below.
        LoadingScreen().pauseBeforeActivation = 0;
        ASSERT_TRUE(Reaches(scene, 1));
        Play(0.1f);
        const Object* hero = TheHero::object.Get();
        ASSERT_TRUE(hero);
        EXPECT_TRUE(hero->Get<NavAgent>()->OnMesh());
        // A light or an environment is enough; the expression is true only where both are missing,
        // which would leave the place dark.
        EXPECT_EQ(FindAll<Light>().empty() && FindAll<Environment>().empty(), false);
        const auto exits = FindComponents(
            [](Component& c) { return std::string_view(c.Type().record.name) == "LocationExit"; }, false,
            false);
        EXPECT_FALSE(exits.empty());
        // Closed doors could block the paths looked for below, so they are opened and given a few
        // frames to take effect.
        OpenAllDoors();
        Play(0.1f);
        // Floors needn't be joined for walking, as the hero is shifted between them. An exit
        // therefore counts as reachable from his present place or from any spot where a shift lets
        // him appear.
        std::vector<Vec3> floors{hero->transform.Position()};
        for (const auto* change : FindAll<ShiftHeroPosition>())
            floors.push_back(change->appearPosition->transform.Position());
        for (Component* exit : exits) {
            const Vec3 there = exit->object->transform.Position();
            EXPECT_TRUE(std::ranges::any_of(floors,
                                            [&](Vec3 from) {
                                                const auto way = FindPath(from, there);
                                                // A path may also be a partial one that stops short,
                                                // so its last corner has to lie within 1 of the
                                                // exit.
                                                return way.status != PathStatus::Invalid &&
                                                       !way.corners.empty() &&
                                                       glm::distance(way.corners.back(), there) < 1;
                                            }))
                << "no way to " << exit->object->Name();
        }
    }
}

TEST_F(Menu, WithoutAnArchiveThePlayerMayTryAgainOrGoBack) {
    for (const char* damage : {"missing", "cut"}) {
        SCOPED_TRACE(damage);
        Begin();
        // The second round finds a sound archive here only because the first one ends by bringing
        // it back.
        const std::string whole = *Files::Read(archive);
        // The casts give both branches the type void, so the two calls needn't return the same
        // type.
        damage == std::string("cut") ? (void)Files::Write(archive, whole.substr(0, whole.size() / 2))
                                     : (void)Files::Remove(archive);
        // This sends the player to Level01, which lies in the archive; the bunker comes with the
        // app and would load without it.
        PlayerPrefsX::SetBool("FlagTutorial", false);
        LoadScene("MainMenu");
        ASSERT_TRUE(Reaches("IntermediateScene")) << "the menu goes on without it";
        ASSERT_TRUE(PlayUntil([&] { return LoadingScreen().failedPopUp->shown; }));

        // The archive is still damaged, so the popup has to vanish at once and then come back when
        // the second try fails.
        LoadingScreen().Retry();
        EXPECT_FALSE(LoadingScreen().failedPopUp->shown);
        ASSERT_TRUE(PlayUntil([&] { return LoadingScreen().failedPopUp->shown; }));
        // Saved while the popup is up, to see below that going back to the start keeps the
        // progress.
        GameManager::Instance->SaveGold(33);
        if (damage == std::string("missing")) {
            BringArchive();
            LoadingScreen().Retry();
            EXPECT_TRUE(Reaches("Level01"));
        } else {
            LoadingScreen().ReturnToStart();
            world->Frame(kFrame);
            EXPECT_EQ(ActiveSceneName(), "Init");
            EXPECT_FALSE(GameManager::Instance) << "a new run makes its own";
            EXPECT_FALSE(std::filesystem::exists(archive)) << "it is fetched anew";
            EXPECT_EQ(PlayerPrefsExtend::GetFloat("Gold"), 33);
            BringArchive();
        }
    }
}

TEST_F(Menu, LoadingScreenChoosesItsHelp) {
    BringHub();
    // Asks for the ladder message, which has to wait until the second opening and then must not
    // come again.
    PlayerPrefsExtend::SetInt("ShowMessageWithLadder", 1);
    // No scene bears this name, so the loading screen isn't replaced by its target.
    OpenLoadingScreen("NoSuchScene");
    EXPECT_TRUE(LoadingScreen().messageScreen->Active()) << "the first one of a run";
    OpenLoadingScreen("NoSuchScene");
    EXPECT_TRUE(LoadingScreen().messageWithLadder->Active());
    EXPECT_EQ(LoadingScreen().localizeTextMessageWithLadder->term, "UsefulHints/Hint_9");
    int texts = 0, weapons = 0;
    for (int i = 0; i < 24; ++i) {
        OpenLoadingScreen("NoSuchScene");
        EXPECT_FALSE(LoadingScreen().messageWithLadder->Active());
        // Active() adds 0 or 1, so one tip for each of the 24 openings gives a sum of 24.
        texts += LoadingScreen().textTip->Active();
        weapons += LoadingScreen().weaponCard->Active();
    }
    EXPECT_EQ(texts + weapons, 24);
    EXPECT_GT(texts, 0);
    EXPECT_GT(weapons, 0);

    ScenePreloading& screen = LoadingScreen();
    const int hints = static_cast<int>(Locale::Terms("UsefulHints").size());
    // With two pictures left, any choice other than the first can only be the second, which makes
    // the check below exact.
    screen.Images.resize(2);
    screen.TextImage->sprite = {};
    // Runs one step past the end to see the hints begin again: with 9 of them, i = 9 gives 9 % 9 +
    // 1 = 1.
    for (int i = 0; i <= hints; ++i) {
        screen.ShowNextText();
        EXPECT_EQ(screen.localizeText->term, "UsefulHints/Hint_" + std::to_string(i % hints + 1));
        // The first picture belongs to the first hint, also after the wrap; the other hints take
        // theirs from the rest.
        EXPECT_TRUE(screen.TextImage->sprite == screen.Images[i == 0 || i == hints ? 0 : 1]);
    }
    const std::size_t cards = screen.VariationWeaponsTips.size();
    for (std::size_t i = 0; i <= cards; ++i) {
        screen.ShowNextWeapon();
        EXPECT_EQ(screen.localizeWeaponName->term, screen.VariationWeaponsTips[i % cards].TermItemName);
        // The former weapon has to be gone, or the models would pile up under the parent.
        EXPECT_EQ(screen.WeaponParent->Children().size(), 1u);
    }
}
