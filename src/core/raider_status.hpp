// How far the player is with the raiders.
#pragma once

#include "core/stored_value.hpp"

namespace game {

struct RaiderStatus {
    enum : int { // stored
        NoContact = 0,
        Called = 10,  // their camp comes to the map
        Working = 15, // has tasks of theirs
        RaidProposed = 20,
        SentOut = 30,  // to the house of their tip
        Offended = 40, // they come for him
        Shared = 50,   // he gave them of what he found there
        RaidOver = 60,
        Ended = 70
    };
};
inline constexpr StoredValue<int> kRaiderStatus{"RaiderStatus"};
// Seconds since 1970: when their camp went. They call again a day later. 0: it stands, or never did.
inline constexpr StoredValue<int> kRaiderLocationClose{"RaiderLocationClose"};

} // namespace game
