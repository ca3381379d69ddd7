// The light of an ordinary day, for scenes that set none of their own.
#pragma once

#include "runtime/render/environment.hpp"

namespace rt {

struct DayLight {
    std::vector<float> times;
    std::vector<Sky> stages;
};
const DayLight& UsualDay();

Sky Mix(const Sky& a, const Sky& b, float part);

} // namespace rt
