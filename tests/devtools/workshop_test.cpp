// The scene in which developers try things out, and what hidden taps show everywhere.
#include "app/at_home.hpp"
#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/world_clock.hpp"
#include "devtools/debug_switch.hpp"
#include "devtools/developer_tools.hpp"
#include "devtools/loot_test.hpp"
#include "devtools/sample_base.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/spawn_point_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/slot_variants.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/i_interactable.hpp"
#include "locations/i_mechanism.hpp"
#include "rpglayer/quests/player_quest_manager.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "runtime/storage/archive.hpp"
#include "runtime/storage/files.hpp"
#include "start/game_design_settings.hpp"
#include "worldmap/fog_of_war.hpp"

#include <cmath>
#include <filesystem>

using namespace game;

namespace {

// Plays the scene for developers, and the hidden tools in ordinary scenes, through the same
// buttons, keys and touches that a person would use, then checks the objects in the world. Begin
// replaces the world and runs a short while, so object pointers do not outlive it, but stored data
// does; the bank test depends on that. Press needs its button to be active, and it plays on a
// little so that the effect of a click can be seen. Taps repeats Press on the one hidden button
// that the tools bring to a scene.
struct Workshop : AtHome {
    void Begin(const char* scene) {
        rt::Input::Reset();
        world.emplace();
        UseSceneFiles(*world);
        DeveloperTools::StayIn(*world);
        app::StartIn(scene);
        Play(0.3f);
    }
    void Press(const std::string& path) {
        const rt::Object* found = rt::FindObjectAt(path);
        ASSERT_TRUE(found && found->Active()) << path;
        found->Get<rt::Button>()->Click();
        Play(0.1f);
    }
    void Taps(int count) {
        // The count must not be negative, as the loop ends only when it reaches zero.
        while (count--)
            Press("Tools(Clone)/HiddenTaps");
    }
};

} // namespace

TEST_F(Workshop, HiddenTapsShowWhatDevelopersNeed) {
    Begin("Level01");
    const auto& taps = *rt::FindFirst<DebugActivate>();
    EXPECT_FALSE(rt::FindObjectAt("Tools(Clone)/Open"));
    PlayerState::Instance->SaveGold(30'000);
    // One tap short of the full number must change nothing, so the gold set just before still
    // stands at 30,000.
    Taps(DebugActivate::kTaps - 1);
    EXPECT_EQ(PlayerState::Instance->gold, 30'000);
    Taps(1);
    EXPECT_TRUE(rt::FindObjectAt("Tools(Clone)/Open"));
    // The last tap brings the tools' button and two objects, and leaves 25,000 gold and ten of
    // what Reanimator counts.
    EXPECT_EQ(taps.Objects.size(), 2u);
    EXPECT_EQ(PlayerState::Instance->gold, 25'000);
    EXPECT_EQ(PlayerState::Reanimator(), 10);
    // A second full row of taps switches it off again: the objects are destroyed and the list is
    // emptied with them.
    Taps(DebugActivate::kTaps);
    EXPECT_FALSE(rt::FindObjectAt("Tools(Clone)/Open"));
    EXPECT_TRUE(taps.Objects.empty());
    EXPECT_FALSE(rt::FindObject("Attacker(Clone)"));
}

TEST_F(Workshop, TheMapsFogGoesAndComesBack) {
    Begin("Locations");
    Taps(DebugActivate::kTaps);
    const std::string button = "Tools(Clone)/Map/Fog";
    // The text is looked up anew at each call, so it is what the label says after the latest
    // press.
    const auto label = [&] { return rt::FindObjectAt(button + "/Text")->Get<rt::Text>()->text; };
    Press(button);
    EXPECT_FALSE(rt::FindFirst<FogOfWarPE2D>()->Enabled());
    EXPECT_EQ(label(), "Fog-");
    Press(button);
    EXPECT_TRUE(rt::FindFirst<FogOfWarPE2D>()->Enabled());
    EXPECT_EQ(label(), "Fog+");
}

TEST_F(Workshop, APlaceBegunByItsNameHasTheCrowdThatTheSettingsAskFor) {
    // Starts the same place in a new world and counts its enemies. The settings are applied after
    // StartIn but before the first play, so that they are in force when the crowd appears.
    const auto infected = [&](const GameDesignSettings& design) {
        world.reset();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn("Level02");
        design.Apply();
        Play(0.3f);
        return rt::FindAll<EnemyCharacterController>().size();
    };
    const std::string file = rt::Files::DataDirectory() + "/settings.json";
    // The first reading is made before this test writes a settings file, and its crowd must be
    // larger than the one with the difficulty None.
    EXPECT_GT(infected(GameDesignSettings::Read()),
              infected({.customSceneDifficulty = DifficultyType::None}));
    rt::Files::Write(file, R"({"customSceneDifficulty": "Hard", "customTransport": "Moto"})");
    const GameDesignSettings set = GameDesignSettings::Read();
    // Removed as soon as it is read, so that later tests do not start with these settings.
    rt::Files::Remove(file);
    EXPECT_EQ(set.customSceneDifficulty, DifficultyType::Hard);
    EXPECT_EQ(set.customTransport, Transport::Moto);
}

TEST_F(Workshop, CheatsDoWhatTheirButtonsSay) {
    Begin("Workshop");
    // A Ref turns false once its object is destroyed, so the check after the press can accept both
    // ends: an enemy that is gone and one that lies dead.
    const rt::Ref<EnemyCharacterController> infected =
        rt::FindObject("Zombie_new")->Get<EnemyCharacterController>();
    ASSERT_FALSE(infected->IsDead());
    Press("Panel/Presses/KillInfected");
    EXPECT_TRUE(!infected || infected->IsDead());
    EXPECT_FALSE(rt::FindObject("NeverShown"));

    const rt::Object& turned = *rt::FindObject("Turned");
    rt::Input::FeedKey("Q", true);
    // Q is not released, so it counts as held for this whole second, by the end of which the
    // object stands at 90 degrees.
    Play(1);
    EXPECT_NEAR(turned.transform.Yaw(), 90, 0.01f);
    Press("Panel/Presses/TestMap");
    Play(0.3f);
    EXPECT_EQ(rt::ActiveSceneName(), "MapTest2D");
}

TEST_F(Workshop, LootIsCountedForTheTickedPlaces) {
    Begin("Workshop");
    Press("Panel/Presses/Loot");
    auto& panel = *CheckListForLootGenerate::instance;
    // With no place added the list is empty, and with no number of iterations entered Iteration
    // throws instead of taking a default.
    EXPECT_TRUE(panel.MakeLootList().empty());
    EXPECT_THROW(CheckListForLootGenerate::Iteration(), std::invalid_argument);
    // Makes two places with two chests each, one with the count "2" and one with "abc". What was
    // added last is at the back of the list of children, so back() is the place or chest just
    // made.
    for (const char* name : {"Wood", "Town"}) {
        Press("LootTest/Frame/AddPlace");
        rt::Object& place = *panel.object->GetAllInChildren<LocationPanelMarker>().back()->object;
        place.GetInChildren<rt::InputField>()->Set(name);
        for (const char* count : {"2", "abc"}) {
            place.FindPath("Add")->Get<rt::Button>()->Click();
            place.GetAllInChildren<DropDownChests>().back()->object->GetInChildren<rt::InputField>()->Set(
                count);
        }
    }
    // Unticks the last place, Town, so that only Wood is left in the list that is asked for.
    panel.object->GetAllInChildren<LocationPanelMarker>().back()->object->GetInChildren<rt::Toggle>()->Set(
        false);
    const auto asked = panel.MakeLootList();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].LocationName, "Wood");
    ASSERT_EQ(asked[0].LootBoxes.size(), 2u);
    EXPECT_EQ(asked[0].LootBoxes[0].BoxCount, 2);
    // Text that is no number counts as zero boxes; the entry itself stays in the list.
    EXPECT_EQ(asked[0].LootBoxes[1].BoxCount, 0);

    rt::FindObject("InputFieldIterationCount")->Get<rt::InputField>()->Set("50");
    const auto found = panel.Generate();
    ASSERT_EQ(found.size(), 1u);
    ASSERT_FALSE(found[0].boxesData[0].avgGeneratedCount.empty());
    // The average is per box and iteration: 2 boxes times 50 iterations are 100 boxes opened, so
    // an item that turned up 30 times has an average of 0.3.
    for (const auto& [item, average] : found[0].boxesData[0].avgGeneratedCount)
        EXPECT_FLOAT_EQ(average * 100, float(found[0].boxesData[0].itemGeneratedCount.at(item)));
}

TEST_F(Workshop, AFingerDragsTheCameraAndTheDay) {
    Begin("Workshop");
    Press("Panel/Presses/DragCamera");
    const rt::Object& camera = *rt::FindObject("FreeCamera");
    const float from = camera.transform.Position().x;
    // Lays a finger down, moves it left by the given pixels and lifts it, with some play after
    // each phase so that they are not seen in one frame. Moving left takes the camera to the
    // right.
    const auto drag = [&](float pixels) {
        const rt::Vec2 start(640, 300);
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, start);
        Play(0.05f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Moved, start - rt::Vec2(pixels, 0));
        Play(0.1f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, start - rt::Vec2(pixels, 0));
        Play(0.1f);
    };
    // Four pixels are too few to count as a drag, so the camera stays exactly where it was.
    drag(4);
    EXPECT_EQ(camera.transform.Position().x, from);
    drag(200);
    // 200 pixels move it by 5, or 0.025 for a pixel. At that rate a million pixels would be
    // 25,000, but the camera stops at its limit of 380.
    EXPECT_NEAR(camera.transform.Position().x, from + 5, 0.01f);
    drag(1e6f);
    EXPECT_EQ(camera.transform.Position().x, 380);
    Press("FreeCamera/Screen/Enough");
    EXPECT_FALSE(camera.Active());

    Press("Panel/Presses/Day");
    WorldClock::Instance->SetCurrentTimeOfDay(0.5f);
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, {900, 300});
    // The finger stays down for this 0.05 seconds, which takes the day from 0.5 to about 0.55.
    Play(0.05f);
    EXPECT_NEAR(WorldClock::Instance->CurrentTimeOfDay(), 0.55f, 0.005f);
}

TEST_F(Workshop, StandInsBreakWallsAndClearTheRuins) {
    // Stored before the start, because the base is built from storage when the scene begins.
    StoreSampleBase("early");
    Begin("Level01");
    Taps(DebugActivate::kTaps);
    const auto first =
        std::ranges::find(Model().GetAllBuildingItems(), "Building_Wall1", &BuildingItem::blueprintName);
    ASSERT_TRUE(first != Model().GetAllBuildingItems().end());
    // The key is copied while the item is still there. Once the ruin is cleared, the iterator can
    // no longer be used and only the key tells whether this wall is gone.
    const std::string key = first->Key();
    const rt::Vec3 wall = BuildingAssistant::Instance->Find(*first)->buildingItemGO->transform.Position();
    const int built = Model().GetCollectionItemsCount();

    rt::FindObject("Attacker(Clone)")->transform.SetPosition(wall);
    Play(3); // until it has fallen down
    // A broken wall stays in the collection with its durability used up, so first can still be
    // read here. Removing it is left to the cleaner.
    EXPECT_LE(first->durability, 0);
    // Moved away first, so that it does not go on breaking things where the cleaner works.
    rt::FindObject("Attacker(Clone)")->transform.SetPosition({0, 0, 0});
    const rt::Vec3 beside(1.6f, 0, 0); // its barrow stands there
    rt::FindObject("Cleaner(Clone)")->transform.SetPosition(wall + beside);
    Play(1);
    EXPECT_LT(Model().GetCollectionItemsCount(), built);
    EXPECT_TRUE(std::ranges::none_of(Model().GetAllBuildingItems(),
                                     [&](const BuildingItem& one) { return one.Key() == key; }));
}

TEST_F(Workshop, WhatStandsInNoPlaceCanBeTriedThere) {
    Begin("Workshop");
    const std::string clock = rt::FindObjectAt("Panel/Clock")->Get<rt::Text>()->text;
    // A colon and no brace mean that the time was put into the label's pattern, whatever the hour
    // is.
    EXPECT_TRUE(clock.find(':') != clock.npos && clock.find('{') == clock.npos) << clock;

    rt::Object& robot = *rt::FindObjectAt("Robot");
    robot.transform.SetPosition(robot.transform.Position() + rt::Vec3(1, 0, 1));
    Play(0.1f);
    EXPECT_EQ(rt::FindObjectAt("RobotMark")->transform.Position(), robot.transform.Position());

    EXPECT_TRUE(rt::FindObjectAt("Refilled")->Get<BoxTrigger>()->Holds(ItemName::Resources_Wire));
    const auto* coat = rt::FindObjectAt("Zombie_new/Coat")->Get<rt::SkinnedRenderer>();
    // The coat has the enemy's own bones, so it moves with the body that wears it.
    EXPECT_EQ(coat->bones->object, rt::FindObjectAt("Zombie_new"));
}

TEST_F(Workshop, ItsSecondPageHasMoreToTry) {
    Begin("Workshop");
    Press("Panel/Second");
    EXPECT_FALSE(rt::FindObjectAt("Panel/Presses"));
    struct Trial {
        const char *press, *thing;
        bool shown;
    };
    // The order matters for the first two: Light shows the hole, and Dark then has to hide the
    // same one. An object that is switched off is not found by its path, so null stands for
    // hidden.
    for (const auto& [press, thing, shown] : {Trial{"Light", "BoardWall/Hole6", true},
                                              {"Dark", "BoardWall/Hole6", false},
                                              {"Icon", "Panel/More/Icon/Shown", false},
                                              {"Wipe", "Wiper", true},
                                              {"Tasks", "Tasks/Screen", true}}) {
        Press(std::string("Panel/More/") + press);
        EXPECT_EQ(rt::FindObjectAt(thing) != nullptr, shown) << press;
    }
    // By now the message of the earlier press on Wipe has faded out; its object is still there,
    // only with no opacity.
    EXPECT_EQ(rt::FindObjectAt("Panel/More/Wipe/Message/Text")->Get<rt::Text>()->colour.a, 0);
    Press("Tasks/Screen/Killed");
    // One kill counts once towards the ten that the first quest asks for.
    EXPECT_TRUE(rt::FindFirst<rpg::RpgQuestManager>()->Quests[0]->QuestDisplay.ends_with("(1/10)"));
    Press("Tasks/Screen/Enough");
    Press("Panel/More/Strike");
    EXPECT_TRUE(TheHero::Get<rt::Animator>()->StateTagIs("Attack"));

    const auto& point = *rt::FindFirst<SpawnPointController>();
    EXPECT_FALSE(point.AreaFree());
    // Warp sets the enemy down elsewhere at once, without a walk. It stood within the spawn
    // point's area, which is free as soon as it has left.
    rt::FindObject("Zombie_new")->Get<rt::NavAgent>()->Warp({0, 0, 18});
    Play(0.2f);
    EXPECT_TRUE(point.AreaFree());

    const std::string archive = rt::Files::DataDirectory() + "/AssetBundles/scenes";
    std::filesystem::create_directories(rt::Files::DataDirectory() + "/AssetBundles");
    // The archive has to be in place before the press. Its only scene holds no objects, so the
    // active scene's name is the whole proof that it was loaded.
    rt::WriteArchive(archive, {{"scenes/Packed.json", R"({"objects": []})"}});
    Press("Panel/More/Archive");
    Play(0.5f);
    EXPECT_EQ(rt::ActiveSceneName(), "Packed");
    rt::Files::Remove(archive);
}

TEST_F(Workshop, AMachineBreaksAnewAndACartComesOutElsewhere) {
    Begin("Workshop");
    Press("Panel/Second");
    const rt::Object& machine = *rt::FindObject("Machine");
    Press("Panel/More/Break"); // nothing yet
    // Repairing is called directly, without a hero or materials. Only a repaired machine can be
    // broken again, which gives it back its old tag and closes it.
    machine.Get<IInteractable>()->Repaired();
    EXPECT_EQ(machine.Tag(), "DoorOpen");
    Press("Panel/More/Break");
    EXPECT_EQ(machine.Tag(), "Resource");
    EXPECT_FALSE(machine.Get<IMechanism>()->IsOpen());

    Press("Panel/More/Cart");
    Play(1.6f); // it falls in
    const rt::Vec3 cart = rt::FindTagged("Car").front()->transform.Position(),
                   out = rt::FindObject("TeleportOut")->transform.Position();
    EXPECT_NEAR(cart.z, out.z, 0.5f);
    // Being more than 2 beyond the exit shows that the cart kept its speed and was not merely set
    // down there.
    EXPECT_GT(cart.x, out.x + 2) << "as fast as it fell";
}

TEST_F(Workshop, ItsBankKeepsWhatIsPutIn) {
    Begin("Workshop");
    InventoryManager::AddItem(NewItem(ItemName::Resources_Wire, 5));
    ASSERT_TRUE(rt::FindObject("Bank")->Get<TriggerBase>()->Use());
    ASSERT_TRUE(ItemCollectionBase::FindByName("Workshop bank")
                    ->AddItem(InventoryManager::FindItemInventory(ItemName::Resources_Wire)));
    // The bank is saved before the game is ended, so that the wire can come back from storage. The
    // count of zero after the restart shows that it was moved into the bank, not copied.
    Device::Save();
    Kill();
    Begin("Workshop");
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_Wire), 0u);
    auto* slot = rt::FindObjectAt("Panel/BankWindow/Frame/Taken/Slot_1")->Get<ItemCollectionSlotLoot>();
    EXPECT_TRUE(slot->object->Active());
    // Taking the stack from the slot empties and hides it, and the five pieces are in the
    // inventory again.
    slot->CheckMobileInput(1);
    EXPECT_FALSE(slot->object->Active());
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Resources_Wire), 5u);
}
