/*
 * Opens the statistics database, creates its tables and fixed rows, and sums up what was paid.
 * PrepareDB has to come first, since the other methods use the file it opens. It creates the
 * tables only while no version above 0 is stored, but goes through the rows of packs and places at
 * each call. The collectors write through File() and rely on those rows.
 */
#include "analytics/statistic_manager_db.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"
#include "store/store_packs.hpp"

#include <algorithm>
#include <cstdint>

namespace game {
using namespace rt;

std::span<const FieldRule> StatisticRow::FieldRules() {
    // The row types inherit this, so ID is the primary key in each of their tables.
    static const FieldRule rules[] = {{.field = "ID", .primaryKey = true}};
    return rules;
}

void StatisticManagerDB::PrepareDB() {
    // A second call keeps the open file and only repeats the steps below.
    if (!file_) {
        file_.emplace(Files::DataDirectory() + "/statistics.db");
        // The frame that writes doesn't wait for the disk; a power cut costs the newest facts at most.
        file_->Execute("PRAGMA journal_mode = WAL");
        file_->Execute("PRAGMA synchronous = NORMAL");
    }
    // Tables, version and rows are committed together, so a failure halfway leaves no part of the
    // tables for the next start to stumble over.
    Transaction all(*file_);
    CreateTables();
    RefillPacksAndPlaces();
    all.Commit();
    Log::Info("<color=green>Complete Create DB</color>");
}

void StatisticManagerDB::CreateTables() {
    file_->Execute(
        "CREATE TABLE IF NOT EXISTS MetaInfoDBTable (ID integer primary key, CurrentVersion integer)");
    // The version table is made with IF NOT EXISTS, so this can be read in a new file as well. The
    // others are made without it and would fail on a second start, which the return prevents. It
    // also means that a column changed below doesn't reach a file that already has a version.
    const auto version = file_->Select<MetaInfoDBTable>();
    if (!version.empty() && version.front().CurrentVersion > 0)
        return;
    for (const char* table :
         {"PackTable (ID integer primary key, IsOffer integer)",
          "LocationTable (ID integer primary key autoincrement, AmountWalk integer, AmountComeIn integer)",
          "DeathHeroTable (ID integer primary key autoincrement, IDLocation integer not null, Time integer)",
          "PurchaserTable (ID integer primary key autoincrement, IDPack integer not null, "
          "IDLocation integer not null, Time integer, Price float)",
          "BuyingItemTable (ID integer primary key autoincrement, IDPurchaser integer not null, "
          "IDItem integer not null, Amount integer)",
          "ItemTable (ID integer primary key, AmountSpentOnBuilding integer)",
          "UseItemTable (ID integer primary key autoincrement, IDItem integer not null, "
          "IDLocation integer not null, Amount integer)"})
        file_->Execute(std::string("CREATE TABLE ") + table);
    file_->Execute("REPLACE INTO MetaInfoDBTable (ID, CurrentVersion) VALUES (1, 1)");
}

// With SQL of their own, since the first pack and the map are number 0.
void StatisticManagerDB::RefillPacksAndPlaces() {
    // REPLACE renews IsOffer at each start, so a pack that became an offer is marked as one.
    // Without the store the rows stay as they were.
    if (StorePacks::Instance)
        for (const PackConfig& pack : StorePacks::Instance->storePacksConfig.packs)
            file_->Execute("REPLACE INTO PackTable (ID, IsOffer) VALUES (?, ?)",
                           {static_cast<std::int64_t>(pack.pack), std::int64_t{pack.isOffer}});
    // Here an existing row must be left alone, since it holds the counts: a place with 12 walks
    // keeps them, where REPLACE would set it back to 0.
    for (const auto& place : NamesOf<LocationName>())
        file_->Execute("INSERT OR IGNORE INTO LocationTable (ID, AmountWalk, AmountComeIn) VALUES (?, 0, 0)",
                       {std::int64_t{place.value}});
}

TotalDataPurchasers StatisticManagerDB::GetTotalDataPurchasers(int after) {
    // An aggregate gives one row even for an empty table, so front() has something to return. SUM
    // is then NULL, which is why the mean looks at the count first. The bound itself is left out:
    // with after = 1000, a purchase at 1000 doesn't count and one at 1001 does.
    return file_
        ->Query<TotalDataPurchasers>("SELECT COUNT(Price), SUM(Price) FROM PurchaserTable WHERE Time > ?",
                                     {std::int64_t{after}})
        .front();
}

void StatisticManagerDB::TestShow() {
    const auto uses = file_->Select<UseItemTable>("LIMIT 100");
    // This is the number of rows read, so it stops at 100 however many the table has.
    Log::Info("<color=Green>Count in the UseItemTable = </color>{}", uses.size());
    for (const UseItemTable& row : uses)
        Log::Info("→Id = {}, Item = {}, Amount = {}", row.ID, EnumName(row.IDItem), row.Amount);
    const auto items = file_->Select<ItemTable>("WHERE AmountSpentOnBuilding > 0");
    Log::Info("<color=Green>Count in the buildingTable = </color>{}", items.size());
    for (const ItemTable& row : items)
        Log::Info("→Id = {}, Item = {}, Amount = {}", row.ID, EnumName(ItemName{row.ID}),
                  row.AmountSpentOnBuilding);
    // Each place has a row from the start, so those never reached are filtered out.
    const auto places = file_->Select<LocationTable>("WHERE (AmountWalk > 0 OR AmountComeIn > 0) LIMIT 100");
    Log::Info("<color=Green>Count in the LocationTable = </color>{}", places.size());
    for (const LocationTable& row : places)
        Log::Info("→Id = {}, Loc = {}, Walk = {}, Come in = {}", row.ID,
                  EnumName(static_cast<LocationName>(row.ID)), row.AmountWalk, row.AmountComeIn);
    const auto purchases = file_->Select<PurchaserTable>("LIMIT 100");
    Log::Info("<color=Green>Count in the tablePurchaser = </color>{}", purchases.size());
    for (const PurchaserTable& row : purchases)
        Log::Info("→Id = {}, Loc = {}, pack = {}, price = {}, time = {}", row.ID, EnumName(row.IDLocation),
                  EnumName(row.IDPack), row.Price, row.Time);
    // IDPurchaser, logged as Id Pur, matches the Id of a purchase logged above.
    const auto bought = file_->Select<BuyingItemTable>("LIMIT 100");
    Log::Info("<color=Green>Count in the tableBuyingItem = </color>{}", bought.size());
    for (const BuyingItemTable& row : bought)
        Log::Info("→Id = {}, Item = {}, Id Pur = {}, Amount = {}", row.ID, EnumName(row.IDItem),
                  row.IDPurchaser, row.Amount);
}

} // namespace game
