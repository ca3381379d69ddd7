// What the sellers take and give.
#include "core/item_names.hpp"
#include "core/number_pairs.hpp"
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "inventory/household.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "runtime/services/clock.hpp"
#include "trade/barter.hpp"
#include "trade/deal.hpp"
#include "trade/reputation_shop.hpp"

using namespace game;
using enum ItemName;

namespace {

// Runs deals, barter and reputation purchases directly, without a window, and checks what is then
// left of goods, gold and reputation. Tests lay in goods with Give or SetItem, often call FillBag
// to take away free room, and then call Deal, Barter or ReputationShop. They share
// ShopsState::Instance, PlayerState::Instance and the trusted clock, which are set before the call
// under test. Where Restart follows a trade, the checks after it read the state as it comes back.
struct Trade : Household, testing::Test {
    static std::uint32_t Count(ItemName item) { return InventoryManager::GetItemCount(item); }
    // Hands back the pointer given to AddItem, so a test can go on wearing down or offering that
    // item. A refused add is reported but does not end the test.
    ItemPtr Give(ItemName item, std::uint32_t amount = 1) {
        const ItemPtr given = Some(item, amount);
        EXPECT_TRUE(InventoryManager::AddItem(given));
        return given;
    }
    void FillBag() {
        // Overwrites whatever lies in the skillbar, so a test that needs something in a quick slot
        // sets it after FillBag.
        for (std::uint32_t slot = 0; slot < skillbar->Size(); ++slot)
            skillbar->SetItem(slot, Some(Weapons_Club));
        // A negative result means that no slot is free. Goods already in the bag stay; only the
        // gaps get wheels, and removing one wheel later opens one slot.
        while (bag->FindFirstEmptySlot() >= 0)
            Give(Resources_Vehiclewheel);
    }
};

struct Offered {
    ItemList offer;
    float price;
    // Units taken from each offered stack, in the order of the offer.
    std::vector<std::uint32_t> paid;
};

} // namespace

TEST_F(Trade, ADealIsWholeAndSurvivesAKill) {
    ShopsState::Instance->SaveTrader("Trader", 930); // 20 boards and 5 ropes
    Deal deal = Deal::Today("Trader");
    ASSERT_TRUE(deal.offer);
    EXPECT_EQ(Deal::Today("Trader").offer, deal.offer) << "the same until he has traded";
    Give(Resources_PineBoard, 20);
    Give(Resources_Rope, 4);
    // One rope short of 5, so nothing may be traded although all 20 boards are there.
    EXPECT_FALSE(deal.Trade());
    Give(Resources_PineBoard, 10);
    Give(Resources_Rope, 6);
    FillBag();
    EXPECT_FALSE(deal.CanTrade() && bag->FindFirstEmptySlot() >= 0);

    EXPECT_TRUE(deal.Trade()) << "what goes makes room";
    // Payment and box must both outlast the restart: 30 - 20 leaves 10 boards, 10 - 5 leaves 5
    // ropes.
    Restart();
    EXPECT_EQ(Count(Resources_PineBoard), 10u);
    EXPECT_EQ(Count(Resources_Rope), 5u);
    EXPECT_EQ(Count(Resources_WeaponsBox), 1u);
    EXPECT_TRUE(Deal::Today("Trader").offer) << "the next offer comes at once";
}

TEST_F(Trade, WithoutRoomForTheBoxNothingGoes) {
    const auto& errands = InventoryManager::GetBlueprints(BlueprintCategory::Quest);
    // The deal keeps only a pointer to the blueprint, so the list behind it has to outlive the
    // deal.
    const Deal deal{"Quest", &errands.front()}; // 5 packets of chips
    Give(Food_Chips, 7);
    FillBag();
    // Paying 5 of 7 packets leaves 2, so their slot stays taken and the box has nowhere to go. The
    // refusal must come before anything is removed.
    EXPECT_FALSE(deal.Trade());
    EXPECT_EQ(Count(Food_Chips), 7u);
    bag->RemoveItem(bag->Find(Resources_Vehiclewheel));
    EXPECT_TRUE(deal.Trade());
    EXPECT_EQ(Count(Resources_WeaponsBox2), 1u);
}

TEST_F(Trade, TheTraderComesAndGoes) {
    ShopsState::Instance->SaveTrader("Trader", 930);
    // Leaves 5400 seconds, an hour and a half, of the visit. HoursLeft has to round down to 1.
    rt::TrustedClock::Advance(ShopsState::Instance->traderDurability - 5400);
    EXPECT_EQ(Deal::HoursLeft(), 1) << "who read 2 would come too late";
    // 5400 seconds bring the visit to its end and 3600 more lie beyond it, so the offer is gone.
    rt::TrustedClock::Advance(5400 + 3600);
    EXPECT_FALSE(Deal::Today("Trader").offer);
    EXPECT_EQ(Deal::HoursUntilNext(), 12);
    rt::TrustedClock::Advance(86400);
    EXPECT_TRUE(Deal::Today("Trader").offer);
    EXPECT_FALSE(Deal::Today("Nobody").offer);
}

TEST_F(Trade, TheTraderOnTheMapAndTheOneAtTheGateNeverAskForTheSame) {
    const auto offers = [] { return std::pair{Deal::Today("Trader").offer, Deal::Today("Peddler").offer}; };
    for (int visit = 0; visit < 30; ++visit) {
        rt::TrustedClock::Advance(ShopsState::Instance->traderInterval + 1);
        const auto [onTheMap, atTheGate] = offers();
        ASSERT_TRUE(onTheMap && atTheGate);
        EXPECT_NE(onTheMap, atTheGate);
        // Draws again for the Peddler alone: the Trader's offer must hold, and the new one must
        // still differ from it.
        ShopsState::Instance->GenerateTrader("Peddler"); // as after a trade
        EXPECT_EQ(offers().first, onTheMap) << "what the other asks for holds";
        EXPECT_NE(offers().second, onTheMap);
        const auto* asked = offers().second;
        ShopsState::Instance->CallTrader(); // he has set up his post anew
        rt::TrustedClock::Advance(2);
        EXPECT_TRUE(offers().first);
        EXPECT_EQ(offers().second, asked) << "the player may be fetching it";
    }
}

TEST_F(Trade, TheScavengerTakesNoMoreThanThePrice) {
    const ItemPtr boards = Some(Resources_PineBoard, 20), machete = Some(Weapons_Machete),
                  nails = Some(Resources_Nails, 3), berries = Some(Food_Berries, 27),
                  stones = Some(Resources_Limestone, 30);
    // A piece is worth 5 for boards, 4 for nails and 2 for berries or stones. For 11, two boards
    // give 10, so a third goes. For 60, three nails give only 12; the machete is needed, and then
    // the nails are not. For 55, 27 berries give 54 and one stone closes the gap. When 112 cannot
    // reach 1000, the whole offer is returned.
    const Offered cases[]{
        {{boards}, 11, {3}},              // 5 each
        {{boards, machete}, 10, {2, 0}},  // the dearest stays
        {{nails, machete}, 60, {0, 1}},   // nails alone are too little
        {{boards, nails}, 112, {20, 3}},  // all of it
        {{berries, stones}, 55, {27, 1}}, // 2 each: the stones pay the rest
        {{boards, nails}, 1000, {20, 3}}, // too little
    };
    for (const Offered& offered : cases)
        EXPECT_EQ(Barter::Payment(offered.offer, offered.price), offered.paid) << offered.price;
    EXPECT_EQ(Barter::Coverage(30, 60), 0.5f);
    EXPECT_EQ(Barter::Coverage(90, 60), 1);
    // Nothing offered for nothing counts as uncovered; a plain division would give no number here.
    EXPECT_EQ(Barter::Coverage(0, 0), 0);
}

TEST_F(Trade, AWornThingIsWorthWhatIsLeftOfIt) {
    const ItemPtr pickaxe = Some(Weapons_Pickaxe);
    const float whole = Barter::WorthOf({pickaxe});
    // Durability counts wear: 0 is new and MaxDurability is used up. Three quarters of wear
    // therefore leave a quarter of the worth.
    pickaxe->durability = pickaxe->MaxDurability() * 3 / 4;
    EXPECT_NEAR(Barter::WorthOf({pickaxe}), whole / 4, whole / 100);
}

TEST_F(Trade, BarterNeedsWorthAndRoom) {
    // Each pair is a shop slot and the number of the ware in it.
    ShopsState::Instance->scavengerShop = {{0, NumberOf(Weapons_Bat)}, {1, NumberOf(Weapons_Axe)}};
    const ItemPtr worn = Give(Weapons_Machete), boards = Give(Resources_PineBoard, 20);
    Give(Weapons_Machete);
    worn->durability = 50;
    FillBag();
    EXPECT_FALSE(Barter::Exchange({boards}, {Some(Weapons_Bat)})) << "some boards stay, so no slot is free";
    EXPECT_EQ(boards->currentStackSize, 20u);
    EXPECT_FALSE(Barter::Exchange({worn}, {Some(Weapons_Katana)})) << "worth too little";
    EXPECT_FALSE(Barter::Exchange({worn}, {})) << "a present";

    const float gold = PlayerState::Instance->gold;
    // The machete goes whole, so its slot takes the bat although the bag was full.
    EXPECT_TRUE(Barter::Exchange({worn}, {Some(Weapons_Bat)}));
    Restart();
    EXPECT_EQ(Count(Weapons_Machete), 1u);
    EXPECT_EQ(bag->Find(Weapons_Machete)->durability, 0) << "not the new one";
    EXPECT_EQ(Count(Weapons_Bat), 1u);
    // Barter pays in goods alone; what the machete is worth beyond the bat is not made up in gold.
    EXPECT_EQ(PlayerState::Instance->gold, gold);
}

TEST_F(Trade, WhatHeGivesFromAQuickSlotMakesRoomThere) {
    FillBag();
    // Set after FillBag, which would have put a club here. All 10 omelets go, and that frees the
    // slot.
    skillbar->SetItem(0, Some(Food_Omelet, 10));
    EXPECT_TRUE(Barter::Exchange({(*skillbar)[0]}, {Some(Food_Sandwich, 7)}));
    EXPECT_EQ(Count(Food_Omelet), 0u);
    EXPECT_EQ(Count(Food_Sandwich), 7u);
}

TEST_F(Trade, WhatIsPaidForComesByMailWhenAnotherWareTookItsSlot) {
    for (int i = 0; i < 2; ++i) // there the two new steaks would fit
        bag->SetItem(bag->Size() - 1 - static_cast<std::uint32_t>(i), Some(Food_Steak, 9));
    const ItemPtr paid = Give(Weapons_Katana);
    FillBag();
    // Only the katana's slot comes free. The trade still goes through: 18 + 2 steaks are carried,
    // and the 5 ropes, left without a slot, wait as one mail.
    EXPECT_TRUE(Barter::Exchange({paid}, {Some(Food_Steak, 2), Some(Resources_Rope, 5)}));
    EXPECT_EQ(Count(Food_Steak), 20u);
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).item, Resources_Rope);
    EXPECT_EQ(Mails::At(0).number, 5);
}

TEST_F(Trade, AShareWithTheRaidersPaysForSomethingAndThreePayForMost) {
    std::vector<int> prices;
    for (const int ware : ShopsState::Wares(Seller::ReputationShop))
        prices.push_back(NewItem(static_cast<ItemName>(ware))->ReputationCoins());
    std::ranges::sort(prices);
    const int share = RaiderUI::ReputationFor(1e6f);
    // In the sorted list this means that more than a quarter of the wares cost no more than one
    // share. With 16 wares, index 4 covers the five cheapest.
    EXPECT_LE(prices.at(prices.size() / 4), share) << "eight are on offer at a time";
    EXPECT_LE(prices.at(prices.size() / 2), 3 * share);
}

TEST_F(Trade, ReputationPaysOnlyWhatIsDelivered) {
    ItemCollectionBase& cart = rt::Create("Cart").Add<ItemCollectionBase>();
    const int bar = NumberOf(Resources_GoldBar), kit = NumberOf(Resources_WeaponRepairKit);
    ShopsState::Instance->reputationShop = {{0, bar}, {1, kit}, {4, kit}};
    cart.SetItems({Some(Resources_GoldBar), Some(Resources_WeaponRepairKit)});
    // Both wares together cost 8, so 7 buys neither and the cart stays as it was.
    PlayerState::Instance->SetReputation(7); // 4 are asked for each
    ReputationShop::Buy(cart);
    EXPECT_EQ(cart.GetItems().size(), 2u);

    PlayerState::Instance->SetReputation(10);
    FillBag();
    bag->RemoveItem(bag->Find(Resources_Vehiclewheel));
    ReputationShop::Buy(cart);
    // Only the bar found room: 10 - 4 = 6. The kit keeps its place in the cart and in the shop,
    // and only slot 0 is sold.
    EXPECT_EQ(PlayerState::Instance->Reputation(), 6);
    EXPECT_EQ(cart.GetItems().size(), 1u) << "no room: it stays and costs nothing";
    EXPECT_EQ(ShopsState::Instance->reputationShop, (NumberPairs{{1, kit}, {4, kit}}));
    Restart();
    EXPECT_EQ(PlayerState::Instance->Reputation(), 6);
    EXPECT_EQ(Count(Resources_GoldBar), 1u);
}
