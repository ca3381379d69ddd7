#pragma once

namespace game {

// Forgets all that the player has, and starts the game as on a new device.
void ResetGame();

} // namespace game
