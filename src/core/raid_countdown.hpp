// The raid on the hero's home: raiders he has offended need three hours to it, also while the game is closed.
#pragma once

#include "core/stored_value.hpp"

#include <optional>

namespace game {

// A timestamp: they set out.
inline constexpr StoredValue<std::string> kRaideriesIsComming{"RaideriesIsComming"};
inline constexpr const char* kRaiderCampPlace = "RaidersVector3Position"; // on the map; a vector
inline constexpr int kRaidersNeed = 10800;                                // seconds

// Until they are there; below 0: they have arrived. None when none are on their way; whoever is reconciled
// forgets that they ever set out.
std::optional<int> SecondsToRaid();
void RaidersComeIn(int seconds);

} // namespace game
