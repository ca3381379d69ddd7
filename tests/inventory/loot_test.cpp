// Boxes: what lies in them at first, opening them, taking things out.
#include "inventory/box_contents.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/generator_selection.hpp"

#include "core/item_names.hpp"
#include "effects/map_marker.hpp"
#include "inventory/box_window.hpp"
#include "inventory/household.hpp"
#include "inventory/loot_generator.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"

using namespace game;
using enum ItemName;

namespace {

// The table gives no cells with weight 1 and three cells with weight 3, so of 2000 draws about 500
// are empty and 1500 are not. The hat's row has no chance, and no row comes twice, so three cells
// still yield two things. The logs are thus in each filled draw, with 1 or 2 pieces since the
// upper bound 3 is left out: about 750 each. The bat keeps 25 percent of its durability.
TEST(Loot, DrawsNoRowTwiceAndWearsByTheShareThatIsLeft) {
    rt::World world;
    LootGeneratorSettings table;
    table.CellChanceArray = {{0, 1}, {3, 3}};
    table.ItemIds = {
        {Resources_PineLogs, 1, 1, 3}, {Weapons_Bat, 1, 1, 1, 1, 25, 25}, {Clothes_Hat, 1, 0, 0, 0}};
    int empty = 0;
    std::map<std::uint32_t, int> stacks;
    for (int i = 0; i < 2000; ++i) {
        // Seeding with the round's number makes the counts the same on each run, so the tolerances
        // can't fail by chance.
        rt::Random::Seed(static_cast<std::uint64_t>(i));
        const auto items = DrawLoot(table, DrawCells(table));
        empty += items.empty();
        ASSERT_TRUE(items.empty() || items.size() == 2);
        for (const ItemPtr& item : items) {
            if (item->ID() == Resources_PineLogs)
                ++stacks[item->currentStackSize];
            else
                EXPECT_NEAR(item->DurabilityPercentage(), 0.25f, 0.02f);
        }
    }
    EXPECT_NEAR(empty, 500, 80);
    EXPECT_NEAR(stacks[1], 750, 90);
    EXPECT_NEAR(stacks[2], 750, 90);
}

// Puts the map on a canvas, marks the box as loot and runs a frame of no length so that the marker
// is set up before a test reads whether it is visible. The reference belongs to the box's object
// and lasts as long as that.
static MapMarker& MarkedOnMap(Household& home, const BoxTrigger& box) {
    rt::Object& screen = rt::Create("Screen");
    screen.Add<rt::Canvas>();
    Instantiate(*rt::LoadTemplate("Interface/Map"), &screen);
    auto& mark = box.object->Add<MapMarker>();
    mark.markerSprite = {"icon:cube"};
    mark.markerCategory = MapMarker::CategoryOfMarkers::loot;
    home.world->Frame(0);
    return mark;
}

// The box is given four slots though its size says two, and all four are kept. Both boxes show
// their things in one window, so the test opens the other in between to prove that the first keeps
// its own list.
TEST(Loot, TakingTheLastThingEmptiesTheBox) {
    Household home;
    BoxTrigger& box = *home.boxes[0];
    box.BoxSize = 2;
    box.isLoot = true;
    box.object->SetTag("Enemy");
    box.SetItems(
        {Some(Resources_PineLogs, 5), Some(Food_Water), nullptr, Some(Clothes_Hat)}); // more than it should
    const MapMarker& mark = MarkedOnMap(home, box);
    EXPECT_TRUE(mark.isVisible());
    std::string heard;
    // Writes slot, item number and amount for each thing taken, so the order is checked too. Here
    // that is the water from slot 1 first, then slots 0 and 3 through TakeAll, and the word
    // "empty" once at the end.
    box.OnBoxedItem.Add([&](const ItemPtr&, ItemName id, std::uint32_t slot, std::uint32_t amount) {
        heard += fmt::format("{}:{}x{} ", slot, id, amount);
    });
    box.OnEmpty.Add([&] { heard += "empty"; });

    ASSERT_TRUE(box.Use());
    // This is the window's own collection, not the box's. The reference stays good while other
    // boxes are opened, but its contents change with them.
    ItemCollectionBase& shown = *BoxWindow::Instance->collection;
    EXPECT_EQ(Amounts(shown.AllItems()), "5 1 - 1");
    EXPECT_TRUE(shown[1]->PickupItem());
    home.boxes[1]->Use(); // shares the window
    EXPECT_TRUE(shown.isEmpty());
    // The water taken through the window is gone from the box as well, and the slots have not
    // moved up.
    EXPECT_EQ(Amounts(box.items()), "5 - - 1");
    box.Use();
    BoxWindow::Instance->TakeAll();
    EXPECT_EQ(heard, "1:5x1 0:27x5 3:175x1 empty");
    EXPECT_EQ(box.object->Tag(), "Untagged");
    EXPECT_FALSE(mark.isVisible());
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_PineLogs), 5u);
    BoxWindow::Instance->window->Hide();
    EXPECT_FALSE(box.InUse());
}

// The marker is judged after each visit has ended. While firstCheck is untouched an empty box
// stays marked; once it is false, an empty visit hides the mark, putting water in shows it again
// and taking all hides it.
TEST(Loot, TheSmallMapMarksNoBoxThatHeHasSearchedAndEmptied) {
    Household home;
    BoxTrigger& box = *home.boxes[0];
    const MapMarker& mark = MarkedOnMap(home, box);
    // Opens the box, acts on the shown collection and closes the window. The action has to come in
    // between, since the collection belongs to the window and shows the box that is open.
    const auto visit = [&box](auto act) {
        box.Use();
        act(*BoxWindow::Instance->collection);
        BoxWindow::Instance->window->Hide();
    };
    visit([](auto&) {});
    EXPECT_TRUE(mark.isVisible()) << "his own, in which he keeps things";
    box.firstCheck = false;
    visit([](auto&) {});
    EXPECT_FALSE(mark.isVisible());
    visit([](ItemCollectionBase& shown) { shown.AddItem(Some(Food_Water)); });
    EXPECT_TRUE(mark.isVisible());
    visit([](auto&) { BoxWindow::Instance->TakeAll(); });
    EXPECT_FALSE(mark.isVisible());
}

// Bats fill all the quick slots, so the water can go nowhere but the bag, and the notice that
// would tell of it must not come.
TEST(Loot, FoodFromHisOwnBodyGoesToTheBagWithoutAWordWhenTheQuickSlotsAreFull) {
    Household home;
    for (std::uint32_t slot = 0; slot < home.skillbar->Size(); ++slot)
        home.skillbar->SetItem(slot, Some(Weapons_Bat));
    BoxTrigger& box = *home.boxes[0];
    box.SetItems({Some(Food_Water)});
    ASSERT_TRUE(box.Use());
    // Set once the box is open and before TakeAll, which is the call that has to heed it.
    BoxWindow::Instance->isOwnBody = true;
    int told = 0;
    const int id = InventoryNoticeMessage::Shown.Add([&](const InventoryNoticeMessage&) { ++told; });
    BoxWindow::Instance->TakeAll();
    // The counter is a local, so its listener goes before the test ends.
    InventoryNoticeMessage::Shown.Remove(id);
    EXPECT_EQ(told, 0);
    EXPECT_EQ(InventoryManager::GetItemCount(Food_Water), 1u);
}

// Hats fill the bag, so the logs are refused and no event is sent. After clearing, the logs are
// heard of, and so is gold, which takes no slot.
TEST(Loot, OnlyWhatHasRoomCountsAsGot) {
    Household home;
    std::string got;
    const int heard = InventoryManager::Given.Add(
        [&](const InventoryItemBase& item) { got += std::string(rt::EnumName(item.ID())) + " "; });
    for (std::uint32_t slot = 0; slot < home.bag->Size(); ++slot)
        home.bag->SetItem(slot, Some(Clothes_Hat));
    EXPECT_FALSE(InventoryManager::AddItem(Some(Resources_PineLogs)));
    EXPECT_EQ(got, "");
    home.bag->Clear();
    EXPECT_TRUE(InventoryManager::AddItem(Some(Resources_PineLogs)));
    EXPECT_TRUE(InventoryManager::AddItem(Some(Money_Gold, 5)));
    EXPECT_EQ(got, "Resources_PineLogs Money_Gold ");
    InventoryManager::Given.Remove(heard);
}

// Both values of Loaded go through the same checks, each in a world of its own.
TEST(Loot, PresetsFillABoxOnlyOnTheFirstVisit) {
    for (const bool restored : {false, true}) {
        rt::World world;
        auto& location = rt::Create("Location").Add<LocationSaverLoader>();
        location.Loaded = restored;
        rt::Object& object = rt::Create("Box");
        auto& box = object.Add<BoxTrigger>();
        box.BoxSize = 1;
        object.Add<BoxInit>().itemsArray = {{Resources_PineLogs, 0}, {Food_Water, 2}}; // one too many
        object.Add<ChestRestock>().Items = {Resources_PineLogs, Clothes_Hat};
        // The components are configured first and act in this frame, so size and presets must be
        // set before it.
        world.Frame(0);
        // Two entries are there although BoxSize is 1.
        EXPECT_EQ(Amounts(box.items()), "1 1");
        EXPECT_EQ(box.items().at(0)->ID(), ItemName::Resources_PineLogs);
        EXPECT_EQ(box.uniqueName(), "Box_1");
    }
}

// Thirty fixed seeds are enough to see both B and C win, while A, the first in the list, must not
// appear and has to be switched off. The winner takes the UniqueName of the choice, whichever box
// it is.
TEST(Loot, OfSeveralBoxesTheFirstNeverWins) {
    std::set<std::string> won;
    for (int seed = 0; seed < 30; ++seed) {
        rt::World world;
        rt::Random::Seed(static_cast<std::uint64_t>(seed));
        auto& choice = rt::Create("Choice").Add<GeneratorSelection>();
        choice.UniqueName = "Cellar";
        for (const char* name : {"A", "B", "C"})
            choice.LootOptions.push_back(rt::Create(name).Add<BoxTrigger>());
        world.Frame(0);
        ASSERT_EQ(choice.CurrentLoot->uniqueName(), "Cellar");
        EXPECT_FALSE(choice.LootOptions[0]->object->ActiveSelf());
        won.insert(choice.CurrentLoot->object->Name());
    }
    EXPECT_EQ(won, (std::set<std::string>{"B", "C"}));
}

} // namespace
