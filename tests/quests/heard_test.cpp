// Quests count what the hero does, though nobody calls them.
#include "core/game.hpp"
#include "core/listener.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/mining_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "quests/mia_quests.hpp"
#include "quests/quest.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "store/store.hpp"
#include "store/store_mail_box.hpp"
#include "trade/deal.hpp"
#include "trade/trader_object.hpp"

using namespace rt;
using namespace game;

namespace {

struct Listener : Component, MiaQuests, Quest {
    void ShowNextMessage() override {}
    void MiaQuestCheckBuildings() override {}
    void CloseQuest(const std::string&, MiaQuestType) override {}
    std::string ShortMessage() override { return ""; }
    std::string heard;
    void Note(const std::string& word) { heard += word + ";"; }

    void MiaHarvestFinish(MiaQuestType type) override { Note(EnumName(type)); }
    void MiaQuestCraftPickupFinish(ItemName item, std::uint32_t count) override {
        Note(std::to_string(count) + " " + EnumName(item));
    }
    void MiaQuestCheckItemsInInvetory() override { Note("look into the bag"); }
    void MiaQuestCheckQuestAdventurerTrader(MiaQuestType type) override { Note(EnumName(type)); }
    void FinishAnimationPickupRadio() override { Note("radio"); }
    void MiaQuestKillFinish(const std::string& enemy) override { Note("killed " + enemy); }
    void MiaQuestVisitAreaFinish() override { Note("visit"); }
    int GetCurrentQuestStatus(MiaQuestStatus) override { return -1; }
    bool IsFoundQuestItem(ItemName) override { return false; }
    int errand = -1;
    int GetBlueprint() override { return errand; }
    void QuestFinish() override { errand = -1; }
    void QuestDelete() override {}
    void RaiderQuestKillFinish(const std::string& enemy) override { Note("task " + enemy); }
    void RaiderQuestCraftFinish(ItemName item) override { Note(std::string("task ") + EnumName(item)); }
    void MiaQuestCheckMailFinish() override { Note("mail read"); }
    void MiaQuestCraftCheckFinish() override { Note("recipes closed"); }
    MiaQuest step;
    const MiaQuest* CurrentQuest() override { return step.type == MiaQuestType::None ? nullptr : &step; }
    int NumberQuests() override { return 0; }
    int NumberTasks() override { return 0; }
    void OpenListWnd(ToggleType) override {}
    DESCRIBE(Listener, (Component))
};

struct HeardTest : BagWindow {
    Listener* quests = nullptr;
    void SetUp() override {
        BagWindow::SetUp();
        quests = &Create("Quests").Add<Listener>();
        MiaQuests::Instance = quests;
        Quest::Instance = quests;
    }
    std::string Heard() { return std::exchange(quests->heard, ""); }
    static void Use(InteractionObject& thing) {
        thing.ResetInventoryCheck();
        thing.ApplyIteraction();
    }
    template<class T> std::string Fell() {
        T& node = Create("Node").Add<T>();
        node.LootItem = ItemName::Resources_PineLogs, node.LootCount = node.HitCount = 1;
        Use(node);
        return Heard();
    }
    template<class T> std::string Take(ItemName item) {
        T& thing = Create("Thing").Add<T>();
        thing.pickupItem = item;
        if constexpr (requires { thing.pickupSeeds; })
            thing.pickupSeeds = item;
        Use(thing);
        return Heard();
    }
};

} // namespace

TEST_F(HeardTest, HarvestsAndFinds) {
    EXPECT_EQ(Fell<PineTreeObject>(), "CutDownTrees;");
    EXPECT_EQ(Fell<MiningObject>(), "HarvestStoneNodes;");
    EXPECT_EQ(Fell<IronMineObject>(), "");
    EXPECT_EQ(Fell<CuttingObject>(), "");
    EXPECT_EQ(Take<PineLogPickUpObject>(ItemName::Resources_PineLogs), "1 Resources_PineLogs;");
    EXPECT_EQ(Take<BushObject>(ItemName::Food_Berries), "3 Food_Berries;");
    EXPECT_EQ(Take<YuccaObject>(ItemName::Food_Yucca), "look into the bag;");
    EXPECT_EQ(Take<PickUpObject>(ItemName::Food_Eggs), "");
    Use(Create("Radio").Add<WalkieObject>());
    EXPECT_EQ(Heard(), "radio;");
}

TEST_F(HeardTest, ByHimselfTheHeroIsToldWhatTheStoryWants) {
    auto& log = Create("Log").Add<PineLogPickUpObject>();
    auto& stone = Create("Stone").Add<StonePickUpObject>();
    log.pickupItem = ItemName::Resources_PineLogs, stone.pickupItem = ItemName::Resources_Limestone;
    const auto& wished = PlayerMainCharacterController::Wished;
    EXPECT_FALSE(wished());
    quests->step.type = MiaQuestType::Pickup;
    quests->step.status = MiaQuestStatus::Agree;
    quests->step.items = {{ItemName::Resources_PineLogs, 3, 3}, {ItemName::Resources_Limestone, 3, 0}};
    EXPECT_TRUE(wished()(stone));
    EXPECT_FALSE(wished()(log)) << "he has them all";

    // Rope is made of fibre: he gathers for all of it, not only for the first.
    auto& yucca = Create("Yucca").Add<YuccaObject>();
    yucca.pickupItem = ItemName::Resources_VegetableFiber;
    quests->step.type = MiaQuestType::ItemsInInventory;
    quests->step.items = {{ItemName::Resources_VegetableFiber, 3}, {ItemName::Resources_Rope, 2}};
    bag().SetItem(0, Some(ItemName::Resources_VegetableFiber, 8));
    ASSERT_TRUE(wished());
    EXPECT_TRUE(wished()(yucca));
    bag().SetItem(0, Some(ItemName::Resources_VegetableFiber, 9));
    EXPECT_FALSE(wished()) << "enough for both";

    // A thing to make needs what its recipe takes, as often as it is asked for.
    quests->step.type = MiaQuestType::Craft;
    quests->step.items = {{ItemName::Furniture_Box, 2, 0, 8}};
    bag().SetItem(0, Some(ItemName::Resources_PineLogs, 15));
    EXPECT_TRUE(wished()(log));
    bag().SetItem(0, Some(ItemName::Resources_PineLogs, 16));
    EXPECT_FALSE(wished());
}

TEST_F(HeardTest, CraftsByHand) {
    auto& window = *CraftingWindowStandard::Instance;
    bag().SetItem(0, Some(ItemName::Resources_VegetableFiber, 6));
    window.window->Show();
    for (const CraftingBlueprint& blueprint : InventoryManager::GetBlueprints(BlueprintCategory::Resources))
        if (blueprint.resultItems.front().item == ItemName::Resources_Rope)
            window.SetCraftingBlueprint(blueprint);
    window.OnCraftButtonClicked();
    Run(5);
    EXPECT_EQ(Heard(), "task Resources_Rope;1 Resources_Rope;");
    window.window->Hide();
    EXPECT_EQ(Heard(), "recipes closed;");
}

TEST_F(HeardTest, Mail) {
    Game::OpeningStore("", "");
    Run(0.3f);
    EXPECT_EQ(Heard(), "");
    StoreMailBox::Instance->window->Hide(); // he looks at the shop: nothing is said over it
    EXPECT_EQ(Heard(), "");
    Store::Instance->mainMenuStore->Hide();
    EXPECT_EQ(Heard(), "mail read;");
}

TEST_F(HeardTest, Deals) {
    const CraftingBlueprint present;
    EXPECT_TRUE((Deal{"Trader", &present}.Trade()));
    EXPECT_EQ(Heard(), "ExchangeWithTrader;");
    EXPECT_TRUE((Deal{"Quest", &present}.Trade()));
    EXPECT_EQ(Heard(), "CompleteQuestAdventurer;");
}

TEST_F(HeardTest, Arrivals) {
    Create("Location").Add<LocationSettings>();
    Run(0.1f);
    EXPECT_EQ(Heard(), "visit;");
}

TEST_F(HeardTest, Kills) {
    Object& infected = Instantiate(*LoadTemplate("Enemy/Zombie_new"));
    Run(0.1f);
    auto& body = *infected.Get<EnemyCharacterController>();
    body.Die();
    body.Die(); // two blows at once
    EXPECT_EQ(Heard(), "task " + body.LocalizationNameKey + ";killed " + body.LocalizationNameKey + ";");
}

TEST_F(HeardTest, TheAdventurerTakesOneErrandAfterTheOther) {
    auto& adventurer = *Instantiate(*LoadTemplate("Characters/Adventurer")).Get<TraderObject>();
    const UIWindow& window = *UIWindow::Find(ItemWindow::trader);
    const auto talk = [&] {
        adventurer.ApplyIteraction();
        Run(0.3f);
        return window.isVisible();
    };
    EXPECT_FALSE(talk()) << "nothing is found yet";
    quests->errand = 175; // chips
    Give(ItemName::Food_Chips, 10);
    ASSERT_TRUE(talk());
    Tap(*window.object->FindPath("Frame/Trade"));
    EXPECT_EQ(Count(ItemName::Resources_WeaponsBox2), 1u);
    EXPECT_EQ(quests->errand, -1);
    NothingIsCutOff(*window.object);
    Screen::SetSize(1280, 720);
    Run(0.1f);
    Tap(*window.object->FindPath("Frame/Trade")); // asks for more
    EXPECT_FALSE(window.isVisible());
    EXPECT_EQ(Count(ItemName::Food_Chips), 9u) << "the old errand is over";
}
