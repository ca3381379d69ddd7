/*
 * Uses up food, medicine, scrolls, parcels and boosters through Use() and compares its result with
 * what is left in the stack and what changed in the player's state. A positive result is the
 * number of pieces or uses that counted, and -2 is a refusal that must leave the stack as it was.
 * The cases share the BagWindow fixture and read the state through singletons that live as long as
 * its world. Uses in a row need a Run between them, because an item that was used a moment ago
 * refuses as well.
 */
#include "bag_window.hpp"
#include "core/boosters_state.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/shops_state.hpp"
#include "core/skills_state.hpp"
#include "items/bag_room.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/services/clock.hpp"

using namespace game;

namespace {
using Consumable = BagWindow;
}

TEST_F(Consumable, FoodFillsAndLeavesItsContainer) {
    const struct {
        ItemName food, empty;
    } cases[] = {{ItemName::Food_Water, ItemName::Resources_EmptyBottle},
                 {ItemName::Food_MeatPreserve, ItemName::Resources_EmptyBank}};
    // Both needs start at 20 in each round, so a sum above 40 shows that at least one rose,
    // whichever the food serves. Two pieces are given so that one is left to count.
    for (const auto& [food, empty] : cases) {
        PlayerState::Instance->SaveWater(20);
        PlayerState::Instance->SaveHunger(20);
        Give(food, 2);
        Run(1.1f); // the last meal's rest
        EXPECT_EQ(InventoryManager::FindItemInventory(food)->Use(), 1);
        EXPECT_EQ(Count(food), 1u);
        EXPECT_EQ(Count(empty), 1u);
        EXPECT_GT(PlayerState::Instance->water + PlayerState::Instance->hunger, 40);
    }
}

// The first use comes at about 5 s on the clock of the first scene. The new scene counts from zero
// again, so after 5.2 s its clock stands almost where it stood then. A use time carried over would
// look 0.2 s old and the drink would be refused.
TEST_F(Consumable, WhatHeAteInAnEarlierPlaceKeepsHimFromNothing) {
    PlayerState::Instance->SaveWater(10);
    Give(ItemName::Food_Water, 2);
    Run(5);
    EXPECT_EQ(InventoryManager::FindItemInventory(ItemName::Food_Water)->Use(), 1);
    EXPECT_EQ(InventoryManager::FindItemInventory(ItemName::Food_Water)->Use(), -2) << "too soon";
    // The empty filler lets a scene of any name load with nothing in it.
    world->fillScene = [](rt::Scene&) {};
    rt::LoadScene("Another");
    Run(5.2f); // as long as he had been in the one before
    EXPECT_EQ(InventoryManager::FindItemInventory(ItemName::Food_Water)->Use(), 1);
}

// Health can rise to 100 less the radiation. With 10 radiation, 88 health stops at 90. Later 40
// radiation falls by 15 to 25 first, which lifts the ceiling from 60 to 75, and 50 + 45 is cut to
// 75. Healing before the radiation fell would have ended at 60.
TEST_F(Consumable, RadiationTakesThePlaceOfHealth) {
    PlayerState::Instance->SaveRadiation(10);
    PlayerState::Instance->SaveHP(88);
    Give(ItemName::Heal_FirstAid);
    EXPECT_EQ(InventoryManager::FindItemInventory(ItemName::Heal_FirstAid)->Use(), 1);
    EXPECT_EQ(PlayerState::Instance->HP, 90);
    EXPECT_EQ(stat(StatNames::HP).currentValue(), 90);
    EXPECT_EQ(Count(ItemName::Heal_FirstAid), 0u) << "the last one leaves its slot";

    Run(1.1f);
    PlayerState::Instance->SaveRadiation(40);
    PlayerState::Instance->SaveHP(50);
    Give(ItemName::Heal_GreenStimulants); // 45 health, 15 less radiation
    EXPECT_EQ(InventoryManager::FindItemInventory(ItemName::Heal_GreenStimulants)->Use(), 1);
    EXPECT_EQ(PlayerState::Instance->HP, 75) << "it heals into the room that it makes";
}

// An item is spent if at least one of its effects would do something. First aid at 90 health with
// 10 radiation is kept, since 90 is the ceiling there, while 99 with no radiation still has room
// for one point. The steak is used at full food and water because health stands at 50.
TEST_F(Consumable, WhatWouldHelpNothingIsKept) {
    struct Case {
        ItemName item;
        float health, food, water, radiation;
        bool used;
    };
    for (const Case& c : {Case{ItemName::Heal_FirstAid, 100, 50, 50, 0, false},
                          {ItemName::Heal_FirstAid, 90, 50, 50, 10, false},
                          {ItemName::Heal_FirstAid, 99, 50, 50, 0, true},
                          {ItemName::Food_Meat, 50, 100, 50, 0, false}, // it only makes thirsty
                          {ItemName::Food_Steak, 50, 100, 100, 0, true},
                          {ItemName::Food_Water, 50, 50, 100, 0, false},
                          {ItemName::Heal_StopRadin, 50, 50, 50, 0, false},
                          {ItemName::Heal_StopRadin, 50, 50, 50, 5, true},
                          {ItemName::Heal_GreenStimulants, 100, 50, 50, 0, false},
                          {ItemName::Heal_GreenStimulants, 100, 50, 50, 5, true},
                          {ItemName::Heal_DeadleafTincture, 100, 100, 100, 0, true}}) { // protects
        Run(1.1f);
        PlayerState& he = *PlayerState::Instance;
        // Radiation is set before health because the ceiling on health depends on it, and the case
        // before may have left some.
        he.SaveRadiation(c.radiation);
        he.SaveHP(c.health);
        he.SaveHunger(c.food);
        he.SaveWater(c.water);
        // This stack lies in no collection. With two pieces a use leaves one, so the item can
        // still be looked at afterwards.
        const ItemPtr item = Some(c.item, 2);
        EXPECT_EQ(item->Use() > 0, c.used) << item->name();
        EXPECT_EQ(item->currentStackSize, c.used ? 1u : 2u) << item->name();
    }
}

// There must be no free slot anywhere for the bottle. Bats fill the bag and the quick slots, and
// the water is a stack of two, so drinking one does not free its slot either.
TEST_F(Consumable, AnEmptyBottleThatFindsNoRoomComesByMail) {
    for (std::uint32_t i = 0; i < bag().Size(); ++i)
        bag().SetItem(i, Some(ItemName::Weapons_Bat));
    bag().SetItem(0, Some(ItemName::Food_Water, 2));
    for (std::uint32_t i = 0; i < collection("Skillbar").Size(); ++i)
        collection("Skillbar").SetItem(i, Some(ItemName::Weapons_Bat));
    PlayerState::Instance->SaveWater(20);
    const int letters = Mails::Count();
    EXPECT_EQ(bag()[0]->Use(), 1);
    // The new letter is appended, so its index is the count taken before.
    ASSERT_EQ(Mails::Count(), letters + 1);
    EXPECT_EQ(Mails::At(letters).item, ItemName::Resources_EmptyBottle);
}

// The refusal must come before any effect: both bandages stay and health remains 0.
TEST_F(Consumable, TheDeadSpendNothing) {
    Give(ItemName::Heal_Bandage, 2);
    PlayerState::Instance->SaveHP(0, true);
    EXPECT_EQ(InventoryManager::FindItemInventory(ItemName::Heal_Bandage)->Use(), -2);
    EXPECT_EQ(Count(ItemName::Heal_Bandage), 2u);
    EXPECT_EQ(PlayerState::Instance->HP, 0);
}

// One bandage lies in the quick slot and four more are given. After one use the slot holds 4 and
// the count over all is also 4, so the whole stack has moved there and not just one piece.
TEST_F(Consumable, AnEmptiedQuickSlotTakesTheNextStackFromTheBag) {
    collection("Skillbar").SetItem(2, Some(ItemName::Heal_Bandage));
    Give(ItemName::Heal_Bandage, 4);
    PlayerState::Instance->SaveHP(20);
    EXPECT_EQ(collection("Skillbar")[2]->Use(), 1);
    ASSERT_TRUE(collection("Skillbar")[2]);
    EXPECT_EQ(collection("Skillbar")[2]->currentStackSize, 4u);
    EXPECT_EQ(Count(ItemName::Heal_Bandage), 4u) << "none is left in the bag";
}

// Three pieces are refused and stay. With two more there are five, and a use takes four at once,
// yet returns 1 because one recipe was learned. Learning it also takes the scroll off the shop's
// wares.
TEST_F(Consumable, AScrollNeedsFourPieces) {
    const ItemName scroll = ItemName::Resources_BlueprintBlasterGun;
    const auto sold = [scroll] {
        return std::ranges::count(ShopsState::Wares(Seller::ReputationShop), NumberOf(scroll));
    };
    EXPECT_EQ(sold(), 1);
    Give(scroll, 3);
    EXPECT_EQ(InventoryManager::FindItemInventory(scroll)->Use(), -2);
    EXPECT_EQ(Count(scroll), 3u);
    Give(scroll, 2);
    const int recipe = InventoryManager::FindItemInventory(scroll)->definition.learnsBlueprint;
    EXPECT_EQ(InventoryManager::FindItemInventory(scroll)->Use(), 1);
    EXPECT_EQ(Count(scroll), 1u);
    EXPECT_TRUE(SkillsState::Instance->WasLearnedFoundingBlueprint(recipe));
    // The wait and the full four pieces rule out the other reasons for a refusal, so the -2 below
    // can come from the known recipe alone.
    Run(1.1f);
    Give(scroll, 3);
    EXPECT_EQ(InventoryManager::FindItemInventory(scroll)->Use(), -2) << "known already";
    EXPECT_EQ(Count(scroll), 4u);
    EXPECT_EQ(sold(), 0) << "nor does anybody sell it to him";
}

// The bag is full but for the slot of the parcel itself. Opening it frees that slot for one thing,
// so of two things one goes by mail, and of three one or two do.
TEST_F(Consumable, AParcelGivesItsPlaceToWhatLiesInItAndTheRestComesByMail) {
    for (const auto& [parcel, things] :
         {std::pair{ItemName::Resources_WeaponsBox, 2}, {ItemName::Resources_WeaponsBox2, 3}}) {
        // Things and letters of the round before would spoil the counts. Letters are deleted from
        // the front until none is left.
        InventoryManager::RemoveAllItemsInventory();
        while (Mails::Count() > 0)
            Mails::DeleteMailStack(0);
        Run(1.1f);
        Give(parcel);
        const ItemPtr box = InventoryManager::FindItemInventory(parcel);
        for (std::uint32_t i = 0; i < collection("Skillbar").Size(); ++i)
            collection("Skillbar").SetItem(i, Some(ItemName::Weapons_Bat));
        // The quick slots are full by now, so toasters go on until the bag takes no more.
        while (InventoryManager::CanAddItem({ItemName::Trash_Toaster, 1}))
            Give(ItemName::Trash_Toaster);
        std::string told;
        // The listener holds a reference to a local string, while the list of listeners is static.
        // It must be removed before the round ends.
        const int heard = InventoryNoticeMessage::Shown.Add(
            [&](const InventoryNoticeMessage& notice) { told = notice.message(); });
        EXPECT_EQ(box->Use(), 1);
        InventoryNoticeMessage::Shown.Remove(heard);
        // The notice has one plus sign for each thing that was in the parcel.
        EXPECT_EQ(std::ranges::count(told, '+'), things) << told;
        EXPECT_EQ(Count(parcel), 0u);
        EXPECT_EQ(FreeSlots(), 0u);
        EXPECT_GE(Mails::Count(), 1);
        EXPECT_LE(Mails::Count(), things - 1);
    }
}

// The use time is set by hand to now, so the first try falls into the cooldown and must change
// neither booster nor stack. Afterwards one call spends the whole stack of three, returns 3 and
// sets the end three days ahead, 3 * 86400 s.
TEST_F(Consumable, ARefusedBoosterAddsNoDays) {
    Give(ItemName::Resources_XpBoosters, 3);
    const ItemPtr days = InventoryManager::FindItemInventory(ItemName::Resources_XpBoosters);
    days->SetRodaUsageTime(rt::Time().SinceSceneLoad()); // something like it was used just now
    EXPECT_EQ(days->Use(), -2);
    EXPECT_FALSE(SkillsState::Instance->IsXpBoosterActive());
    EXPECT_EQ(days->currentStackSize, 3u);
    Run(days->cooldownTime() + 0.1f);
    EXPECT_EQ(days->Use(), 3);
    EXPECT_EQ(PlayerState::Instance->ExperienceTime().ticks,
              rt::TrustedClock::LocalNow().Plus(3 * 86400).ticks);
    EXPECT_EQ(Count(ItemName::Resources_XpBoosters), 0u);
}

// With 20 health it is refused and the booster stays at 0; with 80 it works. No Run stands between
// the two tries, so a refusal must not start the cooldown.
TEST_F(Consumable, SomeThingsAreOnlyForTheStrong) {
    Give(ItemName::Heal_RageStimulant, 2);
    const ItemPtr rage = InventoryManager::FindItemInventory(ItemName::Heal_RageStimulant);
    PlayerState::Instance->SaveHP(20, true);
    EXPECT_EQ(rage->Use(), -2);
    EXPECT_EQ(BoostersState::Instance->Get(Booster::DamageColdWeapons).value, 0);
    PlayerState::Instance->SaveHP(80, true);
    EXPECT_EQ(rage->Use(), 1);
}

// Gold is added to the player's balance on being given, so the bag stays empty and both ways of
// reading the balance agree.
TEST_F(Consumable, GoldCountsAtOnceAndTakesNoSlot) {
    const float before = PlayerState::Instance->gold;
    Give(ItemName::Money_Gold, 20);
    EXPECT_EQ(PlayerState::Instance->gold, before + 20);
    EXPECT_EQ(InventoryManager::GetCurrencyCount(), before + 20);
    EXPECT_TRUE(bag().isEmpty());
}
