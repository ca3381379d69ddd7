// A gift for each day on which the player opens the map of the world, drawn from content/store/daily.json.
// Who comes every day gets better ones; after the tenth, and after a day that he missed, it begins anew.
#pragma once

#include "core/item_name.hpp"

#include <vector>

namespace game {

struct DataDailyReward {
    ItemName itemID{};
    int amount = 0;
};

struct DailyReward {
    // Today's, on the disk at once: gold and reanimators work, the rest comes by mail. False: he has had it.
    static bool GiveReward();
    static std::vector<DataDailyReward> dataRewards(); // of these ten days, drawn on the first
};

} // namespace game
