#pragma once

#include "analytics/statistic_collectors.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Counts trips, deaths, purchases and what was built. It lives on the hub's object, across all scenes: what
// was gathered in one is written as the next begins.
class StatisticManager : public rt::Component {
public:
    static inline rt::Ref<StatisticManager> Instance;
    StatisticManagerDB managerDB;
    PurchaserStatisticManager purchaser;
    TravelingStatisticManager traveling;
    BuildingStatisticManager building;
    DeathHeroStatisticManager deathHero;
    UseItemStatisticManager useItem;
    bool errorInitialize = true; // no database: nothing is written

    void CommitToDatabase(); // in the next frame

    void OnCreate() override;
    DESCRIBE(StatisticManager, (rt::Component))

private:
    rt::Routine CommitInNextFrame();
    void Write();
    void Listen();
};

} // namespace game
