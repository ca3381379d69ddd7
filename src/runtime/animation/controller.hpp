// A state machine as its file describes it; nothing here changes in play.
#pragma once

#include "runtime/animation/clip.hpp"

#include <bitset>

namespace rt {

struct Controller {
    struct Parameter {
        std::string name;
        float start = 0;
        bool trigger = false;
    };

    struct Condition {
        enum class Test { Equal, Differs, Less, More };
        int parameter = 0;
        Test test = Test::Differs;
        float value = 0;
    };

    struct Transition {
        int to = 0;
        std::vector<Condition> when; // all of them
        float exit = -1;             // after that many rounds of the clip; below 0 at any time
        float blend = 0.15f;         // seconds
        bool triggered = false;      // only such a one leads from a state to itself
    };

    struct ClipAt {
        const Clip* clip; // may be none
        float value;
    };

    struct State {
        std::string name, tag;
        std::vector<ClipAt> clips; // one, or several that `mixBy` mixes, by rising value
        int mixBy = -1;
        float speed = 1;
        int speedBy = -1;
        bool locked = false; // left by its own transitions only
        std::vector<Transition> transitions;
    };

    struct Layer {
        std::bitset<BoneCount> bones;
        std::vector<State> states; // the first is where it begins
        std::vector<Transition> any;
    };

    std::string name;
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;

    int FindParameter(std::string_view parameter) const;
};

} // namespace rt
