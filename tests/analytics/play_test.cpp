// Half an hour of play through all that the game has: whatever can be reported comes.
#include "app/places.hpp"
#include "building/building_assistant.hpp"
#include "building/mechanism.hpp"
#include "characters/damage_info.hpp"
#include "core/device.hpp"
#include "core/first_steps.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/transport.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/learning.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/exit_game.hpp"
#include "hud/menu_exit.hpp"
#include "hud/status.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/i_interactable.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/daily/straight_days.hpp"
#include "quests/errands/quest.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/practice_purchases.hpp"
#include "runtime/services/social.hpp"
#include "runtime/services/web_page.hpp"
#include "start/license.hpp"
#include "start/link_to_social.hpp"
#include "store/offer.hpp"
#include "store/offer_popup.hpp"
#include "store/purchaser.hpp"
#include "store/store.hpp"
#include "store/store_mail_box.hpp"
#include "store/store_secret_box.hpp"
#include "trade/deal.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/travel_popup.hpp"
#include "worldmap/travel/traveller.hpp"
#include "written_reports.hpp"

#include <algorithm>
#include <optional>

using namespace game;
using enum ItemName;

namespace {

// Plays the game scene by scene and collects the written reports in lines, which outlives the
// worlds, as device does. The steps build on each other and run in the order that the test at the
// end gives. An ASSERT that fails in one of them leaves just that method; the test itself goes on
// with the next step.
struct WholePlay : testing::Test {
    Device device;
    std::optional<rt::World> world;
    std::vector<std::string> lines;

    void TearDown() override {
        // The world goes first, while the purchase service that its components may use is still
        // there.
        world.reset();
        rt::Purchases::Replace(nullptr);
        rt::Input::Reset();
    }
    void Start(const std::string& scene) {
        rt::Input::Reset();
        rt::Screen::SetSize(1280, 720);
        // The old world is gone before the new one is made, so the two never live side by side.
        world.reset();
        world.emplace();
        UseSceneFiles(*world);
        // Before StartIn, so that what the scene reports while it starts is written too.
        WrittenReports::Begin(lines);
        app::StartIn(scene);
        // Not each scene need have a GameManager, hence the check.
        if (GameManager::Instance)
            GameManager::Instance->SetCurrentLocation(scene);
        Play(0.5f);
    }
    void Play(float seconds) {
        // Game time in steps of a thirtieth of a second, not real time: Play(0.04f) makes two
        // frames, at t = 0 and t = 0.033.
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world->Frame(1.0f / 30);
    }
    void Tap(const rt::Object& widget) {
        const rt::Vec2 at = widget.Get<rt::UiRect>()->OnScreen().Centre();
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, at);
        // Frames must pass between the finger's coming and its going, or the interface would never
        // see it held down. The longer wait after it lets what the tap has set going take effect.
        Play(0.04f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, at);
        Play(0.4f);
    }
    void Press(const std::string& path) {
        const rt::Object* found = rt::FindObjectAt(path);
        // A hidden button fails with its path instead of being tapped blindly, so Press also
        // proves that the step before has opened the right window.
        ASSERT_TRUE(found && found->Active()) << path;
        Tap(*found);
    }
    static void CloseWindows() {
        // Goes on until there is nothing more to close, as windows can lie on top of each other.
        while (MenuExit::CloseTopmost())
            ;
    }
    static void Give(ItemName item, std::uint32_t amount = 1) {
        ASSERT_TRUE(InventoryManager::AddItem(NewItem(item, amount)));
    }
    static GameManager& hub() { return *GameManager::Instance; }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }

    // Which of all reports have come by now.
    std::string Missing() const {
        std::string missing;
        for (const ReportedNames& names : AllReported()) {
            // The colon ends the name, so a line of "Deal Reward" can't pass for an event called
            // "Deal".
            std::string begin = std::string("events ") + names.event + ":";
            const ReportedValue* first = names.values.empty() ? nullptr : &names.values.front();
            // Events with the same name are told apart by the start of their first value. Of a
            // text like "Pack {0}" the first four characters are taken, so the line has to go on
            // with ="Pack. Such texts must therefore differ within four characters, and the {0}
            // must not begin among them, since a written line has a real value in its place.
            if (first && first->text && std::string(first->text).ends_with("{0}")) // two share a name
                begin += std::string(" ") + first->event + "=\"" + std::string(first->text, 4);
            // One line that begins so is enough; how often the event came, and its further values,
            // don't matter.
            if (std::ranges::none_of(lines, [&](const std::string& line) { return line.starts_with(begin); }))
                missing += names.event + std::string("; ");
        }
        return missing;
    }

    void FirstSteps() {
        Start("Init");
        rt::FindFirst<License>()->LicenseAgree();
        // The flag is set before the scene starts and cleared at the end, so the bunker alone is
        // played as the tutorial.
        kFlagTutorial.Set(true);
        Start("bunker_starting");
        // Pushed for a moment and let go again, as a player's first step would be.
        rt::Input::SetAxis("Horizontal", 1);
        Play(0.2f);
        rt::Input::SetAxis("Horizontal", 0);
        kFlagTutorial.Set(false);
    }

    void Settings() {
        // Things and FightAndDeath start no scene of their own: they go on in this one, until the
        // hero's second death takes him to Level01.
        Start("Level02");
        hub().SaveLVL(2);
        Status& hud = *Status::Instance;
        hud.OpenSettingsWnd();
        Play(0.4f);
        CloseWindows();
        hud.OnRulesWnd();
        CloseWindows();
        hud.OnQuest();
        Play(0.4f);
        CloseWindows();
        rt::Panel& question = *rt::FindFirst<ExitGame>()->Exit_popup->Get<rt::Panel>();
        question.Show();
        Play(0.4f);
        // The button of this question closes it, and the test plays on in the same world.
        Tap(*question.object->FindPath("Frame/Button"));
        EXPECT_FALSE(question.shown);
        // The opener is a global: with an empty one in its place no browser comes up during the
        // test, and the former one is put back for whatever runs later.
        const auto before = std::exchange(rt::webPageOpener, [](const std::string&) {});
        auto& pages = rt::Create("Pages").Add<LinkToSocial>();
        pages.OpenFb();
        pages.OpenVk();
        rt::webPageOpener = before;
    }

    void Things() {
        hub().SaveLVL(20);
        hub().SaveGold(10'000);
        const ItemPtr berries = NewItem(Food_Berries, 3);
        InventoryManager::AddItem(berries);
        Status::Instance->OpenBagWnd();
        Play(0.4f);
        berries->Use();
        CloseWindows();

        auto& box = *rt::Instantiate(*rt::LoadTemplate("Built/Furniture_Box"),
                                     Hero().object->transform.Position(), rt::Quat(1, 0, 0, 0))
                         .Get<BoxTrigger>();
        // The new box gets a few frames to start before it is used.
        Play(0.1f);
        ASSERT_TRUE(box.Use());
        Play(0.4f);
        // The stack is found by its pointer, wherever it lies: the first round moves it from the
        // bag to the box, the second back. The break keeps it to one move a round; without it the
        // loop could meet the stack again in its new slot.
        for (int way = 0; way < 2; ++way) // in, and out again
            for (ItemCollectionSlotUI* slot : rt::FindAll<ItemCollectionSlotUI>())
                if (slot->item() == berries) {
                    slot->TriggerUse();
                    break;
                }
        CloseWindows();

        CraftingWindowStandard& hands = *CraftingWindowStandard::Instance;
        hands.window->Show();
        Play(0.4f);
        // Named for what is done with them below: made is a blueprint that he knows already and
        // crafts, learned one that he has yet to learn. The last reachable one of each kind wins.
        // Both are dereferenced without a check, so at this level there has to be one of each.
        const CraftingBlueprint *made = nullptr, *learned = nullptr;
        for (const CraftingCategory* category : HandCategories())
            for (const CraftingBlueprint* blueprint : ListedBlueprints(*category))
                if (IsReachable(*blueprint))
                    (IsLearned(*blueprint) ? made : learned) = blueprint;
        hands.SetCraftingBlueprint(*learned);
        hands.OnLearnButtonClicked();
        hands.SetCraftingBlueprint(*made);
        hands.OnCraftButtonClicked();
        for (rt::Panel* window : rt::FindAll<rt::Panel>())
            if (window->object->Name() == "ResetPoints") {
                window->Show();
                Play(0.4f);
                Tap(*window->object->FindPath("Frame/Button"));
            }
        CloseWindows();

        hub().SaveTrader("Trader", 930);
        // What he must hand over is read from the deal itself, so the trade goes through whichever
        // offer the day brings.
        for (const ItemAmountRow& asked : Deal::Today("Trader").offer->requiredItems)
            Give(asked.item, static_cast<std::uint32_t>(asked.amount));
        auto& trader = *rt::Instantiate(*rt::LoadTemplate("Characters/Merchant")).Get<IInteractable>();
        Play(0.1f);
        trader.ApplyIteraction();
        Play(0.4f);
        // Clicked directly, with no touch, so it doesn't matter where on the screen the button is.
        UIWindow::FindByName("Trader")->object->FindPath("Frame/Trade")->Get<rt::Button>()->Click();
        CloseWindows();
    }

    void FightAndDeath() {
        const ItemPtr shirt = NewItem(Clothes_Shirt);
        InventoryManager::AddItem(shirt);
        shirt->Use();
        shirt->durability = shirt->MaxDurability() - 2;
        Hero().TakeDamage({1, DamageType::Hit, "Zombie"});
        auto& enemy =
            *rt::Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"),
                             Hero().object->transform.Position() + rt::Vec3(1, 0, 0), rt::Quat(1, 0, 0, 0))
                 .Get<EnemyCharacterController>();
        Play(0.1f);
        // Far more than it can stand, and with the hero named as the source, so that the death
        // counts as his shot.
        enemy.TakeDamage({10'000, DamageType::Shoot, "Player", Hero().object});

        Play(2); // until he stands still
        Status::Instance->OnAuto();
        Play(0.1f);
        // He dies twice, once for each way back: this reanimator lets the drone revive him where
        // he fell, and after the second death he goes home.
        hub().SaveReanimator(1);
        Hero().TakeDamage({100'000, DamageType::EatWater, "Thirst"});
        Play(6);
        ASSERT_TRUE(AfterDeath::CallDrone({3, 0, 3}));
        // At most a minute of game time, ending as soon as he lives; if no help comes, the assert
        // below fails instead of the test hanging.
        for (int i = 0; i < 60 && Hero().IsDead(); ++i)
            Play(1);
        ASSERT_FALSE(Hero().IsDead());
        Hero().TakeDamage({100'000, DamageType::EatWater, "Thirst"});
        Play(6);
        AfterDeath::GoHome();
        Play(1);
        EXPECT_EQ(rt::ActiveSceneName(), "Level01");
    }

    void Base() {
        Start("Level01");
        Give(Resources_PineLogs, 10);
        Give(Furniture_Box);
        Press("Hud/Actions/Build");
        Press("Building/Screen/Window/Pages/Building"); // it opened on the box that he carries
        Press("Building/Screen/Window/Choices/Content/Building_Floor1");
        // After Yes the confirm buttons are still there, ready for another piece, so No is needed
        // to end the placing.
        Press("Building/Screen/Confirm/Yes");
        Press("Building/Screen/Confirm/No");
        BuildingAssistant& base = *BuildingAssistant::Instance;
        // The floor just built is the front of the list; had the building failed, there would be
        // no item to select.
        const BuildingItem& floor = *base.GetBuildedItemsGO().front().buildingItem;
        base.SelectBuildedItem(floor, {}, rt::Vec3(1));
        base.ImproveCurrentBuildingItemGameObject(); // he has no bricks
        Press("Building/Screen/Window/Pages/Furniture");
        Press("Building/Screen/Window/Choices/Content/Furniture_Box");
        Press("Building/Screen/Window/Close");

        const Cell cell = *base.model()->grid.Find(4, 11);
        // Written straight into the model, past the window and its costs. The scene doesn't show
        // them until the container is emptied and drawn anew, and the search for the machine below
        // relies on that.
        for (const ItemName made : {Building_Floor1, Furniture_Radio})
            base.model()->AddItemToCollection(
                {"Radio 7", *InventoryManager::GetBuildingBlueprint(rt::EnumName(made)), cell, 0});
        base.ResetBuildingContainer();
        base.DrawBuildedItems();
        Play(0.1f);
        auto* machine = rt::FindFirst<MechanismTrigger>();
        // He is set down 1.2 before the machine instead of walking there, so no path and no time
        // are needed.
        ASSERT_TRUE(Hero().object->Get<rt::NavAgent>()->Warp(machine->object->transform.Position() +
                                                             rt::Vec3(0, 0, -1.2f)));
        ASSERT_TRUE(machine->Use());
        // Loops over a copy of the list, so that filling the cells can't change it under the loop.
        // Each part goes to its own cell in just the amount asked, which is what the crafting
        // needs.
        for (const CurrentBlueprintItems& part : std::vector(MechanismUI::Instance->currentBlueprintItems()))
            machine->Materials().SetItem(part.cell, NewItem(part.ID, part.amount));
        MechanismUI::Instance->OnCraftButtonClicked();
    }

    void Tasks() {
        // Done before Start, so that the new world begins with five days in a row behind it and 2
        // * 86400 seconds, two days, gone by since.
        kStraightDays.Set(5);
        rt::TrustedClock::Advance(2 * 86400);
        PlayerPrefsExtend::SetInt("Inventory_HintBox_TakeAll", 1); // he knows the game
        // The story is off for most of the test. Here it is on, and without its stored state it
        // begins at the first quest, which the loop below counts on; at the end it is switched off
        // again for the steps that follow.
        Device::TellStory(true);
        PlayerPrefsExtend::DeleteKey("MiaQuests");
        Device::Save();
        Start("Level01");
        hub().SaveLVL(8);
        const DailyTask task = DailyTasks::Instance->taskList().front();
        // Exactly what the first task asks for, so that the reward with index 0, of the same task,
        // can be claimed.
        Give(static_cast<ItemName>(task.itemID), static_cast<std::uint32_t>(task.count));
        EXPECT_TRUE(DailyTasks::Instance->GetReward(0));
        // Reads on message by message until the first quest gives way to the next, but no more
        // than 20 times.
        for (int i = 0; i < 20 && MiaQuests::Instance->CurrentQuest()->index == 1; ++i) {
            Play(1);
            MiaQuests::Instance->ShowNextMessage();
        }
        Device::TellStory(false);
    }

    void Shop() {
        // Set before Start, so that the store of the new world finds this service from the
        // beginning. Its file lies in the test's own folder.
        rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(device.folder + "/purchases.json"));
        // Says yes to each purchase as soon as it is asked, in place of a player. The cast is to a
        // reference, so another service would throw here. Asked outlives the world, which is why
        // the listener is removed at the end.
        const int pays = rt::PracticePurchases::Asked.Add([](const rt::Product&) {
            dynamic_cast<rt::PracticePurchases&>(*rt::Purchases::Service())
                .Choose(rt::PracticePurchases::Choice::Buy);
        });
        Start("Level02");
        hub().SaveGold(1000);
        Game::OpeningStore("test", "fuel");
        Play(0.4f);
        PackDetails& details = *Store::Instance->packDetails;
        // Buy is given no pack: it takes the one that was filled in last, so the two calls go in
        // pairs.
        details.FillInfo("pack_4");
        details.Buy(1);
        details.FillInfo("pack_39");
        details.Buy(1);
        Play(0.4f);
        StoreMailBox::Instance->OpenMailBox(true);
        StoreMailBox::Instance->takeItem(0);
        CloseWindows();
        Purchaser::Instance->ProcessPurchase({"7", "pack_promo_armor_1"});

        StoreSecretBox& wheel = *StoreSecretBox::Instance;
        wheel.ShowAds();
        for (int i = 0; i < 20; ++i) { // one of them is no gold
            wheel.OpenRewardSecretBox();
            wheel.Spin();
            wheel.rewardSecretBox->Hide();
            Play(0.4f);
        }

        AllOffers().front().Show(1);
        OfferPopup::Open(AllOffers().front());
        Play(0.4f);
        rt::FindFirst<OfferPopup>()->Buy();
        // The listener that agrees to purchases stays until this second is over, so that the
        // offer's purchase still gets its answer.
        Play(1);
        rt::PracticePurchases::Asked.Remove(pays);
    }

    void Journeys() {
        // Chosen before the map starts, since the place "Raider" that he drives to below comes
        // with this event.
        kNextEvent.Set(kRaiderCamp);
        Start("Locations");
        hub().SaveTravelTransport(Transport::Moto, "Box");
        // Enough fuel for the drive, or Go would answer NoFuel.
        hub().ChangeFuel(Transport::Moto, 100);
        CloseWindows();
        hub().SetEnergy(10);
        TravelPopup::Instance->ShowEnergy();
        Play(0.4f);
        CloseWindows();
        // First the drive to the camp, then the walk home, which needs neither fuel nor energy.
        // Traveller::Instance is read anew each round, as the map is loaded again in between.
        for (const Travel by : {Travel::Drive, Travel::Walk}) {
            ASSERT_EQ(Traveller::Instance->Go(
                          *FindWayToLocation::Find(by == Travel::Drive ? "Raider" : "Home"), by),
                      Traveller::Answer::Goes);
            // Lets the journey pass in no time: the pause stores it, the clock moves on by 6000
            // seconds, and the return takes over the elapsed time. The frames after it bring the
            // arrival.
            world->Pause(true);
            rt::TrustedClock::Advance(6000);
            world->Pause(false);
            Play(0.2f);
            // The walk is the last journey, and at home there is no event to visit.
            if (by == Travel::Walk)
                return;
            rt::FindFirst<EnterCurrentLocation>()->LevelEnter();
            // Waits for the camp to load, up to 30 seconds of game time.
            for (int i = 0; i < 60 && rt::ActiveSceneName() != "RaiderCamp"; ++i)
                Play(0.5f);
            Play(0.5f);
            rt::LoadScene("Locations");
            Play(0.5f);
            CloseWindows();
        }
    }
};

} // namespace

TEST_F(WholePlay, ReportsAllThatCanHappen) {
    FirstSteps();
    Device::TellStory(false);
    Settings();
    Things();
    FightAndDeath();
    Base();
    Tasks();
    Shop();
    Journeys();
    // Compared exactly, in the order of AllReported and with "; " after each name. A new event
    // that no step sets off fails here, and so does one of these three once the game begins to
    // report it; then its name has to leave this list.
    EXPECT_EQ(Missing(), "Inventory Stack Separate; Inventory Item Delete; Deal Reward; ")
        << "these have names, but the game never tells of them";
}
