// What an opaque window hides: neither the world nor the widgets behind it need to be drawn.
#pragma once

#include "runtime/interface/view.hpp"

namespace rt {

struct Cover {
    Area area;            // whole pixels; empty when no window hides much
    std::size_t item = 0; // of the view, that hides it
    bool Hides(std::size_t behind, const Area& part) const { return behind < item && area.Contains(part); }
};

Cover CoverOf(const std::vector<ViewItem>& view);

} // namespace rt
