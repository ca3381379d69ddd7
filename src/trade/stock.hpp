#pragma once

#include "core/number_pairs.hpp"

#include <cstdint>

namespace game {

class ItemCollectionBase;

inline constexpr std::uint32_t kStockSlots = 8;
void PutOnSale(ItemCollectionBase& shelf, const NumberPairs& stock); // one of each; what lay there goes

} // namespace game
