#pragma once

#include "items/inventory_item_base.hpp"
#include "runtime/math/math.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// A sack on the ground with these things, kept with the location. None without a template for it.
rt::Object* LeaveSack(std::vector<ItemPtr> items, rt::Vec3 place);

} // namespace game
