#pragma once

#include "items/stats_collection.hpp"
#include "runtime/scene/component.hpp"

namespace game {

class InventoryPlayer;

Stat* PlayersStat(const char* name); // of the current player, if any

// Health, needs, level and experience are kept by the hub: these stats show what it says, and what items and
// zones do to them goes there. `player` has them from now on.
void LetTheHubKeep(InventoryPlayer& player);

// Attack and speed are those of the weapon and the boots alone, and the player's own without them.
void LetWornThingsSet(InventoryPlayer& player);

} // namespace game
