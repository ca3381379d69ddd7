#pragma once

namespace rt {
class Panel;
}

namespace game::InTurn {

// For a window that opens by itself: it waits until those that came so before it are hidden, so that none
// lies over another. Those of a scene that has ended are forgotten.
void Show(rt::Panel& window);

} // namespace game::InTurn
