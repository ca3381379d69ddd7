#pragma once

#include "store/pack_data.hpp"

#include <string>

namespace game {

// What the player should know before he buys a pack, and what became of it.
std::string PurchaseNote(const std::string& packID);

// What he has got for his gold, and where it is.
std::string GoldWellSpent(const PackData& pack);

} // namespace game
