#pragma once

#include "core/stored_value.hpp"

namespace game {

// Days in a row on which the player has had his daily gift: 1 to 10, then 1 again, as after a day that he
// missed. Whoever gives it counts them.
inline constexpr StoredValue<int> kStraightDays{"StraightDays", 0, 0, 10};

} // namespace game
