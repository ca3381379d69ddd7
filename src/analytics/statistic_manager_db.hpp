// The file of the statistics, statistics.db in the data directory.
#pragma once

#include "analytics/statistic_tables.hpp"
#include "runtime/storage/table.hpp"

#include <limits>
#include <optional>

namespace game {

struct TotalDataPurchasers {
    int countPurchasers = 0;
    float amountsPaid = 0;
    DESCRIBE(TotalDataPurchasers, (), countPurchasers, amountsPaid)
};

// Each call throws DatabaseError when the database refuses.
class StatisticManagerDB {
public:
    void PrepareDB(); // opens it, makes it when it is missing, and gives each pack and place its row
    rt::Database& File() { return *file_; }

    // Of purchases later than that second since 1970.
    TotalDataPurchasers GetTotalDataPurchasers(int after = std::numeric_limits<int>::min());
    void TestShow(); // the newest facts into the log

private:
    void CreateTables();
    void RefillPacksAndPlaces();
    std::optional<rt::Database> file_;
};

} // namespace game
