#pragma once

#include "core/item_name.hpp"

#include <cstdint>

namespace game {

// Tells the player what he has just gathered, and calls one of the "Pine logs" a "Pine log".
void TellGained(ItemName item, std::uint32_t count);

} // namespace game
