/*
 * Finds the pose and the events of a clip for a place counted in rounds, where 2.25 is a quarter
 * into the third round of a loop.
 */
#include "runtime/animation/clip.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

static double Within(const Clip& clip, double rounds) {
    return clip.loop ? rounds - std::floor(rounds) : std::clamp(rounds, 0.0, 1.0);
}

float Clip::SecondsAt(double rounds) const {
    return static_cast<float>(Within(*this, rounds)) * length;
}

void Clip::Sample(double rounds, Pose& pose) const {
    if (frames.empty())
        return;
    const double place = Within(*this, rounds) * static_cast<double>(frames.size() - 1);
    // At the end the last pair is used in full: 31 frames at place 30 give i 29 and a share of 1.
    // Needs two frames or more.
    const auto i = std::min(static_cast<std::size_t>(place), frames.size() - 2);
    pose = Blend(frames[i], frames[i + 1], static_cast<float>(place - static_cast<double>(i)));
}

double Clip::NextEvents(double from, double to, bool including) const {
    const bool back = to < from;
    double next = to;
    for (const ClipEvent& e : events) {
        // Starts at or just before the nearest round: from 2.3 with an event at 0.25, 2.25 lies
        // behind and 3.25 is tried next.
        const double first = loop ? std::floor(from - e.round) + (back ? 1 : 0) : 0;
        for (double round = first, tries = 0; tries < (loop ? 3 : 1); ++tries, round += back ? -1 : 1) {
            const double moment = round + e.round;
            if (moment == from ? !including : (moment < from) != back)
                continue;
            next = back ? std::max(next, moment) : std::min(next, moment);
            break;
        }
    }
    return next;
}

bool Clip::Passes(const ClipEvent& event, double moment) const {
    if (!loop)
        return event.round == moment;
    // Exact comparison works because NextEvents forms the moment by the same sum.
    const double round = std::round(moment - event.round);
    return round + event.round == moment;
}

} // namespace rt
