// The energy for journeys over the map, which TravelState keeps.
#pragma once

namespace game {

inline constexpr float fullEnergy = 100, timeOneEnergy = 300; // seconds until a point comes back

} // namespace game
