// What the player is given reaches him, and stays his.
#include "items/reward.hpp"

#include "core/item_names.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "runtime/storage/value_store.hpp"

#include <algorithm>

using namespace game;
using enum ItemName;

namespace {

// Household supplies the bag, the skillbar and Restart(), so the tests below add no state of their
// own.
struct Rewards : testing::Test, Household {};

TEST_F(Rewards, AreOnTheDiskAndWhatFindsNoRoomComesByMail) {
    for (std::uint32_t slot = 0; slot < skillbar->Size(); ++slot)
        skillbar->SetItem(slot, Some(Weapons_Bat));
    // Filling goes on until CanAddItem refuses, so the test doesn't depend on how many slots the
    // bag has.
    while (InventoryManager::CanAddItem({Weapons_Bat, 1}))
        InventoryManager::AddItem(Some(Weapons_Bat));
    // One bat comes out again, which leaves room for the water but none for the bolts: 2 water
    // must end up in hand and 50 bolts in the only mail.
    InventoryManager::RemoveItem(Weapons_Bat, 1);
    const float gold = PlayerState::Instance->gold;
    const int experience = PlayerState::Instance->Experience;
    // Money_Gold among the items is paid into the purse and takes no slot, so the gold rises by 5
    // + 7 = 12.
    Reward{.gold = 5, .experience = 10, .items = {{Food_Water, 2}, {Resources_Bolts, 50}, {Money_Gold, 7}}}
        .Give();
    // No frame is played and nothing is flushed here after Give, so the checks below rest on what
    // Give had stored by then.
    Restart(); // killed at once
    EXPECT_EQ(PlayerState::Instance->gold, gold + 12);
    EXPECT_EQ(PlayerState::Instance->Experience, experience + 10);
    EXPECT_EQ(InventoryManager::GetItemCount(Food_Water), 2u);
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_Bolts), 0u);
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).item, Resources_Bolts);
    EXPECT_EQ(Mails::At(0).number, 50);
}

TEST_F(Rewards, ReachNoDeadHerosBag) {
    InventoryManager::AddItem(Some(Food_Meat));
    // He is dead before the reward comes. The bag then refuses single items and lists alike, so
    // the water goes to the mail while the reanimator still raises its counter.
    kDie.Set(true);
    const int revivals = PlayerState::Reanimator();
    Reward{.items = {{Food_Water, 2}, {Heal_Reanimator, 1}}}.Give();
    EXPECT_FALSE(InventoryManager::AddItem(Food_Meat));
    EXPECT_FALSE(InventoryManager::AddItems({Some(Food_Meat)}));
    EXPECT_EQ(InventoryManager::GetItemInventory().size(), 1u);
    EXPECT_EQ(PlayerState::Reanimator(), revivals + 1) << "that is what he needs now";
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).number, 2);
}

TEST_F(Rewards, SayWhyAFullBagRefusesThem) {
    std::string told;
    // The listener holds told by reference, so it has to be removed before this test returns.
    const int listening = InventoryNoticeMessage::Shown.Add(
        [&](const InventoryNoticeMessage& notice) { told += notice.message() + ";"; });
    for (std::uint32_t slot = 0; slot < skillbar->Size(); ++slot)
        skillbar->SetItem(slot, Some(Weapons_Bat));
    while (InventoryManager::CanAddItem({Weapons_Bat, 1}))
        InventoryManager::AddItem(Some(Weapons_Bat));
    // Two things are refused in one call, yet only one notice may appear. Each notice ends in a
    // semicolon, which is what the count below relies on.
    EXPECT_FALSE(InventoryManager::AddItems({Some(Food_Water), Some(Food_Meat)}));
    InventoryNoticeMessage::Shown.Remove(listening);
    EXPECT_TRUE(told.starts_with("Your bag is full")) << told;
    EXPECT_EQ(std::ranges::count(told, ';'), 1) << told;
}

TEST_F(Rewards, ReanimatorsOfOlderGamesCountOnce) {
    // as an older game left it
    const int revivals = PlayerState::Reanimator();
    // Two lie in the bag and one in the skillbar, so the counter must rise by 2 + 1 = 3 and both
    // collections must end up empty.
    PlayerPrefsExtend::SetString("Collection_Inventory", "ID=279&amount=2&durability=0&repair=0");
    PlayerPrefsExtend::SetString("Collection_Skillbar", "ID=279&amount=1&durability=0&repair=0");
    rt::ValueStore::Flush();
    // The same total is expected after each of three starts. If the old entries were counted
    // again, it would climb to 6 and then 9.
    for (int start = 1; start <= 3; ++start) {
        Restart();
        EXPECT_EQ(PlayerState::Reanimator(), revivals + 3) << start;
        EXPECT_TRUE(InventoryManager::GetItemInventory().empty() &&
                    InventoryManager::GetSkillbarItems().empty());
        rt::ValueStore::Flush(); // killed before the bag is saved again
    }
}

} // namespace
