#pragma once

#include "runtime/scene/signal.hpp"

#include <string>

namespace game {

class InventoryItemBase;

// A weapon or tool that he uses. He says that it broke, and once before that it soon will, unless he carries
// another.
void WearDown(InventoryItemBase& item, int steps);

void TellThatItBroke(const InventoryItemBase& item);
inline rt::Signal<const std::string&> ToldThatItBroke; // the same words

} // namespace game
