// Draws the land of the world's map from its model.
#pragma once

namespace app {

// Writes content/sprites/map/ROW_COLUMN.jpg, from the lower left corner. Returns the program's exit code.
int DrawLand();

} // namespace app
