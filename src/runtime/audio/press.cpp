/*
 * Lowers the gain around loud moments. It measures peaks in short steps, works out the gain each
 * step needs, blurs those gains and applies them with a smooth passage from step to step.
 */
#include "runtime/audio/press.hpp"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace rt {

void PressPeaks(std::vector<float>& samples, float decibels) {
    constexpr std::size_t step = 64, reach = 24; // samples, about 2 ms; steps looked ahead and behind
    // One entry more for an unfinished last step, and one for the `i / step + 1` read at the end.
    // So there is a peak to find even without samples.
    std::vector<float> peaks(samples.size() / step + 2);
    for (std::size_t i = 0; i < samples.size(); ++i)
        peaks[i / step] = std::max(peaks[i / step], std::abs(samples[i]));
    const float most = *std::ranges::max_element(peaks) * std::pow(10.f, -decibels / 20);
    if (most <= 0)
        return;

    const auto around = [&](const std::vector<float>& all, std::size_t i) {
        return std::pair(all.begin() + static_cast<std::ptrdiff_t>(i - std::min(i, reach)),
                         all.begin() + static_cast<std::ptrdiff_t>(std::min(i + reach + 1, all.size())));
    };
    std::vector<float> needed(peaks.size()), gain(peaks.size());
    for (std::size_t i = 0; i < peaks.size(); ++i) {
        const auto [from, to] = around(peaks, i);
        // With a peak of 1 and 6 decibels, `most` is about 0.5, so all steps within reach of that
        // peak get 0.5; quiet surroundings keep 1.
        needed[i] = std::min(1.f, most / std::max(*std::max_element(from, to), most));
    }
    for (std::size_t i = 0; i < peaks.size(); ++i) { // blurred, for a step in loudness would click
        const auto [from, to] = around(needed, i);
        // The blur reaches no further than the search above, so every value averaged here already
        // allows for peak i.
        gain[i] = std::accumulate(from, to, 0.f) / static_cast<float>(to - from);
    }
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] *= std::lerp(gain[i / step], gain[i / step + 1],
                                static_cast<float>(i % step) / static_cast<float>(step));
}

} // namespace rt
