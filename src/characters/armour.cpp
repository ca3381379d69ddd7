/*
 * Turns armour points into the share of damage let through, along a logarithmic curve.
 */
#include "characters/armour.hpp"

#include <algorithm>
#include <cmath>

namespace game {

float PastArmour(int armour) {
    if (armour < 1)
        return 1;
    // 10 points stop about 40 percent, so 0.6 gets through.
    const float percent = 21.523f * std::log(static_cast<float>(armour)) - 9.3826f;
    return std::clamp((100 - percent) / 100, 0.2f, 1.f);
}

} // namespace game
