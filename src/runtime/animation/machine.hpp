// A controller in play for one animated object.
#pragma once

#include "runtime/animation/playing_state.hpp"
#include "runtime/animation/puppet.hpp"

namespace rt {

class Machine {
public:
    explicit Machine(const Controller& controller);

    const Controller& controller;
    std::vector<float> parameters; // in the controller's order
    Puppet puppet;

    void Restart(); // every layer in its first state; parameters stay
    void Enter(std::size_t layer, int state, double rounds, float blend);
    // Plays on by that time. Ends early when a handler of an event switches the animator off or gives it
    // another controller.
    void Advance(const Ref<Component>& animator, float seconds);
    void Write(Object& object); // the pose and the moved fields

    struct PlayedLayer {
        PlayingState now;
        Pose from;            // what was seen when the blend began
        float fromWeight = 0; // 0: the layer let the others be seen
        float blended = 1;    // 0 to 1
        float blendSeconds = 0;
        float share = 1; // of the way to the state's values that this frame goes
    };
    std::vector<PlayedLayer> layers;
    bool replaced = false; // the animator plays another machine now

private:
    const Controller::Transition* Choose(std::size_t layer) const;
    bool Holds(const Controller::Transition& transition, std::size_t layer) const;
    bool Met(const Controller::Condition& condition) const;
    float SpeedOf(const PlayingState& state) const;
    void Mix(PlayingState& state) const;
    bool AdvanceLayer(const Ref<Component>& animator, std::size_t layer, double seconds);
    float Seen(const PlayedLayer& layer, Pose& pose) const; // and how much of it
};

} // namespace rt
