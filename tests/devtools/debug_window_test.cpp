// The developer's window, opened by its key and worked by its buttons.
#include "app/at_home.hpp"
#include "building/building_assistant.hpp"
#include "core/attacked_while_away.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "devtools/debug_wnd_controller.hpp"
#include "devtools/developer_tools.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/render.hpp"
#include "runtime/services/clock.hpp"

using namespace game;

namespace {

// Starts the game in a scene with the developer tools kept in it, opens their window and clicks
// its buttons by object path, then compares the game's state or the window's result line with what
// the button should have done. Begin makes a new world, so objects found earlier are gone after
// it, while what was stored stays; the tests that load a base or reset the game rely on this by
// calling Begin twice. The window must be open for Press, since Find looks inside it.
struct DebugWindow : AtHome {
    void Begin(const char* scene = "Level01") {
        rt::Input::Reset();
        world.reset();
        world.emplace();
        UseSceneFiles(*world);
        DeveloperTools::StayIn(*world);
        app::StartIn(scene);
        Play(0.3f);
        Key();
    }
    void Key() {
        // The release is fed too, with a little play after both, so that the next call counts as a
        // new press. The key toggles the window: Begin opens it, a second call closes it and a
        // third opens it again.
        for (const bool down : {true, false}) {
            rt::Input::FeedKey("F10", down);
            Play(0.05f);
        }
    }
    static rt::Object* Find(const std::string& path) {
        return rt::FindObjectAt("Tools(Clone)/Window/Frame/" + path);
    }
    void Press(const std::string& button) {
        // A failed ASSERT_TRUE leaves only this method, so the test itself goes on after a button
        // that is missing or hidden.
        const rt::Object* found = Find(button);
        ASSERT_TRUE(found && found->Active()) << button;
        found->Get<rt::Button>()->Click();
        Play(0.1f);
    }
    static std::string Result() { return Find("Result")->Get<rt::Text>()->text; }
    static int Has(ItemName item) { return int(InventoryManager::GetItemCount(item)); }
};

} // namespace

TEST_F(DebugWindow, GivesThingsHoweverOftenItIsOpened) {
    Begin();
    // Counted at the first opening, to show later that opening again does not add the same buttons
    // twice.
    const auto things = Find("Items/Content")->Children().size(),
               furniture = Find("Furniture/Content")->Children().size();
    Key();
    EXPECT_FALSE(Find("Items")); // closed
    Key();
    EXPECT_EQ(Find("Items/Content")->Children().size(), things);
    EXPECT_EQ(Find("Furniture/Content")->Children().size(), furniture);

    // Counted before the presses, since some may be owned already: one press must add ten wrenches
    // but only one box.
    const int wrenches = Has(ItemName::Resources_Wrench), boxes = Has(ItemName::Furniture_Box);
    Press("Items/Content/" + ItemManager::database()[ItemName::Resources_Wrench].name);
    Press("Furniture/Content/" + ItemManager::database()[ItemName::Furniture_Box].name);
    EXPECT_EQ(Has(ItemName::Resources_Wrench), wrenches + 10);
    EXPECT_EQ(Has(ItemName::Furniture_Box), boxes + 1);

    const int level = PlayerState::Instance->LVL;
    Press("Presses/increaseLevelBtn");
    EXPECT_EQ(PlayerState::Instance->LVL, level + 1);
    Press("Close");
    EXPECT_FALSE(Find("Items"));
}

TEST_F(DebugWindow, ASampleBaseStandsAfterTheNextStartAndCanBeLookedInto) {
    Begin();
    // The sample goes into storage, and the base is checked only after the next start has built it
    // from there.
    Press("Presses/loadDataToCollectionBtn");
    EXPECT_EQ(Result(), "Data has been loaded");
    kZombieWavePassed.Set(true); // it hits the base that still stands
    ComeHome();
    Begin();
    BuildingAssistant& builder = *BuildingAssistant::Instance;
    EXPECT_GT(Model().GetCollectionItemsCount(), 150);
    EXPECT_EQ(builder.GetBuildedItemsGO().size(),
              std::size_t(Model().GetCollectionItemsCount())); // all can be drawn

    Press("Presses/calculateRooms");
    ASSERT_FALSE(Find("Rooms/Content")->Children().empty());
    Press("Rooms/Content/" + Find("Rooms/Content")->Children()[0]->Name());
    const auto marked = [&] {
        // An item without looks is passed over before looks[0] is read. The others count as marked
        // when their first renderer has the builder's mark material.
        return std::ranges::count_if(builder.GetBuildedItemsGO(), [&](const BuildingItemGameObject& built) {
            return !built.looks.empty() && built.looks[0].renderer->material == builder.markMaterial;
        });
    };
    EXPECT_GT(marked(), 10);
    Press("Presses/showRoofs");
    EXPECT_GT(builder.roofShingleCont->Children().size(), 20u);
    Press("Presses/hideRoofs");
    EXPECT_TRUE(builder.roofShingleCont->Children().empty());
    Press("Presses/checkRaiderAttackBtn");
    EXPECT_TRUE(Result().starts_with("OK ")) << Result();

    builder.isBuildingMode = true; // then roofs can't be switched on
    Press("Presses/roomBtn");
    EXPECT_FALSE(BuildingAssistant::IsRoofOn.Get());
    builder.isBuildingMode = false;
    Press("Presses/roomBtn");
    EXPECT_EQ(Find("Presses/roomBtn/Text")->Get<rt::Text>()->text, "Room:True");

    Press("Presses/resetBuildingsBtn");
    EXPECT_EQ(Model().GetCollectionItemsCount(), 0);
    EXPECT_TRUE(builder.buildingsCont->Children().empty());
}

TEST_F(DebugWindow, AttacksComeNowOrBeforeTheNextVisit) {
    Begin();
    // Stores the sample base without the window. The second Begin then builds it, so the attack
    // meets more than 30 items, none of them broken yet.
    DebugWndController::LoadDataToCollectionStatic(); // its walls always give way to raiders
    Begin();
    const auto broken = [] {
        return std::ranges::count_if(Model().GetAllBuildingItems(), &BuildingItem::IsBroken);
    };
    ASSERT_GT(Model().GetCollectionItemsCount(), 30);
    ASSERT_EQ(broken(), 0);
    Press("Presses/runRaiderAttackBtn");
    ComeHome();
    EXPECT_GT(broken(), 0);
    EXPECT_FALSE(kRaiderAttackPassed.Get());

    Press("Presses/zombieWaveBtn");
    EXPECT_TRUE(kZombieWavePassed.Get());
    // The button also dates the last visit back by 86,400 seconds, which is one day.
    EXPECT_EQ(kLastVisit.Get(), rt::TrustedClock::LocalNow().Plus(-86'400).Format());
    Press("Presses/runZombieWave");
    Play(2);
    EXPECT_GT(ZombieWaveControl::Instance->Left(), 0);
}

TEST_F(DebugWindow, ResetLeavesNothingOfTheOldGame) {
    Begin();
    PlayerState::Instance->SaveGold(777);
    Press("Presses/increaseLevelBtn");
    Device::Save();
    // The first press only asks, and another button in between withdraws the question. So the
    // second press has to ask anew, with the gold still at 777, and only the third resets.
    Press("Presses/resetGameBtn");
    Press("Presses/showRoofs"); // he thinks better of it
    Press("Presses/resetGameBtn");
    EXPECT_EQ(PlayerState::Instance->gold, 777) << "it asks first";
    Press("Presses/resetGameBtn");
    EXPECT_EQ(rt::ActiveSceneName(), "Init");
    EXPECT_FALSE(PlayerState::Instance);
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("Gold"));
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("LVL"));
    // Saving once more after the reset shows that nothing left in memory writes the old game back:
    // the new start has level 1 and 25 gold.
    Device::Save();
    Begin();
    EXPECT_EQ(PlayerState::Instance->LVL, 1);
    EXPECT_EQ(PlayerState::Instance->gold, 25);
}

TEST_F(DebugWindow, SaysWhatItCannotDoHere) {
    Begin("Level02");
    Press("Presses/showRoofs");
    EXPECT_EQ(Result(), "There is no base here: only at home");
    Press("Presses/sendDataToGoogleBtn");
    EXPECT_TRUE(Result().find("errorReports") != std::string::npos) << Result();
    Press("Presses/addTsaBtn");
    // Two presses add two entries, which loadTsaBtn then lists as 1 and 2 at the end of its
    // result.
    Press("Presses/addTsaBtn");
    Press("Presses/loadTsaBtn");
    EXPECT_TRUE(Result().ends_with("\n\n1 2 ")) << Result();
}

TEST_F(DebugWindow, NoPressEndsTheGameWhereverItIsOpen) {
    for (const char* scene : {"Init", "MainMenu", "Locations", "Level02", "Level01"}) {
        Begin(scene);
        // The children are copied into a vector first, because a click may change the list being
        // walked. Reset is left out, since it ends the running game and leaves the scene.
        for (const char* list : {"Presses", "Items/Content", "Furniture/Content"})
            for (const rt::Object* button : std::vector(Find(list)->Children()))
                if (button->Name() != "resetGameBtn")
                    button->Get<rt::Button>()->Click();
        Play(0.3f);
        EXPECT_TRUE(Find("Result")) << scene;
    }
}
