#pragma once

#include "core/item_name.hpp"
#include "core/item_state.hpp"
#include "runtime/scene/signal.hpp"
#include "runtime/services/clock.hpp"

namespace game {

// Things that wait for the player outside his bag: bought, won, a ration, or what found no room. They are
// kept as entries 0 to Count() - 1 without gaps, the oldest first.
struct Mails {
    struct Entry {
        ItemName item{};
        int number = 0;
        int days = 0;       // that it was given; 0: it waits for ever
        rt::DateTime until; // 0 ticks: for ever
    };

    static int Count();
    static Entry At(int index);

    // Numbers below 1 are ignored. What waits for ever joins what there is of that item.
    static void AddMailItem(ItemName item, int number, int days);
    static void Send(const std::vector<ItemState>& items); // what found no room; it waits for ever
    static void DeleteMailItem(int index);                 // one unit; those after an emptied entry move up
    static void DeleteMailStack(int index);
    static void Prolong(int index, const rt::DateTime& until);

    static inline rt::Signal<> Changed; // entries came or went
};

} // namespace game
