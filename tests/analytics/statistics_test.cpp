// What is counted of the play, and what becomes of it when the database refuses.
#include "analytics/statistic_manager.hpp"
#include "building/building_assistant.hpp"
#include "core/device.hpp"
#include "core/game.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "crafting/item_crafted.hpp"
#include "inventory/consumable_inventory_item.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "store/sales.hpp"
#include "store/store_packs.hpp"

#include <filesystem>
#include <optional>

using namespace game;

// Works on a real database file that lasts from one Start to the next, so a test can restart the
// game and look at what was kept.
class StatisticsTest : public testing::Test {
protected:
    QuietDevice device;
    std::optional<rt::World> world;
    const std::string file = rt::Files::DataDirectory() + "/statistics.db";

    void SetUp() override {
        // SQLite keeps recent writes in the -wal file beside the database, so both companions have
        // to go with it. remove_all also copes with a directory of that name, such as the last
        // test makes.
        for (const char* part : {"", "-wal", "-shm"})
            std::filesystem::remove_all(file + part);
        Start();
    }
    void Start() {
        // The old world ends before a new one opens the same file.
        world.reset();
        world.emplace();
        rt::Instantiate(*rt::LoadTemplate("GameManager"));
        world->Frame(0.02f);
    }
    static StatisticManager& Statistics() { return *StatisticManager::Instance; }
    // The rows are to be read after the two frames, not right after the call.
    void Commit() {
        Statistics().CommitToDatabase();
        world->Frame(0.02f);
        world->Frame(0.02f);
    }
    // rest is put behind the query, as in "WHERE AmountWalk > 0". Without it the whole table is
    // read.
    template<class T> static std::vector<T> Rows(const char* rest = "") {
        return Statistics().managerDB.File().Select<T>(rest);
    }
};

TEST_F(StatisticsTest, CountersGoOnAfterARestart) {
    // The table has a row for each place from the beginning, so counting a visit changes a row and
    // adds none.
    EXPECT_EQ(Rows<LocationTable>().size(), rt::NamesOf<LocationName>().size());
    // Each round adds two walks, one entry and three berries. After the second round 4, 2 and 6
    // must stand there: less would mean that the restart lost the old sums, more that the second
    // Commit added the same counts again.
    for (int start = 1; start <= 2; ++start) {
        for (const LocationName place :
             {LocationName::GlobalMap, LocationName::Unknown, LocationName::Home}) {
            Statistics().traveling.AddTravelWalk(place);
            Statistics().traveling.AddTravelWalk(place);
            Statistics().traveling.AddTravelComeIn(place);
        }
        for (int i = 0; i < 3; ++i)
            ConsumableInventoryItem::Consumed(*NewItem(ItemName::Food_Berries));
        Commit();
        Commit(); // nothing is left to add
        const auto visited = Rows<LocationTable>("WHERE AmountWalk > 0");
        ASSERT_EQ(visited.size(), 3);
        for (const LocationTable& place : visited) {
            EXPECT_EQ(place.AmountWalk, 2 * start);
            EXPECT_EQ(place.AmountComeIn, start);
        }
        ASSERT_EQ(Rows<UseItemTable>().size(), 1);
        EXPECT_EQ(Rows<UseItemTable>().front().Amount, 3 * start);
        // The next round goes on from what is on disk, not from counters in memory.
        Start();
    }
}

TEST_F(StatisticsTest, WhatIsBuiltCostsItsMaterials) {
    const CraftingBlueprint& wall = InventoryManager::GetBlueprints(BlueprintCategory::Building).front();
    // The categories are indexed by the value of BlueprintCategory, so their order in the database
    // has to follow the enum.
    const CraftingCategory& home =
        ItemManager::database().craftingCategories[static_cast<std::size_t>(BlueprintCategory::Furniture)];
    const CraftingBlueprint& fire = *std::ranges::find(home.blueprints, 7, &CraftingBlueprint::_ID);
    std::map<ItemName, int> spent;
    for (int i = 0; i < 2; ++i) {
        // Walls and furniture reach the statistics by different ways, a direct call and the
        // crafting event. Both are used twice, so a way that counts once or not at all shows in
        // the sums.
        BuildingAssistant::MaterialsSpent(wall);
        OnItemCrafted({home, fire, ItemName::Furniture_Bonfire, 1, true});
        for (const CraftingBlueprint* built : {&wall, &fire})
            for (const ItemAmountRow& row : built->requiredItems)
                spent[row.item] += row.amount;
    }
    Commit();
    std::map<ItemName, int> counted;
    // The maps are compared whole: a row for something that wasn't spent would fail the test, even
    // with an amount of 0.
    for (const ItemTable& item : Rows<ItemTable>())
        counted[ItemName{item.ID}] = item.AmountSpentOnBuilding;
    EXPECT_EQ(counted, spent);
}

TEST_F(StatisticsTest, PurchasesForMoneyGiveTheMeanPrice) {
    // Without a purchase there is nothing to divide by, and the mean is 0.
    EXPECT_EQ(PurchaserStatisticManager::GetMidAmountCheckUser(Statistics().managerDB), 0);
    const StorePacksConfig& products = StorePacks::Instance->storePacksConfig;
    Sales::BuyStaticPack(products.Get(Pack::pack_53_1).IdPlatform());
    Sales::BuyPack(products.Get(Pack::pack_26_2).IdPlatform(), 5);
    // Gold is given first so that the next purchase succeeds. It is paid in gold, so it must leave
    // no row among the purchases for money.
    PlayerState::Instance->SaveGold(1000);
    ASSERT_TRUE(Sales::BuyPackForGold("pack_4"));
    Commit();
    const auto purchases = Rows<PurchaserTable>();
    ASSERT_EQ(purchases.size(), 2);
    // The first purchase has six rows and the whole table has six too, so the second one brought
    // none.
    EXPECT_EQ(Rows<BuyingItemTable>("WHERE IDPurchaser = 1").size(), 6);
    EXPECT_EQ(Rows<BuyingItemTable>().size(), 6) << "nobody knows what is in a box";
    EXPECT_FLOAT_EQ(PurchaserStatisticManager::GetMidAmountCheckUser(Statistics().managerDB),
                    (products.Get(Pack::pack_53_1).priceGP + products.Get(Pack::pack_26_2).priceGP) / 2);
}

TEST_F(StatisticsTest, ABrokenCollectorCostsItsOwnRowsOnly) {
    // Makes the collector of purchases fail halfway: its own table is still there, but the one for
    // the things bought is gone.
    Statistics().managerDB.File().Execute("DROP TABLE BuyingItemTable");
    Statistics().purchaser.AddStaticPack(Pack::pack_53_1);
    Statistics().deathHero.AddDieHero(LocationName::Home);
    Commit();
    EXPECT_TRUE(Rows<PurchaserTable>().empty()) << "no purchase without its things";
    // The death was counted in the same commit as the failed purchase and must be stored all the
    // same.
    EXPECT_EQ(Rows<DeathHeroTable>().size(), 1);
    Statistics().deathHero.AddDieHero(LocationName::Home);
    Commit();
    EXPECT_EQ(Rows<DeathHeroTable>().size(), 2) << "later commits go on";
}

TEST_F(StatisticsTest, WithoutADatabaseTheGameGoesOn) {
    world.reset();
    for (const char* part : {"", "-wal", "-shm"})
        std::filesystem::remove_all(file + part);
    // A directory where the file should be can't be opened as a database, whatever rights the user
    // has.
    std::filesystem::create_directory(file);
    Start();
    EXPECT_TRUE(Statistics().errorInitialize);
    Statistics().deathHero.AddDieHero(LocationName::Home);
    // Nothing is compared afterwards: the test passes if counting and committing neither throw nor
    // crash.
    Commit();
    std::filesystem::remove_all(file);
}
