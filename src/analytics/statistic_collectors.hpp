// Each gathers one kind of fact while the game runs, and adds it to the database when told to.
#pragma once

#include "analytics/statistic_manager_db.hpp"

#include <map>

namespace game {

struct CraftingBlueprint;

class StatisticCollector {
public:
    virtual ~StatisticCollector() = default;
    virtual void CommitToDatabase(StatisticManagerDB& db) = 0; // what throws is undone, only for this one
    virtual void ClearData() = 0;
};

class PurchaserStatisticManager : public StatisticCollector {
public:
    void AddStaticPack(Pack pack) { staticPacksPurchased.push_back(CreatePurchaserRecordFor(pack)); }
    void AddLootBoxPack(Pack pack) { lootBoxPacksPurchased.push_back(CreatePurchaserRecordFor(pack)); }
    static float GetMidAmountCheckUser(StatisticManagerDB& db); // dollars a purchase; 0 without any

    void CommitToDatabase(StatisticManagerDB& db) override;
    void ClearData() override;

private:
    static PurchaserTable CreatePurchaserRecordFor(Pack pack);
    std::vector<PurchaserTable> staticPacksPurchased, lootBoxPacksPurchased;
};

class TravelingStatisticManager : public StatisticCollector {
public:
    void AddTravelWalk(LocationName location) { ++travels[location].AmountWalk; } // over the map
    void AddTravelComeIn(LocationName location) { ++travels[location].AmountComeIn; }
    void CommitToDatabase(StatisticManagerDB& db) override;
    void ClearData() override { travels.clear(); }

private:
    std::map<LocationName, LocationTable> travels;
};

class BuildingStatisticManager : public StatisticCollector {
public:
    void AddBuilding(const CraftingBlueprint& built); // its materials went into the base
    void CommitToDatabase(StatisticManagerDB& db) override;
    void ClearData() override { usedMaterialsBuilding.clear(); }

private:
    std::map<ItemName, std::int64_t> usedMaterialsBuilding;
};

class DeathHeroStatisticManager : public StatisticCollector {
public:
    void AddDieHero(LocationName location);
    void CommitToDatabase(StatisticManagerDB& db) override;
    void ClearData() override { deathsHero.clear(); }

private:
    std::vector<DeathHeroTable> deathsHero;
};

class UseItemStatisticManager : public StatisticCollector {
public:
    void AddUseItem(ItemName item, int amount); // where the player is now
    void CommitToDatabase(StatisticManagerDB& db) override;
    void ClearData() override { useItems.clear(); }

private:
    std::map<std::pair<ItemName, LocationName>, int> useItems;
};

} // namespace game
