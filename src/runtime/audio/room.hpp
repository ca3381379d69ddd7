#pragma once

#include <vector>

namespace rt {

// Adds what walls throw back; `part` is its loudness beside the sound itself.
void AddRoom(std::vector<float>& samples, float part);

} // namespace rt
