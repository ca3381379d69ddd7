#pragma once

#include "core/stored_value.hpp"

namespace game {

inline constexpr StoredValue<std::string> kPlayerName{"PlayerName"}; // missing before the first start

} // namespace game
