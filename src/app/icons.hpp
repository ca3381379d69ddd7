// Draws the pictures of all items from their models.
#pragma once

namespace app {

// Writes the sheet content/sprites/item.png, its cells in the order of the items' ids, and item.json. Returns
// the program's exit code.
int DrawIcons();

} // namespace app
