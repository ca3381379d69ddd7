// Draws the widgets of a view.
#pragma once

#include "runtime/interface/brush.hpp"
#include "runtime/interface/cover.hpp"

namespace rt {

void Paint(Brush& brush, const std::vector<ViewItem>& view, const Cover& cover);

} // namespace rt
