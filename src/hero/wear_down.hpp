#pragma once

namespace game {

class InventoryItemBase;

// A weapon or tool that he uses. He says once that it will soon break, unless he carries another.
void WearDown(InventoryItemBase& item, int steps);

} // namespace game
