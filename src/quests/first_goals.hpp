#pragma once

#include "inventory/item_name.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Tells a newcomer on the HUD what to gather next, until the radio's story does.
class FirstGoals : public rt::Component {
public:
    struct Goal {
        ItemName item = kNoItem;
        int count = 0;    // to have at once
        std::string term; // "Gather wood"
        DESCRIBE(Goal, (), item, count, term)
    };
    std::vector<Goal> goals; // one after another
    int Exp = 25;            // for each

    void OnStart() override { StartRoutine(Follow()); }
    DESCRIBE(FirstGoals, (rt::Component), goals, Exp)

private:
    rt::Routine Follow();
    void Look();
};

} // namespace game
