#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class Text;
}

namespace game {

// On the bar of boosters: how long experience still counts double, "days:hours:minutes".
class XpItem : public rt::Component {
public:
    rt::Ref<rt::Text> timer;

    void ShowBooster(); // while it has time left
    void OnUpdate() override;
    static std::string Label(int minutes);
    DESCRIBE(XpItem, (rt::Component), timer)

private:
    std::int64_t end_ = 0; // ticks of the trusted local clock
    int shown_ = -1;       // minutes
};

} // namespace game
