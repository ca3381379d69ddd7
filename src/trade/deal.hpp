#pragma once

#include "core/hook.hpp"
#include "core/item_name.hpp"
#include "runtime/scene/signal.hpp"

namespace game {

struct CraftingBlueprint;

// What a trader offers: a box of weapons for some of the player's things.
struct Deal {
    std::string trader; // "Trader", "Peddler", or "Quest" for an errand of the adventurer's
    const CraftingBlueprint* offer = nullptr; // none: nothing to trade

    bool ForErrand() const { return trader == "Quest"; }
    ItemName Box() const;
    bool CanTrade() const; // the player has all that is asked for
    bool Trade() const;    // false, with a notice when the box has no room: nothing has changed

    // What the trader of that name offers now. His visits come and go; a new one brings a new offer.
    static Deal Today(const std::string& trader);
    static int HoursUntilNext(); // visit of the trader
    static int HoursLeft();      // of this one, that the player can count on
    // What he has asked for on this visit; none before he has said it.
    static const CraftingBlueprint* Said(const std::string& trader);
    static inline Hook<int()> Errand;   // the _ID of what is asked for now; 0: none, or not found yet
    static inline Hook<bool()> Awaited; // the story goes on with any trade, but for an errand's

    static inline rt::Signal<const Deal&> Offered; // the player sees it

    // The things are gone, the box is in the bag; `offer` is what was traded.
    static inline rt::Signal<const Deal&> Done;
};

} // namespace game
