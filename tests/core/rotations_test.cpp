// What the hub keeps beside the plain values: offers that change, boosters, raiders' loot.
#include "building/building_item.hpp"
#include "core/items_looting.hpp"
#include "core/player_prefs_extend.hpp"
#include "hub.hpp"

#include "core/game_manager.hpp"
#include "items/item_database.hpp"

#include <set>

using namespace game;

namespace {

// Saves before it restarts, so these tests ask what outlives a proper end. WithHub::Restart alone
// is a kill, which loses whatever hasn't been saved.
struct Rotations : WithHub {
    GameManager& Restart() {
        Device::Save();
        return WithHub::Restart();
    }
};

constexpr int kHour = 3600;

} // namespace

TEST_F(Rotations, TheTraderComesAndGoes) {
    // The edges, 12 and 24 hours, give 0 like the very first second. Three hours give 2, thirteen
    // give -1, and one second past the full day gives 1.
    const struct {
        int ago, state;
    } cases[] = {{3 * kHour, 2},  {12 * kHour, 0},     {13 * kHour, -1},
                 {24 * kHour, 0}, {24 * kHour + 1, 1}, {-5 * kHour, 2 /* the clock was set back */}};
    EXPECT_EQ(hub().GetTrader("Trader"), 0) << "in the very second of a new game";
    for (const auto& [ago, state] : cases) {
        hub().traderDat = GameManager::CurrentDate() - ago;
        EXPECT_EQ(hub().GetTrader("Trader"), state) << ago;
    }
    // The last case left the date five hours ahead of the clock; GetTrader must have stored the
    // present time instead.
    EXPECT_EQ(PlayerPrefsExtend::GetInt("TraderDat"), GameManager::CurrentDate());
    EXPECT_EQ(hub().GetTrader("Baker"), 0);
}

TEST_F(Rotations, ShopsDrawWithoutRepeatsAndOnlyWhatTheyMaySell) {
    const auto& database = ItemManager::database();
    // One draw could pass by luck, so the shop is filled twenty times.
    for (int round = 0; round < 20; ++round) {
        hub().GenarateScavengerShop();
        std::set<int> items;
        for (const auto& [slot, id] : hub().scavengerShop) {
            // The set's size before the insert is the slot expected next: slots count from 0
            // without gaps.
            EXPECT_EQ(slot, static_cast<int>(items.size()));
            EXPECT_TRUE(items.insert(id).second);
            EXPECT_GT(database.Create(ItemName{id})->Coins(), 0);
            EXPECT_NE(database.Create(ItemName{id})->categoryName(), "Trash");
        }
    }
    // Item 12 lies in slots 0 and 2. Only the first one goes, the others keep their slot numbers,
    // and the new text is stored at once.
    hub().reputationShop = {{0, 12}, {1, 40}, {2, 12}};
    hub().RemoveItemReputationShop(ItemName{12});
    EXPECT_EQ(PlayerPrefsExtend::GetString("ReputationShop"), "1=40;2=12");
}

// Pairs and numbers that can't be read are skipped one by one: "2=x" goes while "3=40" after it
// stays. The second raider record has no ID, so it is dropped whole.
TEST_F(Rotations, DamagedTextsLoseOnlyTheirBadParts) {
    PlayerPrefsExtend::SetString("ReputationShop", "0=12;;junk;2=x;3=40");
    PlayerPrefsExtend::SetString("FoundingBlueprints", "7;a;9");
    PlayerPrefsExtend::SetString("RaiderItems", "ID=27&amount=5&durability=2&repair=1;amount=3");
    GameManager& hub = Restart();
    EXPECT_EQ(hub.reputationShop, (NumberPairs{{0, 12}, {3, 40}}));
    EXPECT_EQ(hub.foundingBlueprints, (std::vector{7, 9}));
    ASSERT_EQ(hub.raiderItems.size(), 1u);
    EXPECT_EQ(hub.raiderItems[0].amount, 5u);
    EXPECT_EQ(hub.raiderItems[0].repair, 1);
}

TEST_F(Rotations, SkillsAndBoostersOutliveTheProgram) {
    EXPECT_TRUE(hub().AddBlueprintPoints(20, 2));
    EXPECT_TRUE(hub().AddBlueprintPoints(3, 1));
    // Recipe 20 has its points already: the second call is refused and the stored 2 stays.
    EXPECT_FALSE(hub().AddBlueprintPoints(20, 5));
    hub().AddSpecialBlueprint(7);
    // Added twice, but listed once after the restart.
    hub().AddSpecialBlueprint(7);
    hub().SaveValue(Booster::InvisibleGenom, 1);
    hub().SaveDate(Booster::InvisibleGenom, 99);
    GameManager& again = Restart();
    EXPECT_EQ(PlayerPrefsExtend::GetString("BlueprintPoints"), "20=2;3=1");
    EXPECT_EQ(again.blueprintPoints.size(), 2u);
    EXPECT_EQ(again.foundingBlueprints, std::vector{7});
    EXPECT_EQ(again.Get(Booster::InvisibleGenom).date, 99);
    // A booster that was never saved has no item as its icon.
    EXPECT_EQ(again.Get(Booster::SpeedAccelerator).icon, kNoItem);
}

TEST_F(Rotations, RaidersTakeNothingWhileTheirLootIsPending) {
    int raids = 0;
    // Stands in for whoever works out the loot, and counts how often the hub asks.
    RaidState::Looting.Answer([&](const auto&) {
        ++raids;
        return std::vector<ItemsLooting>{{{.ID = ItemName{27}, .amount = 5}}};
    });
    EXPECT_TRUE(hub().RaiderRober({}));
    // Refused before anybody is asked, so the count stays at 1. The pending loot also outlives a
    // restart, until RaiderFinish clears it.
    EXPECT_FALSE(hub().RaiderRober({}));
    EXPECT_EQ(raids, 1);
    EXPECT_EQ(Restart().raiderItems.size(), 1u);
    hub().RaiderFinish();
    EXPECT_TRUE(Restart().raiderItems.empty());
    // The answer refers to the local counter and would outlive it, so it is taken away before the
    // test ends.
    RaidState::Looting.Answer(nullptr);
}
