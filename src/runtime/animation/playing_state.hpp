// A state of a controller in play: its clocks, and its clips mixed.
#pragma once

#include "runtime/animation/controller.hpp"

namespace rt {

// Clips that walk share one clock, so that their feet keep step while they mix; the others of a mix have
// another.
class PlayingState {
public:
    void Enter(const Controller::State& state, double rounds);
    const Controller::State& State() const { return *state_; }

    // The parameter that mixes decides anew which clips are heard and how fast they go.
    void Mix(float value);
    const Clip* Main() const {
        return main_;
    } // the one heard most: it gives time, length and events; may be none
    double Rounds() const { return main_ && OwnClock(*main_) ? still_ : rounds_; }
    double RoundsPerSecond() const { return main_ && OwnClock(*main_) ? stillRate_ : rate_; }
    // Moves both clocks by that time; the main clip's comes to stand exactly at `rounds`.
    void Advance(double seconds, double rounds);

    int Playing() const { return !first_ ? 0 : second_ ? 2 : 1; }
    void Sample(Pose& pose) const;
    bool entered = false; // nothing of it was played yet

private:
    bool OwnClock(const Clip& clip) const { return walks_ && clip.speed <= 0; }
    double ClockOf(const Clip& clip) const { return OwnClock(clip) ? still_ : rounds_; }

    const Controller::State* state_ = nullptr;
    const Clip *first_ = nullptr, *second_ = nullptr, *main_ = nullptr;
    float share_ = 0; // of the second
    bool walks_ = false;
    double rounds_ = 0, still_ = 0;
    double rate_ = 1, stillRate_ = 1;
};

} // namespace rt
