#pragma once

#include "runtime/math/math.hpp"

namespace game {

struct AspectRatio {
    // The smallest whole ratio that is close enough: (1080, 1920) is 9 to 16. (0, 0) for sizes that no screen
    // has.
    static rt::Vec2 GetAspectRatio(int x, int y);
    static bool VeryWide(); // the screen: twice as wide as high, or more
};

} // namespace game
