#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/math/math.hpp"
#include "runtime/scene/object.hpp"
#include "runtime/scene/signal.hpp"

namespace game {

// Lays a stack of the player's into a sack on the ground, toward that place of the screen. It is kept with
// the location, like what a dead body holds. False where nothing is kept, and when the item may not be
// dropped.
bool DropIntoWorld(InventoryItemBase& item, rt::Vec2 pixel);

inline rt::Signal<const InventoryItemBase&> LaidOnTheGround; // by the player

inline constexpr std::string_view kSackName = "Dropped"; // the name of its box begins so
// A sack with these things. None without a template for it.
rt::Object* LeaveSack(std::vector<ItemPtr> items, rt::Vec3 place);

} // namespace game
