#pragma once

namespace game {

// Days in a row on which the player has come: 1 to 10, then 1 again, as after a day that he missed.
int StraightDays();

} // namespace game
