#pragma once

#include "core/item_name.hpp"

#include <cstdint>
#include <string>

namespace game {

std::string NameOf(ItemName item, std::uint32_t count); // one of the "Pine logs" is a "Pine log"

void TellGained(ItemName item, std::uint32_t count); // what the player has just gathered

} // namespace game
