#pragma once

#include "runtime/interface/widgets.hpp"

namespace game {

// The player's state on the HUD, and short news for him.
class Status : public rt::Component {
public:
    static inline rt::Ref<Status> Instance;

    struct Bar {
        rt::Ref<rt::Image> fill;
        rt::Ref<rt::Text> value;
        int shown = -1;
        DESCRIBE(Bar, (), fill, value)
    };
    Bar health, food, water;
    rt::Ref<rt::Text> level, energy;

    static void AddQuestMessage(const std::string& text); // short news
    void OpenBag();

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(Status, (rt::Component), health, food, water, level, energy, OpenBag)
};

} // namespace game
