#include "hud/scaling/aspect_ratio.hpp"

#include "runtime/render/screen.hpp"

#include <cmath>

namespace game {
using namespace rt;

Vec2 AspectRatio::GetAspectRatio(int x, int y) {
    if (x <= 0 || y <= 0)
        return Vec2(0);
    const float ratio = static_cast<float>(x) / static_cast<float>(y);
    for (int n = 1;; ++n) {
        const float product = ratio * static_cast<float>(n);
        // A product within about 0.005 of a whole number counts as whole: 1080 by 2340 gives
        // 0.4615, and 13 times that is 6, hence 6 to 13.
        const double rounded = std::nearbyint(static_cast<double>(product) * 100) / 100;
        if (rounded == std::nearbyint(static_cast<double>(product)))
            return {static_cast<float>(rounded), static_cast<float>(n)};
    }
}

bool AspectRatio::VeryWide() {
    // Height goes first, so 2160 wide by 1080 high gives (1, 2), which just passes.
    const Vec2 ratio = GetAspectRatio(Screen::Height(), Screen::Width());
    return ratio.x > 0 && ratio.y / ratio.x >= 2;
}

} // namespace game
