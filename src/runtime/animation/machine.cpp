/*
 * Plays the layers of a controller and writes the result to an object. Advance moves each layer
 * through its clip in steps that stop at events and exit moments, taking transitions and raising
 * events on the way; Write then lays the layers over each other, from the lowest up. The layers
 * share one list of parameters, so a trigger used up by a lower layer is gone for those above. The
 * controller is held by reference and must outlive the machine.
 */
#include "runtime/animation/machine.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

// Changes of state within one frame; more wait for the next one, so that states in a circle can't hang the
// game.
static constexpr int kMostChanges = 64;

// Parameters come before Restart, because entering a state already reads them for its speed and
// mix.
Machine::Machine(const Controller& c) : controller(c), layers(c.layers.size()) {
    for (const auto& parameter : c.parameters)
        parameters.push_back(parameter.start);
    Restart();
}

void Machine::Restart() {
    for (std::size_t i = 0; i < layers.size(); ++i) {
        layers[i] = {};
        Enter(i, 0, 0, 0);
    }
}

void Machine::Enter(std::size_t index, int state, double rounds, float blend) {
    PlayedLayer& layer = layers[index];
    if (blend > 0) {
        // Has to happen before `now` changes. It goes through a separate pose because Seen still
        // reads `layer.from` when a blend is cut short by the next.
        Pose seen;
        layer.fromWeight = Seen(layer, seen);
        layer.from = seen;
    }
    layer.blended = blend > 0 ? 0 : 1;
    layer.blendSeconds = blend;
    layer.share = layer.blended;
    layer.now.Enter(controller.layers[index].states[static_cast<std::size_t>(state)], rounds);
    // Played backwards, a state begins at the end of its clip. The speed is known only once the
    // state is entered, hence the second Enter.
    if (rounds == 0 && SpeedOf(layer.now) < 0)
        layer.now.Enter(layer.now.State(), 1);
    Mix(layer.now);
}

void Machine::Mix(PlayingState& state) const {
    const int by = state.State().mixBy;
    state.Mix(by < 0 ? 0 : parameters[static_cast<std::size_t>(by)]);
}

float Machine::SpeedOf(const PlayingState& state) const {
    const int by = state.State().speedBy;
    return by < 0 ? state.State().speed : parameters[static_cast<std::size_t>(by)];
}

bool Machine::Met(const Controller::Condition& condition) const {
    const float value = parameters[static_cast<std::size_t>(condition.parameter)];
    switch (condition.test) {
    case Controller::Condition::Test::Equal:
        return value == condition.value;
    case Controller::Condition::Test::Differs:
        return value != condition.value;
    case Controller::Condition::Test::Less:
        return value < condition.value;
    case Controller::Condition::Test::More:
        return value > condition.value;
    }
    return false;
}

// Played backwards, a clip begins at its end.
static double ExitMoment(const Controller::Transition& t, float speed) {
    // An exit of 0.25 lies at 0.75 when played backwards, and an exit of 1 at 0.
    return speed < 0 ? 1 - static_cast<double>(t.exit) : static_cast<double>(t.exit);
}

bool Machine::Holds(const Controller::Transition& t, std::size_t index) const {
    const PlayingState& now = layers[index].now;
    // Otherwise a transition in `any` whose conditions stay true would restart its own target over
    // and over. A trigger or an exit moment limits that, so these may lead back.
    if (&controller.layers[index].states[static_cast<std::size_t>(t.to)] == &now.State() && !t.triggered &&
        t.exit < 0)
        return false;
    if (t.exit >= 0 &&
        (SpeedOf(now) < 0 ? now.Rounds() > ExitMoment(t, -1) : now.Rounds() < ExitMoment(t, 1)))
        return false;
    return std::all_of(t.when.begin(), t.when.end(), [&](auto& c) { return Met(c); });
}

// The first that holds wins, so order in the file is priority, with `any` ahead of the state's own
// unless the state is locked.
const Controller::Transition* Machine::Choose(std::size_t index) const {
    const auto& state = layers[index].now.State();
    if (!state.locked)
        for (const auto& transition : controller.layers[index].any)
            if (Holds(transition, index))
                return &transition;
    for (const auto& transition : state.transitions)
        if (Holds(transition, index))
            return &transition;
    return nullptr;
}

void Machine::Advance(const Ref<Component>& animator, float seconds) {
    for (std::size_t i = 0; i < layers.size(); ++i) {
        const float before = layers[i].blended;
        if (!AdvanceLayer(animator, i, static_cast<double>(seconds)))
            return;
        PlayedLayer& layer = layers[i];
        const float start = layer.blended < before ? 0 : before; // a new blend began
        // Share of the remaining way, since fields are moved on from where the last frame left
        // them: from 0.2 to 0.6 it is 0.4 / 0.8 = 0.5.
        layer.share = layer.blended >= 1 ? 1 : (layer.blended - start) / (1 - start);
    }
}

bool Machine::AdvanceLayer(const Ref<Component>& animator, std::size_t index, double seconds) {
    double left = seconds;
    for (int changes = 0;;) {
        PlayedLayer& layer = layers[index];
        // Transitions take no time and are tried before each step, also when no time is left, so
        // an exit reached exactly at the end of a frame still counts. Past the limit the rest of
        // the time is played without changes.
        if (const auto* t = changes < kMostChanges ? Choose(index) : nullptr) {
            for (const auto& condition : t->when)
                if (controller.parameters[static_cast<std::size_t>(condition.parameter)].trigger)
                    parameters[static_cast<std::size_t>(condition.parameter)] = 0;
            // Write knows only the state that is playing at the end of the frame, so the old
            // clip's fields must be written before it is left.
            if (const Clip* clip = layer.now.Main(); clip && !clip->fields.empty()) {
                Object& object = *animator->object;
                puppet.Look(object);
                puppet.WriteFields(object, *clip, layer.now.Rounds(), 1); // where it ends, it stays
            }
            Enter(index, t->to, 0, t->blend);
            ++changes;
            continue;
        }
        Mix(layer.now);
        const float speed = SpeedOf(layer.now);
        const double rate = layer.now.RoundsPerSecond() * static_cast<double>(speed);
        if (left <= 0 || rate == 0)
            break;

        // On to the next moment at which anything can happen.
        const double from = layer.now.Rounds(), to = from + rate * left;
        double until = to;
        const Clip* clip = layer.now.Main();
        if (clip)
            until = clip->NextEvents(from, until, layer.now.entered);
        // The nearest exit cuts the step short. From 0.25 at 2 rounds a second with 0.5 seconds
        // left, `to` is 1.25; an exit at 1 stops there after 0.375 seconds and leaves 0.125. Exits
        // at `from` itself don't count, or the step would have no length.
        for (const auto* list : {&controller.layers[index].any, &layer.now.State().transitions})
            for (const auto& t : *list)
                if (const double exit = ExitMoment(t, speed);
                    t.exit >= 0 && (rate > 0 ? exit > from && exit < until : exit < from && exit > until))
                    until = exit;
        // Taking `left` as it is for a full step makes the rest exactly 0, without rounding
        // errors.
        const double passed = until == to ? left : (until - from) / rate;
        const bool entered = layer.now.entered;
        layer.now.Advance(passed * static_cast<double>(speed), until);
        // Blends run in seconds, whatever the state's speed. Enter sets `blended` below 1 only
        // along with a `blendSeconds` above 0, so the division holds.
        if (layer.blended < 1)
            layer.blended = std::min(1.0f, layer.blended + static_cast<float>(passed) / layer.blendSeconds);
        left -= passed;

        bool stays = true;
        if (clip && (until != from || entered))
            clip->EachEventAt(until, rate < 0, until == from, [&](const ClipEvent& event) {
                // After a handler has ended the play no further event is raised. `replaced` is
                // read after the handler returns, so the machine must still exist then.
                stays = stays && RaiseEvent(animator, event) && !replaced;
            });
        if (!stays)
            return false;
    }
    return true;
}

float Machine::Seen(const PlayedLayer& layer, Pose& pose) const {
    // A state without frames has weight 0 and lets the layers below through.
    const float to = layer.now.Main() && !layer.now.Main()->frames.empty() ? 1 : 0;
    layer.now.Sample(pose);
    if (layer.blended >= 1)
        return to;
    // Fading out keeps the old pose while its weight sinks: from 1 to 0 at a quarter of the blend
    // it is 0.75. Fading in from nothing takes the new pose unmixed, as the old one was never
    // seen.
    if (to == 0)
        pose = layer.from;
    else if (layer.fromWeight > 0)
        pose = Blend(layer.from, pose, layer.blended);
    return layer.fromWeight + (to - layer.fromWeight) * layer.blended;
}

void Machine::Write(Object& object) {
    puppet.Look(object);
    if (puppet.HasBones()) {
        Pose pose;
        // The weight of the lowest layer is ignored, as there is nothing below to show through.
        Seen(layers[0], pose);
        for (std::size_t i = 1; i < layers.size(); ++i) {
            Pose above;
            const float weight = Seen(layers[i], above);
            if (weight <= 0)
                continue;
            const Pose mixed = Blend(pose, above, weight);
            const auto& bones = controller.layers[i].bones;
            for (std::size_t bone = 0; bone < BoneCount; ++bone)
                if (bones[bone])
                    pose.rotation[bone] = mixed.rotation[bone];
            if (bones[Hips])
                pose.hips = mixed.hips;
        }
        puppet.WritePose(pose);
    }
    // Fields are written even for an object without bones. Higher layers come later and so act on
    // what the lower ones wrote.
    for (const PlayedLayer& layer : layers)
        if (const Clip* clip = layer.now.Main())
            puppet.WriteFields(object, *clip, layer.now.Rounds(), layer.share);
}

} // namespace rt
