#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// Water and a tin come by mail: they wait for five days, and the next come a day after they were taken or
// went bad.
struct Rations {
    static void FirstFreeFood();          // once in a game
    static void DailyFood(ItemName item); // sends what is due, throws out what has gone bad
    static void Taken(ItemName item);     // all of it
};

// Looks after them while the game runs.
class RationDelivery : public rt::Component {
public:
    float chekTime = 60; // seconds
    void Check();
    void OnStart() override;
    DESCRIBE(RationDelivery, (rt::Component), chekTime, Check)
};

} // namespace game
