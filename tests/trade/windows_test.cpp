// The sellers and the repair kit, as a finger meets them.
#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "core/skills_state.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/repair_kit_ui.hpp"
#include "inventory/bag_window.hpp"
#include "inventory/trigger_base.hpp"
#include "inventory/ui_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"
#include "trade/barter.hpp"

using namespace game;
using enum ItemName;

namespace {

// Plays the windows of the sellers, the repair kit and some of the bag and crafting screens by
// taps, drags and raw touches, and reads the outcome from widgets, inventory and player state.
// Meet puts a person into the world and starts his interaction, which opens his window if he has
// something to offer; TapIn and Shown then reach its widgets by window name and path. Stock and
// goods are laid in before Meet. Where a test changes state behind an open window, it calls Run so
// that the window can catch up.
struct Sellers : BagWindow {
    // Talks to him, as the hero does.
    rt::Object& Meet(const char* person) {
        rt::Object& met = rt::Instantiate(*rt::LoadTemplate(person));
        // Lets the new person start before he is spoken to. The longer Run after the interaction
        // gives his window time to open.
        Run(0.1f);
        met.Get<IInteractable>()->ApplyIteraction();
        Run(0.3f);
        return met;
    }
    // Finds hidden windows too, which is how some tests open one with Show and no person. The name
    // has to exist, since the result is dereferenced at once.
    rt::Object& Window(const char* name) { return *UIWindow::FindByName(name)->object; }
    bool Open(const char* name) { return UIWindow::FindByName(name)->isVisible(); }
    void TapIn(const char* name, const char* path) { Tap(*Window(name).FindPath(path)); }
    // Gives the live widget, not a copy, so a reference kept by a test shows later changes as
    // well.
    rt::Object& Shown(const char* name, const char* path) { return *Window(name).FindPath(path); }
};

} // namespace

TEST_F(Sellers, TheScavengerBarters) {
    ShopsState::Instance->scavengerShop = {{0, NumberOf(Resources_Nails)}, {1, NumberOf(Weapons_Bat)}};
    Give(Resources_PineBoard, 20); // 5 each, nails 4
    Give(Food_Meat, 2);
    Meet("Characters/Scavenger");
    ASSERT_TRUE(Open("Scavenger"));
    auto& exchange = *Shown("Scavenger", "Frame/Exchange").Get<rt::Button>();
    // The first tap chooses one piece, four on More make five and Less brings it back to four, so
    // the price is 4 x 4 = 16.
    TapIn("Scavenger", "Frame/Stock/Slot_1");
    for (int i = 0; i < 4; ++i)
        TapIn("Scavenger", "Frame/Stock/Slot_1/More");
    TapIn("Scavenger", "Frame/Stock/Slot_1/Less");
    EXPECT_FALSE(exchange.interactable);
    TapIn("Scavenger", "Frame/Bag/Slot_2");
    EXPECT_FALSE(exchange.interactable) << "meat for 8, nails for 16";
    EXPECT_NEAR(Shown("Scavenger", "Frame/Coverage/Fill").Get<rt::Image>()->filled, 0.5f, 0.01f);
    // The meat has to leave the offer first, so that the boards are then counted against the whole
    // price.
    TapIn("Scavenger", "Frame/Offer/Slot_1"); // taken back
    TapIn("Scavenger", "Frame/Bag/Slot_1");
    // Of 20 boards only as many are laid out as the price needs: 3 would give 15, 4 give 20.
    EXPECT_EQ(Shown("Scavenger", "Frame/Offer/Slot_1/Count").Get<rt::Text>()->text, "4");
    EXPECT_EQ(Shown("Scavenger", "Frame/Offer/Slot_1/Price").Get<rt::Text>()->text, "20");
    EXPECT_EQ(Shown("Scavenger", "Frame/Coverage/Text").Get<rt::Text>()->text, "20 / 16") << "not all 100";
    const std::string& bargain = Shown("Scavenger", "Frame/Hint").Get<rt::Text>()->text;
    // The hint names what is received before what is given. Name and count are joined by a
    // no-break space, so the search text needs one too.
    EXPECT_LT(bargain.find("Nails\u00a0x4"), bargain.find("Pine boards\u00a0x4")) << bargain;
    TapIn("Scavenger", "Frame/Bag/Slot_2"); // needless: stays in the bag
    EXPECT_EQ(Shown("Scavenger", "Frame/Offer/Slot_2/Count").Get<rt::Text>()->text, "");
    EXPECT_EQ(Shown("Scavenger", "Frame/Coverage/Text").Get<rt::Text>()->text, "20 / 16");
    NothingIsCutOff(Window("Scavenger"));
    // The exchange is tapped at another screen size. Run lets the layout follow before TapIn looks
    // up where the button is.
    rt::Screen::SetSize(1280, 720);
    Run(0.1f);
    TapIn("Scavenger", "Frame/Exchange");
    EXPECT_EQ(Count(Resources_Nails), 4u);
    EXPECT_EQ(Count(Resources_PineBoard), 16u);
    EXPECT_EQ(Count(Food_Meat), 2u);
    // The nails are sold out of the shop, and only the bat is left.
    EXPECT_EQ(ShopsState::Instance->scavengerShop.size(), 1u);

    // Offered goods stay the player's until the exchange. Closing must return to 16 boards and
    // also release the person, or TriggerBase would still count as used.
    TapIn("Scavenger", "Frame/Bag/Slot_1"); // offered, and then the window closes
    TapIn("Scavenger", "Frame/Close");
    EXPECT_FALSE(TriggerBase::Used());
    EXPECT_EQ(Count(Resources_PineBoard), 16u);
}

TEST_F(Sellers, ADoubleTapChoosesAndOffersLikeASingleOne) {
    ShopsState::Instance->scavengerShop = {{0, NumberOf(Resources_Nails)}};
    Give(Resources_PineBoard, 20);
    Meet("Characters/Scavenger");
    // The second tap of a pair must not undo the first, as a later tap on an offered thing would.
    // One nail costs 4 and one board brings 5, so the exchange is open once both choices hold.
    Tap(Shown("Scavenger", "Frame/Stock/Slot_1"), 2);
    Tap(Shown("Scavenger", "Frame/Bag/Slot_1"), 2);
    EXPECT_TRUE(Shown("Scavenger", "Frame/Exchange").Get<rt::Button>()->interactable);
}

TEST_F(Sellers, TheScavengerSaysNoSumThatIsNotReached) {
    ShopsState::Instance->scavengerShop = {{0, NumberOf(Resources_PineBoard)}}; // 5
    Give(Weapons_Bat);
    const ItemPtr bat = bag()[0];
    // A change of -1 adds wear and lowers the worth, so the loop stops at the first value below 5.
    while (Barter::WorthOf(*bat) >= 5)
        bat->ChangeDurability(-1);
    // Above 4.5 the worth would read as 5 if it were rounded to the nearest number. The text must
    // round down, or it would show a reached price beside a disabled button.
    ASSERT_GT(Barter::WorthOf(*bat), 4.5f);
    Meet("Characters/Scavenger");
    TapIn("Scavenger", "Frame/Stock/Slot_1");
    TapIn("Scavenger", "Frame/Bag/Slot_1");
    EXPECT_FALSE(Shown("Scavenger", "Frame/Exchange").Get<rt::Button>()->interactable);
    EXPECT_EQ(Shown("Scavenger", "Frame/Coverage/Text").Get<rt::Text>()->text, "4 / 5");
}

TEST_F(Sellers, TheTraderTradesWhileHeIsThere) {
    ShopsState::Instance->SaveTrader("Trader", 930);
    Give(Resources_PineBoard, 20);
    Give(Resources_Rope, 5);
    Meet("Characters/Merchant");
    ASSERT_TRUE(Open("Trader"));
    NothingIsCutOff(Window("Trader"));
    rt::Screen::SetSize(1280, 720);
    Run(0.1f);
    TapIn("Trader", "Frame/Trade");
    EXPECT_EQ(Count(Resources_WeaponsBox), 1u);
    // The 20 boards and 5 ropes are spent, so whatever is asked next cannot be paid.
    EXPECT_FALSE(Shown("Trader", "Frame/Trade").Get<rt::Button>()->interactable);
    TapIn("Trader", "Frame/Close");

    // A minute past the end of the visit. Meeting him now opens no window and gives a notice with
    // the hours until he is back.
    rt::TrustedClock::Advance(ShopsState::Instance->traderDurability + 60);
    std::string told;
    // The handler writes to a local string, so it is removed again before the test ends.
    const int heard = InventoryNoticeMessage::Shown.Add(
        [&](const InventoryNoticeMessage& notice) { told = notice.message(); });
    Meet("Characters/Merchant");
    InventoryNoticeMessage::Shown.Remove(heard);
    EXPECT_FALSE(Open("Trader"));
    EXPECT_NE(told.find("12 h"), told.npos) << told;
}

TEST_F(Sellers, ADoubleTapAgreesToOneDealNotToTheNextUnseen) {
    ShopsState::Instance->SaveTrader("Trader", 930);
    // Room for twice what all the trader's blueprints ask for, more than the bag is relied on to
    // hold.
    bag().AddSlots(100);
    // With double the goods for every possible offer, a second trade can fail only because the
    // second tap is not accepted, never for want of payment.
    for (const CraftingBlueprint& offer : InventoryManager::GetBlueprints(BlueprintCategory::Trader))
        for (const ItemAmountRow& asked : offer.requiredItems)
            Give(asked.item, 2 * asked.amount);
    Meet("Characters/Merchant");
    Tap(Shown("Trader", "Frame/Trade"), 2);
    EXPECT_EQ(Count(Resources_WeaponsBox), 1u);
    // After a pause a new tap counts as a decision of its own, so the next offer is traded and a
    // second box arrives.
    Run(1);
    TapIn("Trader", "Frame/Trade");
    EXPECT_EQ(Count(Resources_WeaponsBox), 2u);
}

TEST_F(Sellers, WhoChoosesMoreFurnitureThanCanStandReadsItBeforeHePays) {
    ShopsState::Instance->reputationShop =
        ShopsState::Instance->scavengerShop = {{0, NumberOf(Furniture_Safe)}};
    for (const auto& [person, name] : {std::pair{"Characters/Quartermaster", "Reputation"},
                                       std::pair{"Characters/Scavenger", "Scavenger"}}) {
        // Each seller starts with an empty inventory; the safe given in the first pass would
        // otherwise bring the warning too early in the second.
        InventoryManager::RemoveAllItemsInventory();
        int warned = 0;
        const int heard = InventoryNoticeMessage::Shown.Add([&](const InventoryNoticeMessage& notice) {
            // Adds 1 for each notice with exactly this text, so other notices do not count.
            warned += notice.message() == rt::Locale::TextOr("Building_Popup/NoMore", "");
        });
        Meet(person);
        Run(0.5f); // he looks at it first
        TapIn(name, "Frame/Stock/Slot_1");
        EXPECT_EQ(warned, 0) << name;
        TapIn(name, "Frame/Close");
        // With one safe in the bag, choosing another is one too many. The warning must come at the
        // choice, once, and not at the payment.
        Give(Furniture_Safe);
        Meet(person);
        Run(0.5f); // he looks at it first
        TapIn(name, "Frame/Stock/Slot_1");
        EXPECT_EQ(warned, 1) << name;
        TapIn(name, "Frame/Close");
        // The handler refers to this pass's counter and must be gone before the counter is.
        InventoryNoticeMessage::Shown.Remove(heard);
    }
}

TEST_F(Sellers, ThePeddlerTakesWhatIsLaidOut) {
    ShopsState::Instance->SaveTrader("Peddler", 930);
    Give(Food_Meat, 1);
    Give(Resources_PineBoard, 20);
    // Puts part of the payment into a quick slot, to show that he is paid from there as well as
    // from the bag.
    collection("Skillbar").AddItem(Some(Resources_Rope, 8));
    Meet("Characters/Peddler");
    ASSERT_TRUE(Open("TraderGrid"));
    EXPECT_NE(Shown("TraderGrid", "Frame/Message").Get<rt::Text>()->text.find("In 12 h"), std::string::npos)
        << "who plays an hour a day brings it today";
    NothingIsCutOff(Window("TraderGrid"));
    rt::Screen::SetSize(1280, 720);
    Run(0.1f);
    const auto& trade = *Shown("TraderGrid", "Frame/Trade").Get<rt::Button>();
    TapIn("TraderGrid", "Frame/Bag/Slot_1"); // meat: nobody asked
    // All 20 boards are laid out, but the 5 ropes are still missing, so the button stays off.
    TapIn("TraderGrid", "Frame/Bag/Slot_2");
    EXPECT_FALSE(trade.interactable);
    TapIn("TraderGrid", "Frame/Quick/Slots/Slot_1");
    EXPECT_TRUE(trade.interactable);
    EXPECT_EQ(Shown("TraderGrid", "Frame/LaidOut/Slot_2/Count").Get<rt::Text>()->text, "5") << "of 8";
    // Slot_1 of what is laid out holds the boards, since they came first. Without them the ropes
    // alone do not complete the deal, and the boards have to be tapped again.
    TapIn("TraderGrid", "Frame/LaidOut/Slot_1"); // taken back
    EXPECT_FALSE(trade.interactable);
    TapIn("TraderGrid", "Frame/Bag/Slot_2");
    TapIn("TraderGrid", "Frame/Trade");
    EXPECT_EQ(Count(Resources_WeaponsBox), 1u);
    EXPECT_EQ(Count(Resources_PineBoard), 0u);
    // Only the 5 laid out of 8 are taken; the rest stays in the quick slot.
    EXPECT_EQ(Count(Resources_Rope), 3u);
    EXPECT_EQ(Count(Food_Meat), 1u);
    EXPECT_FALSE(trade.interactable);
}

// "In 0 h he'll want something else."
TEST_F(Sellers, InHisLastHourThePeddlerCountsNoHours) {
    ShopsState::Instance->SaveTrader("Peddler", 930);
    // Leaves half an hour, which rounds down to 0 hours. The message must then end with the line
    // for less than an hour, on a line of its own.
    rt::TrustedClock::Advance(ShopsState::Instance->traderDurability - 1800);
    Meet("Characters/Peddler");
    const std::string& said = Shown("TraderGrid", "Frame/Message").Get<rt::Text>()->text;
    EXPECT_TRUE(said.ends_with("\n" + *rt::Locale::Text("Trade/HoldsNoHour"))) << said;
}

TEST_F(Sellers, QuickSlotsStandBesideEveryBag) {
    collection("Character").AddItem(Some(Clothes_BagTactical));
    // The worn bag takes effect before the filling starts, so that any slots it adds are filled
    // too and the windows are measured with a full bag.
    Run(0.1f);
    while (bag().FindFirstEmptySlot() >= 0)
        Give(Weapons_Bat);
    // Collections count slots from 0 and widgets from 1, so slot 4 is read as Slot_5.
    collection("Skillbar").SetItem(4, Some(Food_Water, 7));
    for (const char* name : {"Box", "Station", "Mechanism", "Transport", "CardAccessWindow", "TraderGrid",
                             "Scavenger", "Raider"}) {
        UIWindow::FindByName(name)->Show();
        Run(0.1f);
        EXPECT_EQ(Shown(name, "Frame/Quick/Slots/Slot_5/Count").Get<rt::Text>()->text, "7") << name;
        NothingIsCutOff(Window(name));
        // Closes each window before the next one opens, so that only one is on screen while its
        // layout is checked.
        Game::HidingInventoryWindows();
        Run(0.3f);
    }
}

TEST_F(Sellers, EveryWindowClosesWithTheOthersAndWarns) {
    for (const char* name : {"Trader", "TraderGrid", "Scavenger", "Reputation", "RepairKit"}) {
        UIWindow::FindByName(name)->Show();
        const auto& warning = *Shown(name, "Danger").Get<rt::Panel>();
        EXPECT_FALSE(warning.shown) << name;
        // No frame runs between the event and the check, so the warning has to appear from the
        // event itself. Closing is checked just as directly, and the warning must go with its
        // window.
        EventManager::TriggerEvent(game::Events::PlayerDamageTaken);
        EXPECT_TRUE(warning.shown) << name;
        Game::HidingInventoryWindows();
        EXPECT_FALSE(Open(name) || warning.shown) << name;
    }
}

TEST_F(Sellers, TheQuartermasterWantsAGoodName) {
    ShopsState::Instance->reputationShop = {{0, NumberOf(Resources_GoldBar)}};
    Meet("Characters/Quartermaster");
    ASSERT_TRUE(Open("Reputation"));
    Run(0.5f); // he looks at it first
    TapIn("Reputation", "Frame/Stock/Slot_1");
    // A gold bar costs 4 reputation, which the hero does not have yet. The ware can be chosen, but
    // the message speaks of the raiders and the exchange stays off.
    EXPECT_FALSE(Shown("Reputation", "Frame/Exchange").Get<rt::Button>()->interactable);
    EXPECT_NE(Shown("Reputation", "Frame/Message").Get<rt::Text>()->text.find("raiders"), std::string::npos);
    NothingIsCutOff(Window("Reputation"));
    rt::Screen::SetSize(1280, 720);
    // Exactly the price, given while the window is open. Run lets the button notice, and after the
    // purchase 0 is left.
    PlayerState::Instance->SetReputation(4);
    Run(0.1f);
    TapIn("Reputation", "Frame/Exchange");
    EXPECT_EQ(Count(Resources_GoldBar), 1u);
    EXPECT_EQ(PlayerState::Instance->Reputation(), 0);
}

TEST_F(Sellers, NothingIsDraggedAwayFromTheQuartermasterUnpaid) {
    ShopsState::Instance->reputationShop = {{0, NumberOf(Resources_GoldBar)}};
    // Slot 4 is Quick/Slot_5 on the screen; the neighbour Quick/Slot_4 stays empty.
    collection("Skillbar").SetItem(4, Some(Food_Water, 7));
    Meet("Characters/Quartermaster");
    Run(0.5f); // he looks at it first
    const rt::Vec2 stock = PlaceOf(Shown("Reputation", "Frame/Stock/Slot_1")),
                   cart = PlaceOf(Shown("Reputation", "Frame/Cart/Slot_1"));
    // An unpaid ware must neither swap places with the water nor drop into the free slot. Only the
    // cart takes it, and it changes owner at the exchange.
    for (const char* quick : {"Quick/Slot_5", "Quick/Slot_4"}) // in one lies water, the other is empty
        Drag(stock, PlaceOf(*hud->FindPath(quick)));
    EXPECT_EQ(Count(Resources_GoldBar), 0u);
    EXPECT_EQ(Count(Food_Water), 7u);
    Drag(stock, cart);
    PlayerState::Instance->SetReputation(4);
    Run(0.1f);
    TapIn("Reputation", "Frame/Exchange");
    EXPECT_EQ(Count(Resources_GoldBar), 1u);
}

TEST_F(Sellers, AKitFromTheBagRepairsWhatIsChosen) {
    Give(Resources_WeaponRepairKit, 2);
    Give(Weapons_Bat);
    Give(Weapons_Machete);
    // The kits lie in slot 0, the bat in 1 and the machete in 2. Both weapons get the same wear,
    // so only the choice decides which is repaired.
    bag()[1]->durability = bag()[2]->durability = 50;
    OpenBag();
    Tap("Frame/Items/Slot_1");
    Tap("Frame/Info/Use");
    ASSERT_TRUE(Open("RepairKit"));
    NothingIsCutOff(Window("RepairKit"));
    rt::Screen::SetSize(1280, 720);
    Run(0.1f);
    // The window lists only what can be repaired, so its second slot is the machete in bag slot 2.
    TapIn("RepairKit", "Frame/Items/Slot_2");
    TapIn("RepairKit", "Frame/Repair");
    EXPECT_EQ(bag()[1]->repair, 0);
    // One kit adds 10 to the chosen weapon's repair and leaves the other at 0.
    EXPECT_EQ(bag()[2]->repair, 10);
    EXPECT_EQ(Count(Resources_WeaponRepairKit), 1u);
    TapIn("RepairKit", "Frame/Items/Slot_1");
    TapIn("RepairKit", "Frame/Repair");
    EXPECT_EQ(Count(Resources_WeaponRepairKit), 0u);
    // Both kits are used up, so the button is off even though the window is still open.
    EXPECT_FALSE(Shown("RepairKit", "Frame/Repair").Get<rt::Button>()->interactable);
}

TEST_F(Sellers, NoKitIsUsedUpOnWhatABiteBreaksMeanwhile) {
    Give(Resources_ArmorRepairKit);
    Give(Clothes_Jacket);
    const ItemPtr jacket = bag()[1];
    jacket->Use();
    // One step short of used up, so a single change of -1 breaks the jacket while the window is
    // open.
    jacket->durability = jacket->MaxDurability() - 1;
    OpenBag();
    Tap("Frame/Items/Slot_1");
    Tap("Frame/Info/Use");
    ASSERT_TRUE(Shown("RepairKit", "Frame/Repair").Get<rt::Button>()->interactable);
    jacket->ChangeDurability(-1);
    Run(0.1f);
    EXPECT_FALSE(Shown("RepairKit", "Frame/Repair").Get<rt::Button>()->interactable);
    // Tapped although the button is off: the kit must still be there afterwards.
    TapIn("RepairKit", "Frame/Repair");
    EXPECT_EQ(Count(Resources_ArmorRepairKit), 1u);
}

TEST_F(Sellers, LearnedRecipesAreForgottenAfterAQuestion) {
    SkillsState::Instance->AddBlueprintPoints(3, 2);
    // Read after the points were spent on blueprints, so the gain of 2 below comes from forgetting
    // alone.
    const int points = PlayerState::Instance->points;
    UIWindow::FindByName("CraftingStandard")->Show();
    Run(0.3f);
    // Only opens the question. The points come back with the button inside ResetPoints.
    TapIn("CraftingStandard", "Frame/Forget");
    NothingIsCutOff(Shown("CraftingStandard", "ResetPoints"));
    rt::Screen::SetSize(1280, 720);
    Run(0.1f);
    TapIn("CraftingStandard", "ResetPoints/Frame/Button");
    EXPECT_EQ(PlayerState::Instance->points, points + 2);
    EXPECT_EQ(PlayerState::Instance->gold, 20);
}

TEST_F(Sellers, ADraggedThingLightsWhereItMayLie) {
    Give(Clothes_KevlarHelmet);
    OpenBag();
    const rt::Vec2 from = PlaceOf(Widget("Frame/Items/Slot_1"));
    rt::Input::FeedTouch(0, rt::Input::Phase::Began, from);
    Run(0.02f);
    // The finger moves 40 to the side to turn the touch into a drag. Each touch phase is followed
    // by Run, because the marks are updated as frames pass.
    rt::Input::FeedTouch(0, rt::Input::Phase::Moved, from + rt::Vec2(40, 0));
    Run(0.04f);
    // A helmet may go on the head or into a bag slot but not on the feet, so just those two
    // borders light up. They go out when the finger lifts.
    EXPECT_TRUE(Widget("Frame/Worn/Head/Border").Active());
    EXPECT_FALSE(Widget("Frame/Worn/Boots/Border").Active());
    EXPECT_TRUE(Widget("Frame/Items/Slot_4/Border").Active());
    rt::Input::FeedTouch(0, rt::Input::Phase::Ended, from + rt::Vec2(40, 0));
    Run(0.04f);
    EXPECT_FALSE(Widget("Frame/Worn/Head/Border").Active());
}
