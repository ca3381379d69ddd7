/*
 * Keeps the clocks of one controller state and chooses the one or two clips that play at a
 * parameter's value. Enter sets both clocks, Mix picks clips and rates, Advance moves the clocks
 * and Sample reads the pose. Mix must follow Enter before the others, since Enter leaves the
 * earlier state's clips and rates in place.
 */
#include "runtime/animation/playing_state.hpp"

#include <algorithm>

namespace rt {

void PlayingState::Enter(const Controller::State& state, double rounds) {
    state_ = &state;
    rounds_ = still_ = rounds;
    entered = true;
    walks_ = state.clips.size() > 1 &&
             std::any_of(state.clips.begin(), state.clips.end(), [](auto& c) { return c.clip->speed > 0; });
}

void PlayingState::Mix(float value) {
    first_ = second_ = main_ = nullptr;
    share_ = 0;
    rate_ = stillRate_ = 1;
    const auto& clips = state_->clips;
    if (clips.empty())
        return;
    auto next = std::find_if(clips.begin(), clips.end(), [&](auto& c) { return c.value > value; });
    if (clips.size() == 1 || next == clips.begin()) {
        first_ = clips.front().clip;
    } else if (next == clips.end()) {
        first_ = clips.back().clip;
    } else {
        // Needs the clips in rising order of value: between clips at 2 and 6, a value of 3 gives a
        // share of 0.25. Exactly on a clip's value the share is 0 and that clip plays alone.
        first_ = next[-1].clip;
        share_ = (value - next[-1].value) / (next->value - next[-1].value);
        if (share_ > 0)
            second_ = next->clip;
    }
    main_ = share_ > 0.5f ? second_ : first_;

    const Clip &a = *first_, &b = second_ ? *second_ : a;
    const float length = a.length * (1 - share_) + b.length * share_;
    rate_ = 1 / length;
    if (!walks_)
        return;
    const float speed = a.speed * (1 - share_) + b.speed * share_;
    // Ground covered in one round. Speeds 1 and 3 with lengths 1.2 and 0.8 at share 0.5 give
    // stride 1.8 and speed 2, so 1.11 rounds a second. A clip of speed 0 adds nothing to either.
    const float stride = a.speed * a.length * (1 - share_) + b.speed * b.length * share_;
    if (speed > 0)
        rate_ = speed / stride;
    else
        rounds_ = 0; // the next walk begins with its first step
    if (clips.size() > 1 && next == clips.end() && first_->speed > 0 && clips.back().value > 0)
        rate_ *= value / clips.back().value; // faster than the fastest clip
    stillRate_ = 1 / (a.speed <= 0 ? a.length : b.length);
}

void PlayingState::Advance(double seconds, double rounds) {
    const bool still = main_ && OwnClock(*main_);
    rounds_ = still ? rounds_ + seconds * rate_ : rounds;
    still_ = still ? rounds : still_ + seconds * stillRate_;
    entered = false;
}

void PlayingState::Sample(Pose& pose) const {
    if (!first_)
        return;
    first_->Sample(ClockOf(*first_), pose);
    if (second_) {
        Pose other;
        second_->Sample(ClockOf(*second_), other);
        pose = Blend(pose, other, share_);
    }
}

} // namespace rt
