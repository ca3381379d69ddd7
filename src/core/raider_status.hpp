// How far the player is with the raiders.
#pragma once

#include "core/stored_value.hpp"

namespace game {

struct RaiderStatus {
    enum : int { // stored
        NoContact = 0,
        Called = 10, // their camp comes to the map
        RaidProposed = 20,
        SentOut = 30,
        Offended = 40, // they come for him
        RaidOver = 60,
        Ended = 70
    };
};
inline constexpr StoredValue<int> kRaiderStatus{"RaiderStatus"};

} // namespace game
