// The kind of an item, by the number that saved games hold. Code names some in core/item_names.hpp.
#pragma once

#include "runtime/scene/describe.hpp"

#include <cstdint>

namespace game {

enum class ItemName : int;
inline constexpr ItemName kNoItem{-1}; // a setting left empty

constexpr int NumberOf(ItemName item) {
    return static_cast<int>(item);
}
constexpr int format_as(ItemName item) {
    return NumberOf(item);
} // for fmt

} // namespace game

// Content files write items by name.
template<> std::span<const rt::Kind::Name> rt::NamesOf<game::ItemName>();

namespace game {

// So many of one item, as recipes and presets name them.
struct ItemAmountRow {
    ItemName item{};
    std::uint32_t amount = 1;
    DESCRIBE(ItemAmountRow, (), item, amount)
};

} // namespace game
