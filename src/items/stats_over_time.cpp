/*
 * Adds up frame time and, each time an interval is full, applies one raw change to the stat named
 * in the component.
 */
#include "items/stats_over_time.hpp"

#include "items/stat_bridge.hpp"
#include "runtime/scene/world.hpp"

namespace game {

REGISTER_COMPONENT(StatsOverTime)

void StatsOverTime::OnUpdate() {
    passed_ += rt::Time().delta;
    if (passed_ < onStayChangeInterval)
        return;
    // The remainder is kept, so late frames do not stretch the average interval: 30.02 against 30
    // leaves 0.02.
    passed_ -= onStayChangeInterval;
    if (Stat* changed = PlayersStat(stat.c_str()))
        changed->ChangeCurrentValueRaw(onStayChangeAmount);
}

} // namespace game
