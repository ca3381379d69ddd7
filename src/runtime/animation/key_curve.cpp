/*
 * Evaluates five floats at a time between keys sorted by time, either smoothly or in steps. The
 * constructor does the work for repeating curves: it lays copies of the round before and after it,
 * so that At and Step need no special case at the seam. Neither of them wraps the time; a caller
 * has to bring it into the round first, since beyond the outermost keys the value just holds.
 */
#include "runtime/animation/key_curve.hpp"

#include <algorithm>

namespace rt {

static KeyCurve::Key Shifted(KeyCurve::Key key, float time, const KeyCurve::Value& drift, float rounds) {
    key.time += time * rounds;
    for (std::size_t i = 0; i < drift.size(); ++i)
        key.value[i] += drift[i] * rounds;
    return key;
}

KeyCurve::KeyCurve(std::vector<Key> keys, float length, Value drift) : keys_(std::move(keys)) {
    std::stable_sort(keys_.begin(), keys_.end(), [](auto& a, auto& b) { return a.time < b.time; });
    if (length <= 0 || keys_.empty())
        return;
    // A key a full round after the first would double the first key's copy. With length 2 and keys
    // at 0, 1, 2 the last goes, and the copies then lie at -2, -1, 0, 1, 2, 3.
    while (keys_.size() > 1 && keys_.back().time >= keys_.front().time + length)
        keys_.pop_back(); // the first key again
    std::vector<Key> round = keys_;
    keys_.clear();
    for (float shift : {-1.0f, 0.0f, 1.0f}) // at least two keys on each side, for the slopes
        for (const Key& key : round)
            keys_.push_back(Shifted(key, length, drift, shift));
    // Three copies of a single key leave only one neighbour on one side of the round, and the
    // slope there would fall to 0 despite a drift. Two more make it five.
    if (round.size() == 1) {
        keys_.insert(keys_.begin(), Shifted(round[0], length, drift, -2));
        keys_.push_back(Shifted(round[0], length, drift, 2));
    }
}

// Weighted harmonic mean of the neighbouring slopes; 0 at turning points.
static float Slope(float before, float after, float left, float right) {
    // Slopes of opposite sign, or a flat one, would let the curve overshoot the key. Otherwise the
    // smaller slope dominates: for equal spans, 1 and 3 give 6 / (3 + 3 / 3) = 1.5, not 2.
    if (left * right <= 0)
        return 0;
    const float a = 2 * after + before, b = after + 2 * before;
    return (a + b) / (a / left + b / right);
}

KeyCurve::Value KeyCurve::At(float time) const {
    if (keys_.empty())
        return {};
    auto next =
        std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, auto& k) { return t < k.time; });
    if (next == keys_.begin())
        return keys_.front().value;
    if (next == keys_.end())
        return keys_.back().value;
    const Key &a = next[-1], &b = next[0];
    const Key* before = next - 1 == keys_.begin() ? nullptr : &next[-2];
    const Key* after = next + 1 == keys_.end() ? nullptr : &next[1];
    // `a` is at or before `time` and `b` strictly after it, so `span` is above 0 even where keys
    // share a moment.
    const float span = b.time - a.time, u = (time - a.time) / span;
    Value result;
    for (std::size_t i = 0; i < result.size(); ++i) {
        const float rise = (b.value[i] - a.value[i]) / span;
        float start = 0, end = 0; // at rest at the ends
        if (before && a.time > before->time) {
            const float left = a.time - before->time;
            start = Slope(left, span, (a.value[i] - before->value[i]) / left, rise);
        }
        if (after && after->time > b.time) {
            const float right = after->time - b.time;
            end = Slope(span, right, rise, (after->value[i] - b.value[i]) / right);
        }
        const float u2 = u * u, u3 = u2 * u;
        // Cubic Hermite form. The slopes are per unit of time while `u` runs from 0 to 1, hence
        // the factor `span`.
        result[i] = (2 * u3 - 3 * u2 + 1) * a.value[i] + (3 * u2 - 2 * u3) * b.value[i] +
                    ((u3 - 2 * u2 + u) * start + (u3 - u2) * end) * span;
    }
    return result;
}

KeyCurve::Value KeyCurve::Step(float time) const {
    if (keys_.empty())
        return {};
    auto next =
        std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, auto& k) { return t < k.time; });
    // Of several keys at the same moment the last one counts.
    return next == keys_.begin() ? keys_.front().value : next[-1].value;
}

} // namespace rt
