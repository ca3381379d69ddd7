/*
 * Drives a state machine built from a controller and writes its result to the object. Setters and
 * getters reach the machine through Running, which builds it on first use and again when the
 * controller changes. Bools, ints and triggers are all kept as floats. Advance moves the machine,
 * which may raise events, and writes only if the component and the machine are still in use after
 * them.
 */
#include "runtime/animation/animation_system.hpp"
#include "runtime/animation/machine.hpp"
#include "runtime/text/log.hpp"

#include <set>

namespace rt {

REGISTER_COMPONENT(Animator)

Animator::~Animator() = default;

void Animator::OnEnable() {
    // There may be no machine yet when the component is first enabled; one that exists starts
    // over.
    if (machine_)
        machine_->Restart();
    World::Current().Use<AnimationSystem>().Add(*this);
}

void Animator::OnDisable() {
    World::Current().Use<AnimationSystem>().Remove(*this);
}

Machine* Animator::Running() const {
    const Controller* wanted = controller.Get();
    // Controllers are compared by address. The old machine is marked because Advance may still
    // hold it while a handler switches controllers; its parameter values don't carry over.
    if (!machine_ || &machine_->controller != wanted) {
        if (machine_)
            machine_->replaced = true;
        machine_ = wanted ? std::make_shared<Machine>(*wanted) : nullptr;
    }
    return machine_.get();
}

void Animator::Advance(float seconds) {
    if (!Running())
        return;
    const auto machine = machine_; // a handler may take this component away
    const Ref<Component> self = this;
    machine->Advance(self, seconds * speed);
    // Events can destroy or disable this component or swap the controller, and an outdated machine
    // must not write over the object. self is tested first, since members can't be read once the
    // component is gone.
    if (self && ActiveAndEnabled() && !machine->replaced)
        machine->Write(*object);
}

float* Animator::Find(std::string_view parameter) const {
    Machine* machine = Running();
    const int found = machine ? machine->controller.FindParameter(parameter) : -1;
    if (found >= 0)
        return &machine->parameters[static_cast<std::size_t>(found)];
    // Warns once for each pair of controller and parameter, as callers may ask every frame.
    static std::set<std::string> told;
    if (machine && told.insert(machine->controller.name + "/" + std::string(parameter)).second)
        Log::Warning("controllers/{}.json has no parameter \"{}\"", machine->controller.name, parameter);
    return nullptr;
}

void Animator::SetFloat(std::string_view parameter, float value) {
    if (float* found = Find(parameter))
        *found = value;
}
void Animator::SetBool(std::string_view parameter, bool value) {
    SetFloat(parameter, value ? 1 : 0);
}
void Animator::SetInt(std::string_view parameter, int value) {
    SetFloat(parameter, static_cast<float>(value));
}
void Animator::SetTrigger(std::string_view parameter) {
    SetFloat(parameter, 1);
}
void Animator::ResetTrigger(std::string_view parameter) {
    SetFloat(parameter, 0);
}

float Animator::GetFloat(std::string_view parameter) const {
    const float* found = Find(parameter);
    return found ? *found : 0;
}
bool Animator::GetBool(std::string_view parameter) const {
    return GetFloat(parameter) != 0;
}
// Cuts off the fraction: 2.9 gives 2.
int Animator::GetInt(std::string_view parameter) const {
    return static_cast<int>(GetFloat(parameter));
}
bool Animator::Has(std::string_view parameter) const {
    const Machine* machine = Running();
    return machine && machine->controller.FindParameter(parameter) >= 0;
}

// The layer's state in play; none when there is no such layer.
static const PlayingState* Now(const Machine* machine, int layer) {
    // Tested before the cast, which would turn layer -1 into a huge index.
    if (!machine || layer < 0 || static_cast<std::size_t>(layer) >= machine->layers.size())
        return nullptr;
    return &machine->layers[static_cast<std::size_t>(layer)].now;
}

void Animator::Play(std::string_view state, int layer, float normalisedTime) {
    Machine* machine = Running();
    if (!Now(machine, layer))
        return;
    const auto& states = machine->controller.layers[static_cast<std::size_t>(layer)].states;
    // The first state of that name wins; an unknown one leaves the layer as it is.
    for (std::size_t i = 0; i < states.size(); ++i)
        if (states[i].name == state)
            return machine->Enter(static_cast<std::size_t>(layer), static_cast<int>(i),
                                  static_cast<double>(normalisedTime), 0);
    Log::Warning("controllers/{}.json has no state \"{}\"", machine->controller.name, state);
}

const std::string& Animator::State(int layer) const {
    static const std::string none;
    const PlayingState* now = Now(Running(), layer);
    return now ? now->State().name : none;
}
bool Animator::StateTagIs(std::string_view tag, int layer) const {
    const PlayingState* now = Now(Running(), layer);
    return now && now->State().tag == tag;
}
bool Animator::InTransition(int layer) const {
    // The call to Running comes first, as it may build or replace machine_; Now then makes sure
    // that the layer exists.
    return Now(Running(), layer) && machine_->layers[static_cast<std::size_t>(layer)].blended < 1;
}
float Animator::NormalisedTime(int layer) const {
    const PlayingState* now = Now(Running(), layer);
    return now ? static_cast<float>(now->Rounds()) : 0;
}
int Animator::PlayingClips(int layer) const {
    const PlayingState* now = Now(Running(), layer);
    return now ? now->Playing() : 0;
}
float Animator::ClipLength(int layer) const {
    const PlayingState* now = Now(Running(), layer);
    return now && now->Main() ? now->Main()->length : 0;
}

void Animator::SetController(const std::string& name) {
    controller.name = name;
    // Marks the machine for an Advance that may be running it. Dropping it makes the next Running
    // build a new one, even for the same name.
    if (machine_)
        machine_->replaced = true;
    machine_ = nullptr;
}
void Animator::Rebind() {
    if (machine_)
        machine_->puppet.Rebind();
}

} // namespace rt
