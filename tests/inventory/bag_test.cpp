// The bag by touch: choose, drag, use, wear, split, throw away; and what slots do beside other windows.
#include "bag_window.hpp"
#include "core/game.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "full_disk.hpp"
#include "hud/exit_game.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/box_window.hpp"
#include "inventory/notice_window.hpp"
#include "inventory/slot_variants.hpp"
#include "inventory/ui_window.hpp"
#include "items/character_ui.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/player.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"

using namespace game;

namespace {

// The base set-up runs first and the bag is opened on top of it, so these tests can tap Frame/...
// widgets from their first line.
struct Bag : BagWindow {
    void SetUp() override {
        BagWindow::SetUp();
        OpenBag();
    }
    // Writes one entry per cell, the stack size or a dash, each followed by a space; that is why
    // the expected strings end in a space. Empty cells count too, so the position in the string is
    // the cell index: "- 2 1 " means nothing in cell 0, two in cell 1 and one in cell 2.
    std::string Amounts(const char* name) {
        std::string text;
        for (const ItemPtr& item : collection(name).AllItems())
            text += item ? std::to_string(item->currentStackSize) + " " : "- ";
        return text;
    }
};

// Another window, open beside the bag.
struct FakeWindow : rt::Component, SlotWindow {
    // The cells that cells() hands out. Open must set it before the window is used.
    rt::Ref<ItemCollectionBase> lying;
    std::vector<CurrentBlueprintItems> wanted;
    // Null until a test points it into the item database; the fire tests need it.
    const CraftingCategory* category = nullptr;
    const CraftingCategory* currentCategory() const override { return category; }
    // The window counts as open for as long as its object exists, so a test that wants it closed
    // has to destroy the object.
    bool isVisible() const override { return true; }
    ItemCollectionBase* cells() const override { return lying.Get(); }
    const std::vector<CurrentBlueprintItems>& currentBlueprintItems() const override { return wanted; }
    DESCRIBE(FakeWindow, (rt::Component))
};

// Unlike Bag, this leaves the bag window unopened: the tests call slot components directly instead
// of tapping widgets.
struct Beside : BagWindow {
    // Puts a fake window with six cells into one of the SlotWindows references, which is where the
    // slot code finds its neighbour. The caller picks the kind of window by the reference it
    // passes and may fill in wanted and category afterwards.
    FakeWindow& Open(rt::Ref<SlotWindow>& which) {
        rt::Object& object = rt::Create("Window");
        auto& window = object.Add<FakeWindow>();
        auto& cells = object.Add<ItemCollectionBase>();
        cells.collectionName = "Cells";
        cells.initialCollectionSize = 6;
        window.lying = cells;
        which = window;
        return window;
    }
    // Makes a bare slot bound to one cell. T picks the slot variant, because a box or trader slot
    // acts differently from a plain one. The slot reads its cell through the collection, so it
    // goes on working when the item in that cell is replaced.
    template<class T = ItemCollectionSlot> T& SlotOf(ItemCollectionBase& shown, std::uint32_t index) {
        auto& slot = rt::Create("Slot").Add<T>();
        slot.itemCollection = shown;
        slot.index = index;
        return slot;
    }
};

} // namespace

// Slot names count from 1, cells from 0. The start is 3 logs, 2 logs, bat. Onto an empty cell a
// stack moves, onto another kind it swaps (bat and 3 logs change places), and onto its own kind it
// merges: 2 + 3 = 5.
TEST_F(Bag, FingersMoveMergeAndSwap) {
    Give(ItemName::Resources_PineLogs, 5);
    bag().UnstackSlot(0, 2);
    Give(ItemName::Weapons_Bat);
    Drag("Frame/Items/Slot_1", "Frame/Items/Slot_8");
    EXPECT_EQ(Amounts("Inventory"), "- 2 1 - - - - 3 - - ");
    Drag("Frame/Items/Slot_3", "Frame/Items/Slot_8");
    EXPECT_EQ(Amounts("Inventory"), "- 2 3 - - - - 1 - - ");
    Drag("Frame/Items/Slot_2", "Frame/Items/Slot_3");
    EXPECT_EQ(Amounts("Inventory"), "- - 5 - - - - 1 - - ");
    Drag("Frame/Items/Slot_3", "Frame/Info");
    EXPECT_EQ(Amounts("Inventory"), "- - 5 - - - - 1 - - ") << "dropped beside the slots it goes back";
}

// Half is rounded down for the part that is laid: 19 leaves 10 and lays 9. The second drag takes 5
// of those 10 and joins them to the 9, giving 14. Onto the bat nothing is laid, and no swap
// happens either. A single thing moves whole.
TEST_F(Bag, WithShiftHeldAFingerLaysHalfOfAStack) {
    Give(ItemName::Resources_PineLogs, 19);
    Give(ItemName::Weapons_Bat);
    // The key counts as held until the matching false is fed, so all four drags below run with
    // Shift down.
    rt::Input::FeedKey("Left Shift", true);
    Drag("Frame/Items/Slot_1", "Frame/Items/Slot_4");
    EXPECT_EQ(Amounts("Inventory"), "10 1 - 9 - - - - - - ");
    Drag("Frame/Items/Slot_1", "Frame/Items/Slot_4");
    EXPECT_EQ(Amounts("Inventory"), "5 1 - 14 - - - - - - ");
    Drag("Frame/Items/Slot_4", "Frame/Items/Slot_2");
    EXPECT_EQ(Amounts("Inventory"), "5 1 - 14 - - - - - - ") << "something else lies there";
    Drag("Frame/Items/Slot_2", "Frame/Items/Slot_3");
    EXPECT_EQ(Amounts("Inventory"), "5 - 1 14 - - - - - - ") << "one can't be halved";
    rt::Input::FeedKey("Left Shift", false);
}

TEST_F(Bag, ShowsAllThatTheLargestBackpackHolds) {
    Give(ItemName::Clothes_BagTactical);
    // A positive result from Use means it worked; a negative one, as in the backpack test further
    // down, means it was refused.
    ASSERT_GT(bag()[0]->Use(), 0);
    Run(0.1f);
    const rt::Object& items = Widget("Frame/Items");
    // The last slot is named after the size, which has grown by now because the backpack is worn.
    const rt::Object& last = *items.FindPath("Slot_" + std::to_string(bag().Size()));
    constexpr float aHair = 0.1f; // pixels
    // Screen y grows upwards, so min.y is the lower edge: the last slot must not reach below the
    // area that holds the slots.
    EXPECT_GE(last.Get<rt::UiRect>()->OnScreen().min.y + aHair, items.Get<rt::UiRect>()->OnScreen().min.y);
}

// A larger backpack may move the slots under a finger already on its way. The normal one only adds
// slots below and leaves the first ten where they were; the military one moves them, and that is
// the case where a tap has to be ignored.
TEST_F(Bag, WhereABackpackLaysTheSlotsAnewAFingerOnItsWayChoosesNothing) {
    const auto places = [&] {
        std::vector<rt::Vec2> all;
        for (std::uint32_t slot = 1; slot <= 10; ++slot)
            all.push_back(PlaceOf(Widget(("Frame/Items/Slot_" + std::to_string(slot)).c_str())));
        return all;
    };
    const auto before = places();
    Give(ItemName::Clothes_BagNormal);
    Tap("Frame/Items/Slot_1", 2);
    ASSERT_GT(bag().Size(), 10u);
    EXPECT_EQ(places(), before) << "new ones come below";
    Give(ItemName::Clothes_BagMilitary);
    ASSERT_GT(bag()[0]->Use(), 0);
    Run(0.02f);
    ASSERT_NE(places(), before);
    // The first tap comes 0.02 s after the slots have moved and must choose nothing. Tap then
    // waits 0.4 s by itself, so the second one counts and chooses cell 6, which is Slot_7.
    for (const bool looked : {false, true}) {
        Tap("Frame/Items/Slot_7");
        const ItemCollectionSlot* chosen = window().SelectedSlot();
        EXPECT_EQ(chosen && chosen->index == 6, looked);
    }
}

// Using a weapon from the bag swaps it with the one in the hand, so an extra use would undo the
// first. Looking at cell 0 after each burst shows that exactly one swap, or at least an odd
// number, took place.
TEST_F(Bag, AThirdTapChangesNothingBack) {
    ASSERT_TRUE(collection("Character").AddItem(Some(ItemName::Weapons_Bat)));
    ASSERT_TRUE(bag().AddItem(Some(ItemName::Weapons_Axe)));
    for (const bool axe : {true, false}) {
        Tap("Frame/Items/Slot_1", 3);
        EXPECT_EQ(bag()[0]->ID(), axe ? ItemName::Weapons_Bat : ItemName::Weapons_Axe);
        // The pause ends the series of taps, so the next three count as a new one.
        Run(1);
    }
    Tap("Frame/Items/Slot_1");
    // The bag holds the axe again at this point. One swap brings the bat into it; two would leave
    // the axe there.
    Tap("Frame/Info/Use", 2);
    EXPECT_EQ(bag()[0]->ID(), ItemName::Weapons_Bat) << "nor does a second one on the button";
}

TEST_F(Bag, ClosesWithAllOtherWindowsOfItems) {
    auto& repair = rt::Create("Repair").Add<UIWindow>(); // as one that is built later
    auto& map = rt::Create("Map").Add<UIWindow>();
    // This field is what sets the two windows apart. The map keeps its default and so has to stay
    // open.
    repair.itemWindow = ItemWindow::repair;
    ASSERT_TRUE(InventoryWindow::Instance->isVisible() && repair.isVisible());
    Game::HidingInventoryWindows();
    EXPECT_FALSE(InventoryWindow::Instance->isVisible());
    EXPECT_FALSE(UIWindow::Find(ItemWindow::repair)->isVisible());
    EXPECT_TRUE(map.isVisible());
}

TEST_F(Bag, FixedListsShowWearAndRepairs) {
    auto& list = rt::Create("List").Add<ItemCollectionBase>();
    list.Resize(2);
    const ItemPtr bat = Some(ItemName::Weapons_Bat);
    // The result may be rounded when the maximum is odd, hence the tolerance of 0.02 on the wear
    // bar below.
    bat->durability = bat->MaxDurability() / 2;
    bat->maxRepair = 4;
    bat->repair = 1;
    list.SetItem(0, bat);
    // Builds a slot from the template, binds it, and repaints it by hand so that the bars are
    // current. A hidden bar gives -1, which can't be mistaken for a visible bar that is filled to
    // 0.
    const auto shown = [&](std::uint32_t index, const char* bar) {
        rt::Object& made = rt::Instantiate(*rt::LoadTemplate("Interface/StaticSlot"));
        auto& slot = *made.Get<ItemCollectionSlotStatic>();
        slot.itemCollection = list;
        slot.index = index;
        slot.Repaint();
        const rt::Object& found = *made.FindPath(bar);
        return found.ActiveSelf() ? found.Get<rt::Image>()->filled : -1;
    };
    EXPECT_NEAR(shown(0, "Wear"), 0.5f, 0.02f);
    // One repair out of four fills a quarter of the bar.
    EXPECT_FLOAT_EQ(shown(0, "Repair"), 0.25f);
    // Cell 1 is empty, so both bars have to be hidden, not just drained.
    EXPECT_EQ(shown(1, "Wear"), -1);
    EXPECT_EQ(shown(1, "Repair"), -1);
}

TEST_F(Bag, ButtonsWorkOnTheChosenItem) {
    Give(ItemName::Food_Meat, 5);
    const rt::Object &use = Widget("Frame/Info/Use"), &split = Widget("Frame/Info/Split");
    EXPECT_FALSE(use.Active());
    Tap("Frame/Items/Slot_1");
    EXPECT_TRUE(use.Active() && split.Active());
    EXPECT_EQ(Widget("Frame/Info/Name").Get<rt::Text>()->text, bag()[0]->nameLocalize());
    Tap(split);
    // Splitting an odd stack leaves the larger part in place: 5 becomes 3 and 2.
    EXPECT_EQ(Amounts("Inventory"), "3 2 - - - - - - - - ");
    PlayerState::Instance->SaveHunger(10);
    Tap(use);
    EXPECT_EQ(Amounts("Inventory"), "2 2 - - - - - - - - ");
    EXPECT_GT(PlayerState::Instance->hunger, 10);
    Tap("Frame/Info/Drop");
    EXPECT_EQ(Count(ItemName::Food_Meat), 4u) << "asks first";
    Tap("Confirm/Frame/Keep");
    EXPECT_EQ(Count(ItemName::Food_Meat), 4u);
    Tap("Frame/Info/Drop");
    Tap("Confirm/Frame/Button");
    // The whole chosen stack goes, not a single piece, and the other stack of the same food stays.
    // With its item gone nothing is chosen any more, so the buttons hide.
    EXPECT_EQ(Amounts("Inventory"), "- 2 - - - - - - - - ");
    EXPECT_FALSE(use.Active());
    // The water fills cell 0, which was just emptied, and the berries go to cell 2 behind the
    // meat. So Slot_3 is the berries, and the question must name them and their own amount.
    Give(ItemName::Food_Water, 2);
    Give(ItemName::Food_Berries, 2);
    Tap("Frame/Items/Slot_3");
    Tap("Frame/Info/Drop");
    EXPECT_EQ(Widget("Confirm/Frame/Text").Get<rt::Text>()->text,
              bag()[2]->nameLocalize() + ": 2. What is thrown away is gone for good.")
        << "as many as of the last thing";
}

TEST_F(Bag, FurnitureIsPlacedAtHome) { // here is no base
    Give(ItemName::Furniture_Bonfire);
    Tap("Frame/Items/Slot_1");
    Tap("Frame/Info/Build");
    EXPECT_EQ(NoticeWindow::Instance->text->text, "Campfire: you can place it at home");
    // A refused placement must not use the item up.
    EXPECT_EQ(Count(ItemName::Furniture_Bonfire), 1u);
}

TEST_F(Bag, ABagOnTheBackMakesRoom) {
    Give(ItemName::Clothes_BagNormal);
    Tap("Frame/Items/Slot_1", 2);
    EXPECT_EQ(collection("Character").GetItemCount(ItemName::Clothes_BagNormal), 1u);
    const std::uint32_t size = bag().Size();
    EXPECT_GT(size, 10u);
    EXPECT_TRUE(Widget(("Frame/Items/Slot_" + std::to_string(size)).c_str()).Active());
    // Each bat takes a cell of its own, so this many leave none empty for the backpack to go into.
    for (std::uint32_t i = 0; i < size; ++i)
        Give(ItemName::Weapons_Bat);
    Drag("Frame/Worn/Bag", "Frame/Items/Slot_2");
    EXPECT_EQ(bag().Size(), size) << "full: it has to stay on";
    EXPECT_EQ(Count(ItemName::Weapons_Bat), size);
    EXPECT_TRUE(NoticeWindow::Instance->window->shown) << "and the player is told";
}

TEST_F(Bag, SaysWhyABackpackMustStayOn) {
    // Runs one way of taking the backpack off, then checks that the reason was given and that the
    // backpack is still worn. The 3 s before each try keep the attempts apart.
    const auto says = [&](const char* how, const auto& tries) {
        Run(3);
        tries();
        EXPECT_NE(NoticeWindow::Instance->text->text.find("Without this backpack your bag has 10 places"),
                  std::string::npos)
            << how << NoticeWindow::Instance->text->text;
        EXPECT_EQ(collection("Character").GetItemCount(ItemName::Clothes_BagMilitary), 1u) << how;
    };
    Give(ItemName::Clothes_BagMilitary);
    Tap("Frame/Items/Slot_1", 2);
    // Eleven hats need eleven cells, one more than the 10 places that remain without the backpack.
    for (int i = 0; i < 11; ++i)
        Give(ItemName::Clothes_Hat);
    // Cells 0 to 10 hold the hats, so Slot_15 is empty while Slot_2 further down is taken. Both
    // ways of dropping must end in the same refusal.
    says("dragged", [&] { Drag("Frame/Worn/Bag", "Frame/Items/Slot_15"); });
    says("tapped", [&] { Tap("Frame/Worn/Bag", 2); });
    says("dragged onto something", [&] { Drag("Frame/Worn/Bag", "Frame/Items/Slot_2"); });
    says("thrown away", [&] { collection("Character").Find(ItemName::Clothes_BagMilitary)->Drop(); });
    // Every cell is filled now, and cell 0 then gets a smaller backpack. Wearing that one would
    // leave 25 places for more things than that.
    while (bag().FindFirstEmptySlot() >= 0)
        Give(ItemName::Clothes_Hat);
    bag().SetItem(0, Some(ItemName::Clothes_BagNormal));
    Run(3);
    EXPECT_LT(bag()[0]->Use(), 0);
    EXPECT_NE(NoticeWindow::Instance->text->text.find("has 25 places"), std::string::npos) << "a smaller one";
    // All cells from held upwards are emptied. With 10 things the 10 remaining places are taken
    // and the backpack itself finds none, so it stays on. With 9 the tenth place can take it, and
    // it comes off although Slot_3, where it is dropped, is occupied.
    for (const int held : {10, 9}) { // then it goes beside what it is dropped on
        for (std::uint32_t i = static_cast<std::uint32_t>(held); i < bag().Size(); ++i)
            bag().SetItem(i, nullptr);
        Run(3);
        Drag("Frame/Worn/Bag", "Frame/Items/Slot_3");
        EXPECT_EQ(collection("Character").GetItemCount(ItemName::Clothes_BagMilitary), held > 9 ? 1u : 0u);
    }
}

TEST_F(Bag, NewsOfTheSameKindReplaceEachOther) {
    // A reference to the live text, so each check below reads the newest notice without asking for
    // it again.
    const std::string& told = NoticeWindow::Instance->text->text;
    const auto use = [&] {
        InventoryManager::FindItemInventory(ItemName::Heal_Bandage)->Use();
        Run(0.1f);
    };
    Give(ItemName::Heal_Bandage, 5);
    // Each bandage adds 25 here, so the successful uses read 35 and then 60.
    PlayerState::Instance->SaveHP(10);
    use();
    EXPECT_NE(told.find("Health 35"), told.npos) << told;
    // Only 0.1 s has passed since the last use, so this one is refused; after the further second
    // below the next one works.
    use();
    EXPECT_NE(told.find("Wait a moment"), told.npos) << told;
    Run(1);
    use();
    EXPECT_NE(told.find("Health 60"), told.npos) << told;
    Tap("Frame/Close");
    Run(1);
    use();
    // With the bag closed a success is not announced, but a refusal still is. The success after
    // that has to take the refusal off the screen again.
    EXPECT_FALSE(NoticeWindow::Instance->window->shown) << "his bars show it";
    use();
    EXPECT_TRUE(NoticeWindow::Instance->window->shown);
    Run(1);
    use();
    EXPECT_FALSE(NoticeWindow::Instance->window->shown) << "it works: nothing to wait for";
}

TEST_F(Bag, AFullDiskIsToldOnceAndItsEndTooAndToWhoeverLeavesMeanwhile) {
    const rt::Text& notice = *NoticeWindow::Instance->text;
    InventoryWindow::Instance->window->Hide();
    // Shows and hides the exit window just to have its text brought up to date, then returns what
    // a leaving player would have read.
    const auto readsOnLeaving = [] {
        const ExitGame& exit = *rt::FindFirst<ExitGame>();
        exit.Exit_popup->Get<rt::Panel>()->Show();
        exit.Exit_popup->Get<rt::Panel>()->Hide();
        return exit.nextStart->object->Get<rt::Text>()->text;
    };
    {
        // The disk refuses for as long as this object lives, so the braces mark the time of the
        // trouble.
        const FullDisk disk;
        Give(ItemName::Food_Meat);
        Device::Save();
        EXPECT_EQ(notice.text, rt::Locale::TextOr("Notices/diskRefuses", "?"));
        EXPECT_TRUE(NoticeWindow::Instance->window->shown);
        // Long enough for the first notice to go, so a second one would be seen if the next
        // failing save raised it.
        Run(10);
        Device::Save();
        EXPECT_FALSE(NoticeWindow::Instance->window->shown) << "once is enough";
        EXPECT_EQ(readsOnLeaving(), rt::Locale::TextOr("Exit_Popup/Text_Unsaved", "?"));
        EXPECT_TRUE(ExitGame::AsksBeforeLoss()) << "by the window's cross too";
        EXPECT_FALSE(ExitGame::AsksBeforeLoss()) << "the second time he means it";
        rt::FindFirst<ExitGame>()->Stay();
    }
    // The closing brace has ended the trouble. From here nothing is at stake, so leaving asks no
    // question, and the player has been told that saving works again.
    EXPECT_FALSE(ExitGame::AsksBeforeLoss());
    EXPECT_EQ(notice.text, rt::Locale::TextOr("Notices/diskTakesAgain", "?"));
    EXPECT_NE(readsOnLeaving(), rt::Locale::TextOr("Exit_Popup/Text_Unsaved", "?"));
}

TEST_F(Bag, QuickSlotsWorkOnTheHud) {
    Give(ItemName::Food_Meat, 3);
    Drag("Frame/Items/Slot_1", "Frame/Quick/Slot_2");
    EXPECT_EQ(Amounts("Skillbar"), "- 3 - - - ");
    Tap("Frame/Close");
    EXPECT_FALSE(window().isVisible());
    PlayerState::Instance->SaveHunger(10);
    // On the HUD one tap eats, whereas a slot in the bag window is only chosen by one tap and used
    // by two.
    Tap(*hud->FindPath("Quick/Slot_2"));
    EXPECT_EQ(Amounts("Skillbar"), "- 2 - - - ");
    EXPECT_GT(PlayerState::Instance->hunger, 10);
    Restart(); // closing has saved it; the meal after that is lost
    EXPECT_EQ(Amounts("Skillbar"), "- 3 - - - ");
}

TEST_F(Bag, MoreOfWhatLiesInAQuickSlotJoinsItThere) {
    Give(ItemName::Food_Meat, 3);
    Drag("Frame/Items/Slot_1", "Frame/Quick/Slot_2");
    // Give goes through the InventoryManager, which tops up the quick slot: 3 + 2 = 5.
    Give(ItemName::Food_Meat, 2);
    EXPECT_EQ(Amounts("Skillbar"), "- 5 - - - ");
    // Adding to the bag directly passes by that rule and leaves a second stack of meat there. The
    // next piece then joins this stack, 2 + 1 = 3, and sorting moves all of it to the quick slot:
    // 5 + 3 = 8.
    bag().AddItem(Some(ItemName::Food_Meat, 2)); // as older games left it
    Give(ItemName::Food_Meat);
    EXPECT_EQ(bag().GetItemCount(ItemName::Food_Meat), 3u) << "the bag's own stack comes first";
    Tap("Frame/Sort");
    EXPECT_EQ(Amounts("Skillbar"), "- 8 - - - ");
    EXPECT_EQ(bag().GetItemCount(ItemName::Food_Meat), 0u);
}

TEST_F(Bag, ComesOnlyOnceHoweverOftenTheMenuIsSeen) {
    Give(ItemName::Food_Meat, 3);
    const InventoryWindow* first = &window();
    // A second copy of the window must give way to the first. If it stayed, its collections could
    // be registered twice, so the checks below look at the places that hold on to them: the list
    // for loot, the character's cells and the box.
    rt::Instantiate(*rt::LoadTemplate("Interface/Inventory"));
    Run(0.1f);
    EXPECT_EQ(&window(), first);
    EXPECT_EQ(rt::FindAll<InventoryWindow>(true).size(), 1u);
    EXPECT_EQ(InventoryManager::GetLootToCollections().size(), 1u);
    EXPECT_EQ(Count(ItemName::Food_Meat), 3u);
    EXPECT_EQ(PlayerManager::currentInventory()->characterUI.Get(), &collection("Character"));
    EXPECT_EQ(BoxWindow::Instance->collection->collectionName, "Box");
}

TEST_F(Bag, NothingIsCutOffOnAnyScreen) {
    Give(ItemName::Food_Meat, 5);
    Give(ItemName::Weapons_Bat);
    // With an item chosen, its name and buttons are on show and get measured too.
    Tap("Frame/Items/Slot_1");
    NothingIsCutOff(*window().object);
}

TEST_F(Beside, ATapInTheBagFillsTheOpenBox) {
    FakeWindow& box = Open(SlotWindows::box);
    Give(ItemName::Food_Meat, 3);
    // The use of a slot depends on what is open beside it: with a box there, the meat is moved and
    // not eaten.
    SlotOf(bag(), 0).TriggerUse();
    EXPECT_EQ(Count(ItemName::Food_Meat), 0u);
    EXPECT_EQ((*box.lying)[0]->currentStackSize, 3u);
    SlotOf<ItemCollectionSlotUIBox>(*box.lying, 0).TriggerUse();
    EXPECT_EQ(Count(ItemName::Food_Meat), 3u);
    box.lying->SetItem(1, Some(ItemName::Weapons_Bat));
    SlotOf<ItemCollectionSlotUIBox>(*box.lying, 1).TriggerUse();
    EXPECT_TRUE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon))
        << "straight into the hand";
}

// "Take all" puts food and medicine there when the bag is full.
TEST_F(Beside, AQuickSlotGivesLikeTheBag) {
    ItemCollectionBase& quick = collection("Skillbar");
    const ItemName meat = ItemName::Food_Meat;
    // Wanted and category are set for all six windows alike, so one set-up serves the grid, the
    // machines and the box. Whichever is open, the whole stack of 3 must leave the quick slot.
    for (auto* which : {&SlotWindows::craftingLayout, &SlotWindows::mechanism, &SlotWindows::traderC,
                        &SlotWindows::transport, &SlotWindows::cardAccess, &SlotWindows::box}) {
        FakeWindow& window = Open(*which);
        window.category =
            &ItemManager::database().craftingCategories[std::size_t(BlueprintCategory::Bonfire)];
        window.wanted = {{.cell = 0, .ID = meat, .amount = 3, .icon = {}}};
        quick.SetItem(1, Some(meat, 3));
        SlotOf(quick, 1).TriggerUse();
        EXPECT_EQ(window.lying->GetItemCount(meat), 3u);
        EXPECT_TRUE(quick.isEmpty());
        // A fake window is visible as long as it exists, so it has to go before the next round
        // opens another kind.
        rt::Destroy(window.object);
        Run(0.02f);
    }
}

TEST_F(Beside, CellsOfAMechanismTakeWhatTheyAskFor) {
    FakeWindow& mechanism = Open(SlotWindows::mechanism);
    const ItemName logs = ItemName::Resources_PineLogs;
    mechanism.wanted = {{.cell = 2, .ID = logs, .amount = 5, .icon = {}}};
    Give(ItemName::Resources_PineLogs, 4);
    Give(ItemName::Weapons_Bat);
    auto &first = SlotOf(bag(), 0), &bat = SlotOf(bag(), 1);
    // Cell 2 is the one named in wanted; cell 3 is in the same window but asks for nothing.
    auto &right = SlotOf<ItemCollectionSlotTrader>(*mechanism.lying, 2),
         &wrong = SlotOf<ItemCollectionSlotTrader>(*mechanism.lying, 3);
    int told = 0;
    // The listener refers to a local counter, so it must be removed before the test ends.
    const int heard = InventoryNoticeMessage::Shown.Add([&](const auto&) { ++told; });
    // Three refusals, each with its own notice: the right thing on the wrong cell, the wrong thing
    // on the right cell, and the wrong thing by a tap.
    first.DropOn(wrong);
    bat.DropOn(right);
    bat.TriggerUse();
    InventoryNoticeMessage::Shown.Remove(heard);
    EXPECT_TRUE(mechanism.lying->isEmpty());
    EXPECT_EQ(told, 3);
    first.DropOn(right);
    ASSERT_TRUE(right.item());
    right.DropOn(first);
    EXPECT_FALSE(right.item());
    EXPECT_EQ(Count(logs), 4u) << "out of the machine again";
    first.DropOn(right);
    ASSERT_TRUE(right.item());
    right.item()->currentStackSize = 5;
    // The logs land in cell 0 again, which the drop before had emptied, so the same slot object
    // can offer them once more.
    Give(ItemName::Resources_PineLogs, 4);
    first.DropOn(right);
    EXPECT_EQ(right.item()->currentStackSize, 5u) << "full";
}

TEST_F(Beside, ACellOfAMechanismIsFilledUpAndTheRestStays) {
    FakeWindow& mechanism = Open(SlotWindows::mechanism);
    mechanism.wanted = {{.cell = 2, .ID = ItemName::Resources_Bolts, .amount = 5, .icon = {}}};
    auto& bolts = SlotOf(bag(), 0);
    // Columns are what lies in the cell, what the bag holds, and what the cell must hold
    // afterwards. The cell asks for 5, so it ends at the sum or at 5, whichever is less: 3 and 4
    // give 5 with 2 left in the bag, 3 and 1 give 4 with nothing left.
    for (const auto& [there, held, filled] : {std::tuple{0u, 3u, 3u},
                                              {0u, 8u, 5u},
                                              {3u, 1u, 4u},
                                              {3u, 2u, 5u},
                                              {3u, 4u, 5u},
                                              {3u, 5u, 5u},
                                              {3u, 50u, 5u},
                                              {5u, 4u, 5u}})
        for (const bool dragged : {false, true}) {
            // Both cells are set anew each round, so tapping and dragging start from the same
            // amounts.
            mechanism.lying->SetItem(2, there ? Some(ItemName::Resources_Bolts, there) : nullptr);
            bag().SetItem(0, Some(ItemName::Resources_Bolts, held));
            dragged ? bolts.DropOn(SlotOf<ItemCollectionSlotTrader>(*mechanism.lying, 2))
                    : bolts.TriggerUse();
            EXPECT_EQ((*mechanism.lying)[2]->currentStackSize, filled) << there << " and " << held << dragged;
            EXPECT_EQ(Count(ItemName::Resources_Bolts), there + held - filled);
        }
}

TEST_F(Beside, AnEmptyCellExplainsWhatItWants) {
    FakeWindow& trader = Open(SlotWindows::traderC);
    trader.wanted = {{.cell = 2, .ID = ItemName::Resources_Nails, .amount = 5, .icon = {}}};
    const auto& name = InfoBox::Instance->card->uiName;
    SlotOf<ItemCollectionSlotTrader>(*trader.lying, 2).ShowInfo();
    EXPECT_EQ(name->text, Some(ItemName::Resources_Nails)->nameLocalize());
    // This is the last of the six cells. It shows something although wanted has no entry for it.
    SlotOf<ItemCollectionSlotTrader>(*trader.lying, 5).ShowInfo();
    EXPECT_EQ(name->text, Some(ItemName::Resources_WeaponsBox)->nameLocalize()) << "the surprise he offers";
    // An empty cell of the bag asks for nothing, so there is nothing to show and the box with the
    // previous text must close.
    SlotOf(bag(), 5).ShowInfo();
    EXPECT_FALSE(InfoBox::Instance->window->shown);
}

TEST_F(Beside, TheCraftingGridFillsStacksUp) {
    FakeWindow& grid = Open(SlotWindows::craftingLayout);
    // Amounts are counted back from the limit, so the test doesn't depend on its value. If it were
    // 20, the grid would hold 19 and the bag 18; the drop moves 2, leaving 17 and a full 20.
    const std::uint32_t most = Some(ItemName::Resources_PineLogs)->maxStackSize;
    grid.lying->SetItem(0, Some(ItemName::Resources_PineLogs, most - 1));
    Give(ItemName::Resources_PineLogs, most - 2);
    SlotOf(*grid.lying, 0).DropOn(SlotOf(bag(), 0));
    EXPECT_EQ(bag()[0]->currentStackSize, most);
    EXPECT_EQ((*grid.lying)[0]->currentStackSize, most - 3);
}

TEST_F(Beside, TheFireKeepsItsLogsWhenMoreAreAdded) {
    FakeWindow& fire = Open(SlotWindows::craftingLayout);
    fire.category = &ItemManager::database().craftingCategories[std::size_t(BlueprintCategory::Bonfire)];
    // Cell 0 of the bag is overwritten each time, so logs left from the round before don't count.
    // The pair is what lies in the fire and what stayed in the bag. Dragging needs logs in the
    // fire already, since it aims at their cell.
    const auto add = [&](std::uint32_t logs, bool dragged) {
        bag().SetItem(0, Some(ItemName::Resources_OakLogs, logs));
        auto& slot = SlotOf(bag(), 0);
        const ItemPtr there = fire.lying->Find(ItemName::Resources_OakLogs);
        dragged ? slot.DropOn(SlotOf(*fire.lying, there->index)) : slot.TriggerUse();
        return std::pair(fire.lying->GetItemCount(ItemName::Resources_OakLogs),
                         Count(ItemName::Resources_OakLogs));
    };
    fire.lying->SetItem(1, Some(ItemName::Resources_OakLogs, 15));
    // A stack of oak logs ends at 20: 15 takes 5 of the 10. The next 15 form a second stack, 20 +
    // 15 = 35, and of the last 10 only 5 fit, 40 in all.
    EXPECT_EQ(add(10, true), std::pair(20u, 5u));
    EXPECT_EQ(add(15, false), std::pair(35u, 0u)) << "beside the fuel: charcoal is made of logs";
    EXPECT_EQ(add(10, false), std::pair(40u, 5u)) << "both are filled up";
    bag().SetItem(0, Some(ItemName::Food_Meat));
    SlotOf(bag(), 0).TriggerUse();
    EXPECT_EQ(Count(ItemName::Food_Meat), 1u) << "no room while so many logs lie there";
}

namespace {

// Calls the set-up of BagWindow and not that of Bag, so the bag window stays closed and using the
// crate opens the box window instead.
struct Crate : Bag {
    BoxTrigger* box = nullptr;
    void SetUp() override {
        BagWindow::SetUp();
        box = &rt::Create("Crate").Add<BoxTrigger>();
        box->SetItems({Some(ItemName::Food_Meat, 3), Some(ItemName::Weapons_Bat), nullptr,
                       Some(ItemName::Resources_PineLogs, 4)});
        Run(0.1f);
        ASSERT_TRUE(box->Use());
        Run(0.3f);
        // A tap 0.3 s after opening must still be ignored, which the empty bag proves. The wait
        // after it brings every test past that time, so their own taps count.
        Tap(InBox("Frame/Things/Content/Items/Slot_1"));
        ASSERT_EQ(Amounts("Inventory"), "- - - - - - - - - - ") << "he still meant what lay there before";
        Run(0.2f);
    }
    rt::Object& InBox(const char* path) { return *BoxWindow::Instance->object->FindPath(path); }
};

} // namespace

TEST_F(Crate, ReanimatorsWorkFromTheMomentTheyAreTaken) {
    const auto slot = [&](const char* path) { return PlaceOf(InBox(path)); };
    ItemCollectionBase& shown = *BoxWindow::Instance->collection;
    // These replace the meat, the bat and the logs, so the box can be empty at the end. The four
    // in it and the one added to the quick slots make up the 5.
    shown.SetItem(0, Some(ItemName::Heal_Reanimator, 2));
    shown.SetItem(1, Some(ItemName::Heal_Reanimator));
    shown.SetItem(3, Some(ItemName::Heal_Reanimator));
    Run(0.1f);
    const int before = PlayerState::Reanimator();
    Tap(InBox("Frame/Things/Content/Items/Slot_1"));
    EXPECT_EQ(PlayerState::Reanimator(), before + 2);
    Drag(slot("Frame/Things/Content/Items/Slot_2"), slot("Frame/Bag/Slot_3"));
    EXPECT_EQ(PlayerState::Reanimator(), before + 3);
    // Batteries are added until not even one more fits, so neither an empty cell nor a started
    // stack is left.
    while (InventoryManager::CanAddItem({ItemName::Resources_Batteries, 1}))
        Give(ItemName::Resources_Batteries);
    Tap(InBox("Frame/TakeAll"));
    EXPECT_EQ(PlayerState::Reanimator(), before + 4) << "they need no room";
    collection("Skillbar").AddItem(Some(ItemName::Heal_Reanimator));
    EXPECT_EQ(PlayerState::Reanimator(), before + 5) << "nor a quick slot";
    EXPECT_TRUE(collection("Skillbar").isEmpty());
    EXPECT_EQ(Count(ItemName::Heal_Reanimator), 0u);
    EXPECT_TRUE(shown.isEmpty());
}

TEST_F(Crate, WhatATaskAsksForIsTakenFirstThenWhatIsRare) {
    ItemCollectionBase& shown = *BoxWindow::Instance->collection;
    shown.SetItems({Some(ItemName::Weapons_Pickaxe), Some(ItemName::CardAccess_SkiptoBSector),
                    Some(ItemName::CardAccess_SkiptoZSector), Some(ItemName::Resources_Rope)});
    while (bag().FindFirstEmptySlot() >= 0)
        bag().AddItem(Some(ItemName::Resources_Vehiclewheel));
    // Just two places are free for four things. The rope is taken because a task asks for it and
    // the second of the two cards for its rarity; the pickaxe and the other card stay behind.
    bag().SetItem(0, nullptr);
    bag().SetItem(1, nullptr);
    // The answer is shared by all tests, so the former one is kept and put back right after the
    // tap.
    const auto story = BoxWindow::IsAskedFor;
    BoxWindow::IsAskedFor.Answer([](ItemName item) { return item == ItemName::Resources_Rope; });
    Tap(InBox("Frame/TakeAll"));
    BoxWindow::IsAskedFor = story;
    EXPECT_EQ(Count(ItemName::Resources_Rope), 1u);
    EXPECT_EQ(Count(ItemName::CardAccess_SkiptoZSector), 1u);
    EXPECT_EQ(shown.GetItems().size(), 2u);
}

TEST_F(Crate, WhoLeavesSomethingAwayFromHomeReadsOnceThatItWontStay) {
    const auto told = [] {
        // The words alone would not tell whether the notice is on the screen, so both are checked.
        return NoticeWindow::Instance->window->shown &&
               NoticeWindow::Instance->text->text.find(rt::Locale::TextOr("Box/OnlyForNow", "?")) !=
                   std::string::npos;
    };
    Tap(InBox("Frame/Things/Content/Items/Slot_1"));
    EXPECT_FALSE(told()) << "he only takes";
    for (const bool first : {true, false}) {
        Tap(InBox("Frame/Bag/Slot_1"));
        EXPECT_EQ(told(), first);
        Run(8);
        Tap(InBox("Frame/TakeAll"));
    }
}

TEST_F(Crate, FromHisOwnBodyHeTakesTheLargerBackpackOnHisBack) {
    const ItemPtr small = Some(ItemName::Clothes_BagNormal);
    InventoryManager::AddItem(small);
    ASSERT_GT(small->Use(), 0);
    // This flag lets "take all" put the backpack on; the smaller one moves from the back into the
    // bag. It is set back afterwards.
    BoxWindow::Instance->isOwnBody = true;
    BoxWindow::Instance->collection->SetItems({Some(ItemName::Clothes_BagMilitary)});
    Tap(InBox("Frame/TakeAll"));
    BoxWindow::Instance->isOwnBody = false;
    EXPECT_EQ(collection("Character").GetItemCount(ItemName::Clothes_BagMilitary), 1u);
    EXPECT_EQ(Count(ItemName::Clothes_BagNormal), 1u);
}

TEST_F(Crate, WithAFullBagFoodGoesIntoQuickSlots) {
    while (InventoryManager::CanAddItem({ItemName::Resources_Batteries, 1}))
        Give(ItemName::Resources_Batteries);
    // The batteries leave no cell for the logs, so all 4 stay in the box, while the 3 pieces of
    // meat find a place in the quick slots.
    Tap(InBox("Frame/TakeAll"));
    EXPECT_EQ(collection("Skillbar").GetItemCount(ItemName::Food_Meat), 3u);
    EXPECT_EQ(collection("Skillbar").GetItems().size(), 1u) << "he heals from there: no weapon";
    EXPECT_EQ(BoxWindow::Instance->collection->GetItemCount(ItemName::Resources_PineLogs), 4u);
}

TEST_F(Crate, FoodAndMedicineMoveIntoQuickSlotsForOtherThings) {
    Give(ItemName::Food_Meat, 2);
    Give(ItemName::Heal_Bandage);
    while (bag().FindFirstEmptySlot() >= 0)
        bag().AddItem(Some(ItemName::Resources_Vehiclewheel));
    // Each wheel needs a cell. The first pushes the bandage out, the second the meat, and then
    // nothing is left that could make way. The check beforehand has to agree with AddItem each
    // time.
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(InventoryManager::CanAddItemLight(*Some(ItemName::Resources_Vehiclewheel)));
        EXPECT_TRUE(InventoryManager::AddItem(ItemName::Resources_Vehiclewheel));
    }
    EXPECT_EQ(Amounts("Skillbar"), "1 2 - - - ");
    EXPECT_FALSE(InventoryManager::CanAddItemLight(*Some(ItemName::Resources_Vehiclewheel)));
    EXPECT_FALSE(InventoryManager::AddItem(ItemName::Resources_Vehiclewheel));
    EXPECT_EQ(Count(ItemName::Resources_Vehiclewheel), bag().Size());
    // For a recipe or an errand it is still at hand.
    EXPECT_TRUE(InventoryManager::CanRemoveItemsThenAdd({}, {{ItemName::Food_Meat, 2}}));
    // Asked for 3, it removes the 2 there are and returns that number; it also reaches into the
    // quick slots.
    EXPECT_EQ(InventoryManager::RemoveItem(ItemName::Food_Meat, 3), 2u);
    EXPECT_EQ(InventoryManager::GetItemCount(ItemName::Food_Meat), 0u);
}

TEST_F(Crate, TapsTakeAndGiveAndOneButtonTakesTheRest) {
    Tap(InBox("Frame/Things/Content/Items/Slot_1"));
    EXPECT_EQ(Amounts("Inventory"), "3 - - - - - - - - - ");
    Tap(InBox("Frame/Things/Content/Items/Slot_2"));
    EXPECT_TRUE(InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon))
        << "straight into the hand";
    Tap(InBox("Frame/Bag/Slot_1"));
    EXPECT_EQ(Count(ItemName::Food_Meat), 0u);
    // Remembered now, because taking everything closes the box and the spot is needed afterwards.
    const rt::Vec2 cross = PlaceOf(InBox("Frame/Close"));
    Tap(InBox("Frame/TakeAll"));
    // The 3 pieces of meat put back a moment ago and the 4 logs make 7.
    EXPECT_EQ(Count(ItemName::Food_Meat) + Count(ItemName::Resources_PineLogs), 7u);
    EXPECT_FALSE(box->InUse());
    Run(1);
    EXPECT_TRUE(rt::PointerOverInterface(cross)) << "who closes it all the same sends the hero nowhere";
    EXPECT_TRUE(std::ranges::none_of(box->items(), [](const ItemPtr& item) { return item != nullptr; }));
    const rt::Panel& leaveTheGame = *rt::FindFirst<ExitGame>()->Exit_popup->Get<rt::Panel>();
    // The first Escape after the box has closed must not bring up the question about leaving; the
    // second must.
    for (const bool meant : {false, true}) {
        rt::Input::FeedKey("Escape", true);
        Run(0.02f);
        rt::Input::FeedKey("Escape", false);
        Run(0.02f);
        EXPECT_EQ(leaveTheGame.shown, meant) << "the first was on its way to the box";
    }
}

TEST_F(Crate, AListOfManyThingsScrolls) {
    ItemCollectionBase& shown = *BoxWindow::Instance->collection;
    // The stacks hold 1 to 46 logs, so an amount in the bag tells which slot it came from.
    shown.SetItems(ItemList(46));
    for (std::uint32_t i = 0; i < 46; ++i)
        shown.SetItem(i, Some(ItemName::Resources_PineLogs, i + 1));
    Run(0.1f);
    rt::Object& last = InBox("Frame/Things/Content/Items/Slot_46");
    const rt::Vec2 middle = PlaceOf(InBox("Frame/Things"));
    EXPECT_FALSE(InBox("Frame/Things").Get<rt::UiRect>()->OnScreen().Contains(PlaceOf(last)));
    // The finger starts on the list and moves mostly upwards, which has to scroll it and not pick
    // up a stack.
    for (int i = 0; i < 3; ++i)
        Drag(middle, middle + rt::Vec2(10, 250));
    // Lets the list come to rest, so that the places read from here on hold still for the tap and
    // the drag.
    Run(2);
    ASSERT_TRUE(InBox("Frame/Things").Get<rt::UiRect>()->OnScreen().Contains(PlaceOf(last)));
    EXPECT_EQ(shown.GetItems().size(), 46u) << "nothing was carried along";
    Tap(last);
    EXPECT_EQ(Amounts("Inventory"), "46 - - - - - - - - - ");
    Drag(PlaceOf(InBox("Frame/Things/Content/Items/Slot_45")), PlaceOf(InBox("Frame/Bag/Slot_3")));
    EXPECT_EQ(Amounts("Inventory"), "46 - 45 - - - - - - - ");
}
