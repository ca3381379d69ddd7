// One movement as it is played: poses ready to mix, fields of objects, events.
#pragma once

#include "runtime/animation/key_curve.hpp"
#include "runtime/animation/pose.hpp"
#include "runtime/scene/describe.hpp"

namespace rt {

struct ClipEvent {
    double round; // when, from 0 at the start to 1 at the end
    std::string call;
    Argument argument;
};

struct FieldTrack {
    std::string path; // "Flame:Light.intensity", from the animated object
    KeyCurve curve;
};

struct Clip {
    std::string name;
    float length = 1; // seconds
    bool loop = false;
    float speed = 0;          // metres a second at which the feet don't slide; 0 for what stays in its place
    std::vector<Pose> frames; // evenly spread from start to end; none when it moves no bones
    std::vector<FieldTrack> fields;
    std::vector<ClipEvent> events; // by time

    float SecondsAt(double rounds) const; // within the clip; the end holds when it doesn't loop
    void Sample(double rounds, Pose& pose) const;

    // Rounds count on over the loops. The next moment with events on the way from `from` to `to`, either
    // direction; `from` itself belongs to the way only when `including`. `to` when there is none.
    double NextEvents(double from, double to, bool including) const;
    // The events of exactly that moment, in the order of the way. Where one round ends the next begins: a
    // clip that only starts there (`entered`) has no part in the round before.
    template<class F> void EachEventAt(double moment, bool back, bool entered, F&& call) const {
        for (bool ending : {!back, back})
            for (const ClipEvent& e : events)
                if ((ending ? e.round == 1 : e.round != 1) && Passes(e, moment) &&
                    !(entered && e.round == (back ? 0 : 1)))
                    call(e);
    }

private:
    bool Passes(const ClipEvent& event, double moment) const;
};

} // namespace rt
