// The kind of an item. Its names stand in item_names.hpp.
#pragma once

#include "runtime/scene/kind.hpp"

namespace game {

enum class ItemName : int;
inline constexpr ItemName kNoItem{-1}; // a setting left empty

} // namespace game

// Content files write items by name.
template<> std::span<const rt::Kind::Name> rt::NamesOf<game::ItemName>();
