// What the player is given reaches him, and stays his.
#include "items/reward.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "items/mails.hpp"

using namespace game;
using enum ItemName;

namespace {

struct Rewards : testing::Test, Household {};

TEST_F(Rewards, AreOnTheDiskAndWhatFindsNoRoomComesByMail) {
    while (InventoryManager::CanAddItem({Weapons_Bat, 1}))
        InventoryManager::AddItem(Some(Weapons_Bat));
    InventoryManager::RemoveItem(Weapons_Bat, 1);
    const float gold = PlayerState::Instance->gold;
    const int experience = PlayerState::Instance->Experience;
    Reward{.gold = 5, .experience = 10, .items = {{Food_Water, 2}, {Resources_Bolts, 50}, {Money_Gold, 7}}}
        .Give();
    Restart(); // killed at once
    EXPECT_EQ(PlayerState::Instance->gold, gold + 12);
    EXPECT_EQ(PlayerState::Instance->Experience, experience + 10);
    EXPECT_EQ(InventoryManager::GetItemCount(Food_Water), 2u);
    EXPECT_EQ(InventoryManager::GetItemCount(Resources_Bolts), 0u);
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).item, Resources_Bolts);
    EXPECT_EQ(Mails::At(0).number, 50);
}

TEST_F(Rewards, WhatOlderGamesHadNoRoomForIsInTheMailOnce) {
    PlayerPrefsExtend::SetString("BagOverflow", "ID=27&amount=3&durability=0&repair=0");
    PlayerPrefsExtend::Save();
    Restart();
    PlayerPrefsExtend::Save();
    Restart();
    ASSERT_EQ(Mails::Count(), 1);
    EXPECT_EQ(Mails::At(0).number, 3);
}

} // namespace
