// What the player has is where he left it, however and whenever the game ends.
#include "characters/damage_info.hpp"
#include "core/device.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/location_name.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/the_hero.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_saver_loader.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "start/content_packer.hpp"
#include "start/select_server.hpp"
#include "worldmap/location_exit.hpp"

#include <map>
#include <optional>
#include <regex>

using namespace game;

namespace {

// Each test begins at home in Level01, on a device that has saved its settings and been restarted
// once. The world is thrown away at every Restart while the device object stays, so a test
// compares what it saw before an end with what the next world reads back.
struct Keeping : testing::Test {
    QuietDevice device;
    std::optional<rt::World> world;

    static std::string Packed() { return rt::Files::DataDirectory() + "/packed"; }
    // Packing is done once for the whole suite; SetUp then copies the finished archive for each
    // test, and TearDown removes only that copy.
    static void SetUpTestSuite() { PackContent(Packed()); }
    void SetUp() override {
        const std::filesystem::path archive = SelectServer::ArchivePath();
        std::filesystem::create_directories(archive.parent_path());
        // Without overwrite_existing, copy_file would fail on an archive left behind by a run that
        // never reached TearDown.
        std::filesystem::copy_file(Packed() + "/server/AssetBundles/0_1_4/VANTREL/scenes", archive,
                                   std::filesystem::copy_options::overwrite_existing);
        PlayerPrefsX::SetBool("FlagTutorial", false);
        PlayerPrefsExtend::SetString("NameNextScene", "Level01");
        // Must come before Restart, which starts the device anew: the two settings above have to
        // be stored to be found again by the new world.
        Device::Save();
        Restart();
        Arrive();
    }
    void TearDown() override { rt::Files::Remove(SelectServer::ArchivePath()); }
    void Restart() { // killed before
        world.reset();
        device.Restart();
        // Set after device.Restart and before the new world is made, on every restart, so that
        // each start in a test takes the same way home.
        PlayerPrefsX::SetBool("FlagTraining", false); // straight home, not to the map first
        rt::Input::Reset();
        world.emplace();
        UseSceneFiles(*world);
        rt::LoadScene("MainMenu");
    }
    // Thirty frames make a second, so Play(90) is three seconds. The count must not be negative,
    // since the loop stops only on reaching zero.
    void Play(int frames) {
        while (frames--)
            world->Frame(1.0f / 30);
    }
    // Waits up to 600 frames, twenty seconds of play, then lets two more pass in the new scene. If
    // the scene of that name is already active it does not wait at all, so whoever reloads the
    // same scene must play a frame first. A failed assertion here leaves only this helper, not the
    // test that called it.
    void Arrive(const char* scene = "Level01") {
        for (int i = 0; i < 600 && rt::ActiveSceneName() != scene; ++i)
            Play(1);
        ASSERT_EQ(rt::ActiveSceneName(), scene);
        Play(2);
    }
    static void Die() {
        // Health is set to 100 first, so that the blow of 900 kills whatever state the test has
        // left him in.
        GameManager::Instance->SaveHP(100, true);
        PlayerMainCharacterController::Instance->TakeDamage({900, DamageType::EatWater, "Test"});
    }
    // Writes down what each box holds, under the name of its parent: a stack of 3 of the item
    // numbered 12 becomes "12x3 ". Loot is left out, and an empty box has no entry. Boxes whose
    // parents share a name are written one after another into the same text, so their order counts
    // too.
    static std::map<std::string, std::string> Boxes() {
        std::map<std::string, std::string> all;
        for (const BoxTrigger* box : rt::FindAll<BoxTrigger>(true))
            if (!box->isLoot)
                for (const ItemPtr& item : box->items())
                    if (item)
                        all[box->object->Parent()->Name()] += std::to_string(NumberOf(item->ID())) + "x" +
                                                              std::to_string(item->currentStackSize) + " ";
        return all;
    }
};

} // namespace

TEST_F(Keeping, BoxesAtHomeOutliveEveryEndAndEveryWay) {
    Device::Save();
    const auto before = Boxes();
    // Two empty maps would also be equal; this makes sure there is something to lose.
    ASSERT_GE(before.size(), 4u);
    // Some ways stop with the scene still to be loaded; the loop below waits for home after each
    // of them.
    const std::pair<const char*, std::function<void()>> ways[]{
        {"killed", [&] { Restart(); }},
        {"quit",
         [&] {
             world->Quit();
             Restart();
         }},
        {"left and back",
         [&] {
             GameManager::Instance->LoadScene("Level02");
             Arrive("Level02");
             GameManager::Instance->LoadScene("Level01");
         }},
        {"dead, then killed",
         [&] {
             Die();
             Play(90);
             Restart();
         }},
        {"dead, then home",
         [&] {
             Die();
             Play(90);
             AfterDeath::GoHome();
         }},
        {"dead elsewhere, then home",
         [&] {
             GameManager::Instance->LoadScene("Level02");
             Arrive("Level02");
             Die();
             AfterDeath::GoHome();
         }},
    };
    // All twelve rounds run in one game with no fresh start between them, and each is held against
    // the first list, so a loss in one round shows in those after it as well.
    for (const auto& [name, go] : ways)
        for (const bool open : {false, true}) {
            SCOPED_TRACE(name);
            // In the second round of each way the end comes while the chests are open.
            if (open)
                for (BoxTrigger* box : rt::FindAll<BoxTrigger>())
                    if (box->object->Name() == "Chest")
                        box->Use();
            go();
            // Saves in every frame on the way home in which a GameManager exists, so that a place
            // still being left or loaded gets its chance to be stored half done.
            for (int frame = 0; rt::ActiveSceneName() != "Level01" && frame < 600; ++frame) {
                if (GameManager::Instance)
                    Device::Save();
                Play(1);
            }
            Arrive();
            EXPECT_EQ(Boxes(), before);
        }
}

// Leaves with building mode still on, once by quitting and once over the map. Only the number of
// objects tagged Resource is compared, not where they stand.
TEST_F(Keeping, TheWoodsAtHomeOutliveAnEndWithBuildOpen) {
    const std::size_t before = rt::FindTagged("Resource").size();
    const std::function<void()> ways[]{[&] {
                                           world->Quit();
                                           Restart();
                                       },
                                       [&] {
                                           rt::FindFirst<LocationExit>()->ExitFromLocation();
                                           Arrive("Locations");
                                           GameManager::Instance->LoadScene("Level01");
                                       }};
    for (const auto& leave : ways) {
        rt::FindFirst<UIController>()->EnterBuildingMode();
        Play(10);
        leave();
        Arrive();
        EXPECT_EQ(rt::FindTagged("Resource").size(), before);
    }
}

TEST_F(Keeping, ANewVersionThatCountsTheBoxesAnewMixesNothingUp) {
    Device::Save();
    const auto before = Boxes();
    const std::string place = PlayerPrefsExtend::GetString("LocationSaveLevel01");
    // Puts a 1 before every box number in the stored text: Box_2 becomes Box_12, and Box_12
    // becomes Box_112. The names stay distinct among themselves, but a new one may be the name
    // another box has in the scene.
    const std::string renamed = std::regex_replace(place, std::regex("Box_([0-9])"), "Box_1$1");
    // If the pattern matched nothing, the rest would pass without testing anything.
    ASSERT_NE(renamed, place);
    PlayerPrefsExtend::SetString("LocationSaveLevel01", renamed);
    Device::Save();
    Restart();
    Arrive();
    EXPECT_EQ(Boxes(), before);
}

// Who sets out while his hands still work: the raiders count what he makes only where somebody hears of it.
TEST_F(Keeping, WhatIsDoneOnTheWayCountsForTheRaiders) {
    InventoryManager::AddItem(NewItem(ItemName::Resources_PieceofCloth, 3));
    auto& recipes = *CraftingWindowStandard::Instance;
    const CraftingBlueprint& bandage = InventoryManager::GetBlueprints(BlueprintCategory::Heal).front();
    recipes.window->Show();
    recipes.SetCraftingBlueprint(bandage);
    recipes.OnCraftButtonClicked();
    recipes.window->Hide();
    int made = 0, counted = 0;
    // Added after the click, so it hears only what is finished from here on. One counter takes
    // every finished item, the other only those finished while RaiderQuests exists; both must come
    // to 1, so the bandage may not be finished in between, unheard.
    const int listens = OnItemCrafted.Add([&](const ItemCrafted&) {
        ++made;
        counted += RaiderQuests::Instance ? 1 : 0;
    });
    GameManager::Instance->LoadScene("Level02");
    Arrive("Level02");
    Play(90);
    // The listener holds references to the two local counters and must be gone before they are.
    OnItemCrafted.Remove(listens);
    EXPECT_EQ(made, 1);
    EXPECT_EQ(counted, 1);
}

TEST_F(Keeping, WhoIsKilledAtTheDeathScreenIsToldWhereHeWakes) {
    std::string told;
    const int listening = News::Meanwhile.Add([&](const std::string& text) { told += text; });
    // A restart without a death comes first, to show that nothing is told and no body is recorded
    // then.
    Restart();
    Arrive();
    Play(60);
    EXPECT_EQ(told.find("woke up at home"), told.npos);
    EXPECT_FALSE(LocationSaverLoader::HeroLiesAt("Level01", DifficultyType::None));
    InventoryManager::AddItem(NewItem(ItemName::Food_Meat));
    Die();
    // No frame has passed since the blow, so the body must be on record as soon as Die returns.
    EXPECT_TRUE(LocationSaverLoader::HeroLiesAt("Level01", DifficultyType::None));
    // There is no Device::Save before this: what the death itself has stored must be enough.
    Restart();
    Arrive();
    Play(60);
    EXPECT_NE(told.find("woke up at home"), told.npos);
    told.clear();
    GameManager::Instance->LoadScene("Level01");
    // Level01 is active already, and without this frame Arrive would take the old scene for the
    // new one.
    Play(1);
    Arrive();
    Play(60);
    EXPECT_EQ(told.find("woke up at home"), told.npos) << "once";
    News::Meanwhile.Remove(listening);
}

TEST_F(Keeping, WhoWoreAllThatHeHadIsToldWhereItLies) {
    std::string told;
    const int listening = News::Meanwhile.Add([&](const std::string& text) { told += text; });
    GameManager::Instance->LoadScene("Level02");
    Arrive("Level02");
    InventoryManager::RemoveAllItemsInventory();
    const ItemPtr shirt = NewItem(ItemName::Clothes_ReinforcedShirt);
    InventoryManager::AddItem(shirt);
    shirt->Use();
    // Shows that the shirt is on him and no longer in the pack, which leaves the pack empty when
    // he dies.
    ASSERT_EQ(InventoryManager::GetItemCount(ItemName::Clothes_ReinforcedShirt), 0u);
    Die();
    AfterDeath::GoHome();
    Arrive();
    Play(120);
    EXPECT_NE(told.find("lie where I fell"), told.npos) << told;
    News::Meanwhile.Remove(listening);
    GameManager::Instance->LoadScene("Level02");
    Arrive("Level02");
    EXPECT_TRUE(rt::FindObject("Hero_v2(Clone)"));
    EXPECT_FALSE(device.Logged("Hero_v2 not exitst"));
}

// He falls and wakes in the same place, so the save between the two must not wipe out the record
// of his body.
TEST_F(Keeping, WhoFellAtHomeFindsHisThingsThereThoughAllIsSavedAsHeWakes) {
    InventoryManager::AddItem(NewItem(ItemName::Food_Meat));
    Die();
    AfterDeath::GoHome();
    Device::Save(); // it falls due in the frame in which he says so
    Arrive();
    EXPECT_TRUE(LocationSaverLoader::HeroLiesAt("Level01", DifficultyType::None));
}

TEST_F(Keeping, WhatHeLaysIntoHisEmptiedBodyStaysThere) {
    // Looks the body up afresh at each call, since a pointer from before a reload would be to a
    // box that is gone. Gives null when there is none, hence the check before each use.
    const auto body = [] {
        const auto boxes = rt::FindAll<BoxTrigger>();
        const auto found = std::ranges::find_if(
            boxes, [](const BoxTrigger* box) { return box->_uniqueName.starts_with(kHisBody); });
        return found == boxes.end() ? nullptr : *found;
    };
    InventoryManager::AddItem(NewItem(ItemName::Food_Meat));
    Die();
    AfterDeath::GoHome();
    Play(1);
    Arrive();
    ASSERT_TRUE(body() && body()->Use());
    ItemCollectionBase& lying = *BoxWindow::Instance->cells();
    for (const ItemPtr& item : lying.GetItems())
        InventoryManager::AddItem(item);
    ASSERT_TRUE(lying.isEmpty());
    // An axe, because he died with meat: finding it later proves that the new content was stored
    // and not the old brought back.
    lying.AddItem(NewItem(ItemName::Weapons_Axe));
    body()->UnUse();
    GameManager::Instance->LoadScene("Level01");
    Play(1);
    Arrive();
    EXPECT_TRUE(body() && body()->Holds(ItemName::Weapons_Axe));
}

TEST_F(Keeping, WhatHeHadWhenHeFellInAFireIsFetchedFromItsEdge) {
    // Called twice, first to learn where to die and then to come back. The infected are removed so
    // that only the fire and hunger can cost him health.
    const auto burning = [this] {
        GameManager::Instance->LoadScene("PlaneCrash");
        Arrive("PlaneCrash");
        for (rt::Object* infected : rt::FindTagged("Enemy"))
            rt::Destroy(infected);
        Play(10);
        return rt::FindObject("Engine")->transform.Position();
    };
    InventoryManager::AddItem(NewItem(ItemName::Weapons_Axe));
    ASSERT_TRUE(TheHero::object->Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(burning(), 1)));
    Die();
    AfterDeath::GoHome();
    Arrive();
    burning();
    // Taken after he has come back, as dying and waking change it.
    const float health = GameManager::Instance->HP;
    GoTo(*rt::FindObject("Hero_v2(Clone)"));
    // He has up to 900 frames, thirty seconds, to walk there and have the box open by itself.
    for (int i = 0; i < 900 && !BoxWindow::Instance->isVisible(); ++i)
        Play(1);
    EXPECT_TRUE(BoxWindow::Instance->isVisible());
    EXPECT_GE(GameManager::Instance->HP, health - 1); // hunger
}
