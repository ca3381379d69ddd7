#pragma once

namespace rt {

// Lets bodies fall at once, ahead of the game's time; nothing else moves and no volume reports.
void SettleBodies(int steps, float step);

} // namespace rt
