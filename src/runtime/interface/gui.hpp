// The inner side of immediate-mode screens: their calls are noted while OnGui runs and drawn afterwards,
// lower depths last.
#pragma once

#include "runtime/interface/brush.hpp"

namespace rt::Gui {

void NewFrame();         // before any OnGui; looks at the touches
bool Covers(Vec2 pixel); // something of the last frame that takes fingers; from the lower left corner
void Paint(Brush& brush);

} // namespace rt::Gui
