// What the player has bought for real money. The store writes it.
#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<int> kPurchasersCountHaveBought{"PurchasersCountHaveBought"};
inline constexpr StoredValue<int> kDateRodaPurchaser{"DateRodaPurchaser"}; // of the last one, since 1970

} // namespace game
