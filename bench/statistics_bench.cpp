/*
 * Measures what recording one death costs in a statistics database that is already full. The old
 * file is deleted and refilled before the clock starts, then each iteration commits one death and
 * one journey in a transaction of its own.
 */
#include "analytics/statistic_collectors.hpp"
#include "runtime/storage/files.hpp"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace game;

// After two years of play: 20 deaths a day, a purchase a week, all things used everywhere.
static void CommitStatisticsOfADeath(benchmark::State& state) {
    // SQLite keeps its log and shared memory beside the database, so they go with it. Removing a
    // file that doesn't exist is no error.
    for (const char* part : {"", "-wal", "-shm"})
        std::filesystem::remove(rt::Files::DataDirectory() + "/statistics.db" + part);
    StatisticManagerDB db;
    db.PrepareDB();
    {
        rt::Transaction all(db.File());
        for (int i = 0; i < 14'600; ++i)
            db.File().Insert(DeathHeroTable{});
        for (int i = 0; i < 104; ++i)
            db.File().Insert(PurchaserTable{});
        // Dividing and taking the remainder gives each pair of item and location once: 27 becomes
        // item 1 at location 1.
        for (int i = 0; i < 300 * 26; ++i) {
            UseItemTable use;
            use.IDItem = static_cast<ItemName>(i / 26);
            use.IDLocation = static_cast<LocationName>(i % 26);
            db.File().Insert(use);
        }
        all.Commit();
    }
    for (auto _ : state) {
        TravelingStatisticManager travels;
        travels.AddTravelComeIn(LocationName::Home);
        rt::Transaction all(db.File());
        db.File().Insert(DeathHeroTable{});
        travels.CommitToDatabase(db);
        all.Commit();
    }
}
BENCHMARK(CommitStatisticsOfADeath)->Unit(benchmark::kMillisecond)->UseRealTime();
