// Quests count what the hero does, though nobody calls them.
#include "core/game.hpp"
#include "core/listener.hpp"
#include "core/player_state.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/i_interactable.hpp"
#include "locations/location_settings.hpp"
#include "locations/mining_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "store/store.hpp"
#include "store/store_mail_box.hpp"
#include "trade/deal.hpp"

using namespace rt;
using namespace game;

namespace {

// Sets a step of the story or a task of the raiders, lets the hero do the deed through the usual
// objects and windows, and reads the counter or status. The tests do not report the deed to the
// quests themselves. Ask and Raiders prepare what is wanted; Use, Fell and Take do simple deeds on
// objects made on the spot. Ask replaces the whole list of the story, so a reference from an
// earlier Ask must not be used after the next one.
struct HeardTest : BagWindow {
    // The story asks for that, and for more of it than he will do here.
    static MiaQuest& Ask(MiaQuestType type, std::vector<ItemMiaQuest> items = {}) {
        MiaQuests& story = *MiaQuests::Instance;
        // The story consists of this one step. The reference returned points into the new list and
        // holds until the list is replaced.
        story.taskList = std::vector<MiaQuest>(1);
        MiaQuest& step = story.taskList.front();
        step.status = MiaQuestStatus::Agree;
        step.messagesFinish = {"Thanks"};
        story.OnStart();
        // Filled in after OnStart, which therefore sees a step without type, count or items. The
        // count of 100 keeps the step from being finished by the few deeds of a test.
        step.type = type, step.count = 100, step.items = std::move(items);
        return step;
    }
    static Task& Raiders(QuestType type) { // so do the raiders
        QuestBook& book = RaiderQuests::Instance->book;
        const int number = book.Numbers().front();
        // Here type and count come before AgreeQuest, so the task is accepted with its final
        // values. It is the first number in the book.
        book[number].type = type, book[number].count = 100;
        book.AgreeQuest(number);
        return book[number];
    }
    static void Use(InteractionObject& thing) {
        thing.ResetInventoryCheck();
        thing.ApplyIteraction();
    }
    template<class T> static void Fell() {
        T& node = Create("Node").Add<T>();
        // One hit fells the node and gives one piece. The loot is pine logs even for rocks, so
        // tests that use it tell the nodes apart by their class and not by what they yield.
        node.LootItem = ItemName::Resources_PineLogs, node.LootCount = node.HitCount = 1;
        Use(node);
    }
    template<class T> static void Take(ItemName item) {
        T& thing = Create("Thing").Add<T>();
        thing.pickupItem = item;
        // Decided when compiled: types with a pickupSeeds member get the same item there too, and
        // for the others the line does not exist.
        if constexpr (requires { thing.pickupSeeds; })
            thing.pickupSeeds = item;
        Use(thing);
    }
};

} // namespace

TEST_F(HeardTest, HarvestsAndFinds) {
    const MiaQuest& finds =
        Ask(MiaQuestType::Pickup,
            {{ItemName::Resources_PineLogs, 99}, {ItemName::Food_Berries, 99}, {ItemName::Food_Eggs, 99}});
    Take<PickUpObject>(ItemName::Food_Eggs);
    // Eggs are on the list, yet taking them through a plain PickUpObject does not count. Logs
    // count 1 and one bush counts 3.
    EXPECT_EQ(finds.items[2].countFact, 0);
    Take<PineLogPickUpObject>(ItemName::Resources_PineLogs);
    EXPECT_EQ(finds.items[0].countFact, 1);
    Take<BushObject>(ItemName::Food_Berries);
    EXPECT_EQ(finds.items[1].countFact, 3);
    const MiaQuest& things = Ask(MiaQuestType::ItemsInInventory, {{ItemName::Food_Yucca, 99}});
    Take<YuccaObject>(ItemName::Food_Yucca);
    EXPECT_GT(things.items[0].countFact, 0);

    const MiaQuest& trees = Ask(MiaQuestType::CutDownTrees);
    Fell<CuttingObject>();
    // The same logs from a CuttingObject leave the counter alone; the pine tree raises it. The
    // iron mine and the MiningObject below differ in the same way.
    EXPECT_EQ(trees.countFact, 0);
    Fell<PineTreeObject>();
    EXPECT_EQ(trees.countFact, 1);
    const MiaQuest& rocks = Ask(MiaQuestType::HarvestStoneNodes);
    Fell<IronMineObject>();
    EXPECT_EQ(rocks.countFact, 0);
    Fell<MiningObject>();
    EXPECT_EQ(rocks.countFact, 1);

    MiaQuest& radio = Ask(MiaQuestType::None);
    // Set after Ask, which leaves the step at Agree. Using the radio then has to move it on to
    // Briefing.
    radio.status = MiaQuestStatus::AnimationPickupRadio;
    Use(Create("Radio").Add<WalkieObject>());
    EXPECT_EQ(radio.status, MiaQuestStatus::Briefing);
}

TEST_F(HeardTest, ByHimselfTheHeroIsToldWhatTheStoryWants) {
    auto& log = Create("Log").Add<PineLogPickUpObject>();
    auto& stone = Create("Stone").Add<StonePickUpObject>();
    log.pickupItem = ItemName::Resources_PineLogs, stone.pickupItem = ItemName::Resources_Limestone;
    Create("Guide").Add(*ComponentType::Find("StoryGuide"));
    const auto wished = [] {
        // Changed comes first, so the wish is worked out from the step and the bag as they are
        // now. The result is empty if he wants nothing, else it can be asked about an object.
        MiaQuests::Changed();
        return HeroAutoPlay::Wished();
    };
    EXPECT_FALSE(wished());
    // The third number is what he has done so far: 3 of 3 logs, 0 of 3 stones.
    Ask(MiaQuestType::Pickup, {{ItemName::Resources_PineLogs, 3, 3}, {ItemName::Resources_Limestone, 3, 0}});
    EXPECT_TRUE(wished()(stone));
    EXPECT_FALSE(wished()(log)) << "he has them all";

    // Rope is made of fibre: he gathers for all of it, not only for the first.
    auto& yucca = Create("Yucca").Add<YuccaObject>();
    yucca.pickupItem = ItemName::Resources_VegetableFiber;
    Ask(MiaQuestType::ItemsInInventory,
        {{ItemName::Resources_VegetableFiber, 3}, {ItemName::Resources_Rope, 2}});
    // 3 fibres are wanted as they are and 2 ropes take 3 each, so 3 + 2 * 3 = 9. With 8 one is
    // missing, with 9 the wish is gone. SetItem replaces the pile and does not add to it.
    bag().SetItem(0, Some(ItemName::Resources_VegetableFiber, 8));
    ASSERT_TRUE(wished());
    EXPECT_TRUE(wished()(yucca));
    bag().SetItem(0, Some(ItemName::Resources_VegetableFiber, 9));
    EXPECT_FALSE(wished()) << "enough for both";

    // A thing to make needs what its recipe takes, as often as it is asked for.
    Ask(MiaQuestType::Craft, {{ItemName::Furniture_Box, 2, 0, 8}});
    // Two boxes take 16 logs, 8 for each, so with 15 the second one still lacks a log.
    bag().SetItem(0, Some(ItemName::Resources_PineLogs, 15));
    EXPECT_TRUE(wished()(log));
    bag().SetItem(0, Some(ItemName::Resources_PineLogs, 16));
    EXPECT_FALSE(wished());
}

TEST_F(HeardTest, WhoIsTooWeakForThePlaceReadsHowHeGrows) {
    Create("Guide").Add(*ComponentType::Find("StoryGuide"));
    MiaQuest& step = Ask(MiaQuestType::LootContainers);
    step.keyAction = MiaQuestKeyAction::SpawnHumanitarianAid;
    step.location.scene = step.way.scene = "HumanitarianAid"; // he stands in no scene here
    const auto goal = [](float level) {
        PlayerState::Instance->SaveLVL(level, false);
        MiaQuests::Changed();
        return NextGoal::Now();
    };
    const auto& tree = Create("Tree").Add<PineTreeObject>();
    // Both goals are kept as values, the weak one worked out first. At level 3 he reads what level
    // he needs and is sent nowhere; at level 5 the place is named.
    const NextGoal weak = goal(3), strong = goal(5);
    EXPECT_NE(weak.text.find("level 5, now 3"), weak.text.npos) << weak.text;
    EXPECT_TRUE(weak.place.scene.empty());
    EXPECT_EQ(strong.text.find("level"), strong.text.npos) << strong.text;
    EXPECT_EQ(strong.place.scene, "HumanitarianAid");
    EXPECT_FALSE(strong.Wants(tree));
    // The result is dropped: the call puts the level and the story back to the weak case before
    // the weak goal is asked about the tree.
    goal(3);
    EXPECT_TRUE(weak.Wants(tree));
}

TEST_F(HeardTest, OneOfTwoBoxesIsNotEnough) {
    const MiaQuest& step = Ask(MiaQuestType::Craft, {{ItemName::Furniture_Box, 2, 1, 8}});
    // Changes the same step through the list, as the reference above is const.
    MiaQuests::Instance->taskList.front().checkItems = MiaQuestCheckItems::Box;
    bag().SetItem(0, Some(ItemName::Furniture_Box));
    // The box counted as made and the box in the bag are not added up, since they may be one and
    // the same. With two in the bag the step is met, although the counter still stands at 1.
    EXPECT_FALSE(IsMet(step)) << "the one he has made";
    bag().SetItem(1, Some(ItemName::Furniture_Box));
    EXPECT_TRUE(IsMet(step)) << "the other he has found";
}

TEST_F(HeardTest, CraftsByHand) {
    // Both the raiders and the story want rope, so one piece made must raise both counters.
    Task& task = Raiders(QuestType::Craft);
    task.item.index = ItemName::Resources_Rope;
    MiaQuest& step = Ask(MiaQuestType::Craft, {{ItemName::Resources_Rope, 99}});
    auto& window = *CraftingWindowStandard::Instance;
    // Enough for two ropes, but the first click makes one.
    bag().SetItem(0, Some(ItemName::Resources_VegetableFiber, 6));
    window.window->Show();
    for (const CraftingBlueprint& blueprint : InventoryManager::GetBlueprints(BlueprintCategory::Resources))
        if (blueprint.resultItems.front().item == ItemName::Resources_Rope)
            window.SetCraftingBlueprint(blueprint);
    window.OnCraftButtonClicked();
    Run(5);
    EXPECT_EQ(task.countFact, 1);
    EXPECT_EQ(step.items[0].countFact, 1);

    // The first rope is overwritten here and hats fill the other slots. 6 fibres are just enough
    // for 2 ropes, so slot 0 is freed by the last of them. Two ropes are held in the end, while
    // the counters read 1 + 2 = 3.
    for (std::uint32_t slot = 0; slot < bag().Size(); ++slot) // room only once the last fibre is used up
        bag().SetItem(slot, slot ? Some(ItemName::Clothes_Hat) : Some(ItemName::Resources_VegetableFiber, 6));
    window.amountInput->Set("2");
    window.OnCraftButtonClicked();
    Run(7);
    EXPECT_EQ(Count(ItemName::Resources_Rope), 2u);
    EXPECT_EQ(task.countFact, 3);
    EXPECT_EQ(step.items[0].countFact, 3);
    // Set by hand, as the step asks for 99 ropes. It must wait while the window is open and go on
    // after it is closed.
    step.status = MiaQuestStatus::Success;
    window.window->Hide();
    Run(0.6f);
    EXPECT_EQ(step.status, MiaQuestStatus::NextQuest) << "she thanks once he has closed the list";
}

TEST_F(HeardTest, TheRecipesOpenAtWhatHasToBeMadeFirst) {
    constexpr int bag = 43, rope = 430;
    ItemMiaQuest wanted{ItemName::Clothes_BagNormal, 99};
    wanted.blueprintId = bag;
    Ask(MiaQuestType::Craft, {wanted});
    // Each round gives one more rope. With 1 the list opens at the rope, which has to be made
    // first; with 2 it opens at the bag itself.
    for (const auto& [ropes, opensAt] : {std::pair{1, rope}, {2, bag}}) {
        Give(ItemName::Resources_Rope);
        Run(0.1f);
        EXPECT_EQ(CraftingWindowStandard::Wished(), opensAt) << ropes;
    }
}

TEST_F(HeardTest, Mail) {
    const MiaQuest& step = Ask(MiaQuestType::CheckMail);
    Game::OpeningStore("", "");
    Run(0.3f);
    // Closing the letters leaves the shop open behind them, so the step waits at Agree until the
    // main window of the store is hidden too.
    StoreMailBox::Instance->window->Hide(); // he looks at the shop: nothing is said over it
    EXPECT_EQ(step.status, MiaQuestStatus::Agree);
    Store::Instance->mainMenuStore->Hide();
    EXPECT_NE(step.status, MiaQuestStatus::Agree);
}

TEST_F(HeardTest, Deals) {
    // An empty blueprint asks for nothing and gives nothing, so the trade succeeds with an empty
    // bag. The name given to Deal decides which step counts it: "Trader" the exchange, "Quest" the
    // errand.
    const CraftingBlueprint present;
    const MiaQuest& trade = Ask(MiaQuestType::ExchangeWithTrader);
    EXPECT_TRUE((Deal{"Trader", &present}.Trade()));
    EXPECT_EQ(trade.countFact, 1);
    const MiaQuest& errand = Ask(MiaQuestType::CompleteQuestAdventurer);
    EXPECT_TRUE((Deal{"Quest", &present}.Trade()));
    EXPECT_EQ(errand.countFact, 1);
}

TEST_F(HeardTest, Arrivals) {
    const MiaQuest& step = Ask(MiaQuestType::VisitArea);
    // Being in a scene with a LocationSettings is the arrival; the run gives it time to start.
    Create("Location").Add<LocationSettings>();
    Run(0.1f);
    EXPECT_NE(step.status, MiaQuestStatus::Agree);
}

TEST_F(HeardTest, Kills) {
    const MiaQuest& step = Ask(MiaQuestType::Kill_Zikhtel);
    const Task& task = Raiders(QuestType::Kill_Zikhtel);
    Object& infected = Instantiate(*LoadTemplate("Enemy/Zombie_new"));
    Run(0.1f);
    auto& body = *infected.Get<EnemyCharacterController>();
    // Named before it dies, so the death counts for the kind both tasks ask for. The second Die
    // must add nothing: both counters stay at 1, far from their target of 100.
    body.LocalizationNameKey = "Zikhtel";
    body.Die();
    body.Die(); // two blows at once
    EXPECT_EQ(task.countFact, 1);
    EXPECT_EQ(step.countFact, 1);
}

TEST_F(HeardTest, TheAdventurerTakesOneErrandAfterTheOther) {
    auto& adventurer = *Instantiate(*LoadTemplate("Characters/Adventurer")).Get<IInteractable>();
    const UIWindow& window = *UIWindow::Find(ItemWindow::trader);
    const auto talk = [&] {
        adventurer.ApplyIteraction();
        Run(0.3f);
        return window.isVisible();
    };
    EXPECT_FALSE(talk()) << "nothing is found yet";
    // The talk without a find left the offer on the screen; it is put away before the next talk.
    hud->FindPath("Quests/Offer")->Get<Panel>()->Hide();
    QuestBook& errands = Quest::Instance->book;
    // The errand is written straight into the book and marked as found, so the trade can be tested
    // without a journey.
    errands[0].item = {ItemName::Food_Chips, 175};
    errands.SetStatus(0, QuestStatus::TakeItem);
    Give(ItemName::Food_Chips, 10);
    ASSERT_TRUE(talk());
    Tap(*window.object->FindPath("Frame/Trade"));
    EXPECT_EQ(Count(ItemName::Resources_WeaponsBox2), 1u);
    EXPECT_EQ(errands[0].status, QuestStatus::Success);
    NothingIsCutOff(*window.object);
    // The size is set again after the check of the layout, and the short run lets the window
    // settle before it is tapped.
    Screen::SetSize(1280, 720);
    Run(0.1f);
    Tap(*window.object->FindPath("Frame/Trade")); // asks for more
    EXPECT_FALSE(window.isVisible());
    // The trade took one of 10 chips. The second tap closes the window and takes nothing; a second
    // payment would have left 8.
    EXPECT_EQ(Count(ItemName::Food_Chips), 9u) << "the old errand is over";
}
