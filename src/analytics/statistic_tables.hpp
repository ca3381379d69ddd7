// The rows of the statistics. An ID of 0 is chosen by the database, where nothing else is said.
#pragma once

#include "core/item_name.hpp"
#include "core/location_name.hpp"
#include "runtime/scene/describe.hpp"
#include "store/pack.hpp"

namespace game {

struct StatisticRow {
    int ID = 0;
    static std::span<const rt::FieldRule> FieldRules();
    DESCRIBE(StatisticRow, (), ID)
};

struct MetaInfoDBTable : StatisticRow { // the only one has ID 1
    int CurrentVersion = 0;
    DESCRIBE(MetaInfoDBTable, (StatisticRow), CurrentVersion)
};
struct LocationTable : StatisticRow { // ID: a LocationName
    int AmountWalk = 0;               // journeys over the map that reached it
    int AmountComeIn = 0;             // arrivals in its scene
    DESCRIBE(LocationTable, (StatisticRow), AmountWalk, AmountComeIn)
};
struct DeathHeroTable : StatisticRow {
    LocationName IDLocation{};
    int Time = 0; // seconds since 1970, UTC
    DESCRIBE(DeathHeroTable, (StatisticRow), IDLocation, Time)
};
struct PurchaserTable : StatisticRow { // a purchase for money
    Pack IDPack{};
    LocationName IDLocation{};
    int Time = 0;
    float Price = 0;
    DESCRIBE(PurchaserTable, (StatisticRow), IDPack, IDLocation, Time, Price)
};
struct BuyingItemTable : StatisticRow { // a thing that came with a purchase
    int IDPurchaser = 0;
    ItemName IDItem{};
    int Amount = 0;
    DESCRIBE(BuyingItemTable, (StatisticRow), IDPurchaser, IDItem, Amount)
};
struct ItemTable : StatisticRow { // ID: an ItemName
    int AmountSpentOnBuilding = 0;
    DESCRIBE(ItemTable, (StatisticRow), AmountSpentOnBuilding)
};
struct UseItemTable : StatisticRow {
    ItemName IDItem{};
    LocationName IDLocation{};
    int Amount = 0;
    DESCRIBE(UseItemTable, (StatisticRow), IDItem, IDLocation, Amount)
};

} // namespace game
