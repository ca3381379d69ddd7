#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Changes one of the player's stats again and again while its object is active: he grows hungry.
class StatsOverTime : public rt::Component {
public:
    std::string stat;
    float onStayChangeAmount = -1, onStayChangeInterval = 30; // seconds
    void OnUpdate() override;
    DESCRIBE(StatsOverTime, (rt::Component), stat, onStayChangeAmount, onStayChangeInterval)

private:
    float passed_ = 0;
};

} // namespace game
