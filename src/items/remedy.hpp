#pragma once

#include "items/inventory_item_base.hpp"

namespace game {

// Of all that he carries the one thing that heals him best, without wasting more than it mends; of equals the
// one in a quick slot. None: nothing does, or he is hardly hurt.
ItemPtr Remedy();

// He has hardly less health than radiation leaves him: medicine is wasted until it is driven out.
bool OnlyRadiationAils();

} // namespace game
