/*
 * Gathers facts in memory during play and turns them into SQL when a commit is asked for. The Add
 * methods only fill containers. A commit reads them and leaves them filled, so the caller has to
 * call ClearData once the write has held, or the same facts are added again. Purchases and deaths
 * become a row each, while trips, materials and used items are sums added to what the tables have.
 */
#include "analytics/statistic_collectors.hpp"

#include "core/game_dates.hpp"
#include "core/travel_state.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/scene/world.hpp"
#include "store/store_packs.hpp"

namespace game {
using rt::SqlValue;

namespace {

std::int64_t Number(auto value) {
    return static_cast<std::int64_t>(value);
}

} // namespace

PurchaserTable PurchaserStatisticManager::CreatePurchaserRecordFor(Pack pack) {
    PurchaserTable purchase;
    purchase.IDPack = pack;
    purchase.IDLocation = TravelState::GetCurrentLocationName(true);
    purchase.Time = GameDates::CurrentDate();
    // The price is taken at the moment of the sale, so a later change of the config doesn't alter
    // it.
    purchase.Price = StorePacks::Instance->storePacksConfig.Get(pack).StaticPrice();
    return purchase;
}

float PurchaserStatisticManager::GetMidAmountCheckUser(StatisticManagerDB& db) {
    // Three purchases of 12 in total give 4. Without any, the test on the count avoids dividing by
    // zero.
    const TotalDataPurchasers all = db.GetTotalDataPurchasers();
    return all.countPurchasers > 0 ? all.amountsPaid / static_cast<float>(all.countPurchasers) : 0;
}

void PurchaserStatisticManager::CommitToDatabase(StatisticManagerDB& db) {
    for (const PurchaserTable& purchase : staticPacksPurchased) {
        // The purchase goes in first, because its items refer to the ID the database gave it: with
        // ID 7 and two entries in the pack, two lines with IDPurchaser 7 follow.
        const int id = static_cast<int>(db.File().Insert(purchase));
        const StorePacks& goods = *StorePacks::Instance;
        for (const StoreItem& entry : *goods.Data(goods.storePacksConfig.Get(purchase.IDPack).idShort).pack) {
            BuyingItemTable line;
            line.IDPurchaser = id;
            line.IDItem = entry.item;
            line.Amount = entry.number;
            db.File().Insert(line);
        }
    }
    for (const PurchaserTable& purchase : lootBoxPacksPurchased)
        db.File().Insert(purchase);
}

void PurchaserStatisticManager::ClearData() {
    staticPacksPurchased.clear();
    lootBoxPacksPurchased.clear();
}

void TravelingStatisticManager::CommitToDatabase(StatisticManagerDB& db) {
    // An UPDATE changes nothing where the row is missing, so this relies on PrepareDB having given
    // each location its row.
    for (const auto& [location, more] : travels)
        db.File().Execute("UPDATE LocationTable SET AmountWalk = AmountWalk + ?, "
                          "AmountComeIn = AmountComeIn + ? WHERE ID = ?",
                          {Number(more.AmountWalk), Number(more.AmountComeIn), Number(location)});
}

void BuildingStatisticManager::AddBuilding(const CraftingBlueprint& built) {
    for (const ItemAmountRow& row : built.requiredItems)
        usedMaterialsBuilding[row.item] += row.amount;
}

void BuildingStatisticManager::CommitToDatabase(StatisticManagerDB& db) {
    // Items have no row beforehand: the first amount inserts one, a later one is added to it, so
    // 10 stored and 5 new make 15.
    for (const auto& [item, amount] : usedMaterialsBuilding)
        db.File().Execute(
            "INSERT INTO ItemTable (ID, AmountSpentOnBuilding) VALUES (?, ?) ON CONFLICT (ID) "
            "DO UPDATE SET AmountSpentOnBuilding = AmountSpentOnBuilding + excluded.AmountSpentOnBuilding",
            {Number(item), amount});
}

void DeathHeroStatisticManager::AddDieHero(LocationName location) {
    DeathHeroTable death;
    death.IDLocation = location;
    death.Time = GameDates::CurrentDate();
    deathsHero.push_back(death);
}

void DeathHeroStatisticManager::CommitToDatabase(StatisticManagerDB& db) {
    for (const DeathHeroTable& death : deathsHero)
        db.File().Insert(death);
}

void UseItemStatisticManager::AddUseItem(ItemName item, int amount) {
    useItems[{item, TravelState::GetCurrentLocationName(true)}] += amount;
}

void UseItemStatisticManager::CommitToDatabase(StatisticManagerDB& db) {
    for (const auto& [use, amount] : useItems) {
        const std::vector<SqlValue> values{Number(amount), Number(use.first), Number(use.second)};
        db.File().Execute("UPDATE UseItemTable SET Amount = Amount + ? WHERE IDItem = ? AND IDLocation = ?",
                          values);
        // changes() is the number of rows the UPDATE just hit, so no other write may come between
        // the two. A first use of 2 updates nothing and is inserted; 3 more update the row to 5
        // and insert nothing.
        db.File().Execute("INSERT INTO UseItemTable (Amount, IDItem, IDLocation) SELECT ?, ?, ? "
                          "WHERE changes() = 0",
                          values);
    }
}

} // namespace game
