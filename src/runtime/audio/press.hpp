#pragma once

#include <vector>

namespace rt {

// Holds the loudest moments down by that many decibels, softly, so that the rest can be played louder.
void PressPeaks(std::vector<float>& samples, float decibels);

} // namespace rt
