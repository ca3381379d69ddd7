/*
 * Runs the frame and sets up and takes down the one world. Frame() moves time on, delivers what
 * came from outside, then leads components, systems and routines through input, physics, movement,
 * animation, layout and drawing in a fixed order; marked objects and scene changes follow at the
 * end. Calls to systems go through ForSystems(), which logs an exception and goes on with the next
 * system, so one failure doesn't end the frame.
 */
#include "runtime/scene/lifecycle.hpp"

#include "runtime/input/input.hpp"
#include "runtime/services/answers.hpp"
#include "runtime/services/notifications.hpp"

#include <algorithm>

namespace rt {
namespace {

World* current = nullptr;

constexpr int kMostSteps = 10; // physics steps a frame; after a long halt the rest of the time is let go

template<class F> void ForSystems(World::State& state, F&& call) {
    for (std::size_t i = 0; i < state.systems.size(); ++i) { // a call may bring up further ones
        try {
            call(*state.systems[i].second);
        } catch (...) {
            Log::Exception(state.systems[i].first.name());
        }
    }
}

template<class F> void ForShown(World::State& state, const char* name, F&& call) {
    for (std::size_t type = 0; type < state.byType.size(); ++type)
        for (std::size_t i = 0; i < state.byType[type].size(); ++i) {
            Component& c = *state.byType[type][i];
            if (c.ActiveAndEnabled())
                Lifecycle::Guard(c, name, [&] { call(c); });
        }
}

} // namespace

World::World() : state_(std::make_unique<State>(time)) {
    // Throws before `current` is touched, so the first world stays in charge.
    if (current)
        throw std::logic_error("a world exists already");
    current = this;
    state_->scenes.push_back(std::make_unique<Scene>());
    state_->active = state_->scenes.back().get();
    state_->templates.templates_ = true;
}

// Scenes are unloaded while the systems still stand, so callbacks can use them. Systems then go
// last come, first gone: one that another's constructor asked for was kept earlier and so outlives
// it. `current` is cleared at the very end, so World::Current() answers throughout.
World::~World() {
    for (auto& change : std::exchange(state_->changes, {}))
        if (change.scene) // loaded, and still waiting to be shown
            state_->scenes.push_back(std::move(change.scene));
    for (auto& scene : state_->scenes)
        Lifecycle::Unload(*scene);
    Lifecycle::Unload(state_->kept);
    Lifecycle::Unload(state_->templates);
    Lifecycle::DestroyMarked();
    Lifecycle::FreeGone();
    while (!state_->systems.empty())
        state_->systems.pop_back();
    DropAnswers();
    Notifications::CancelAll();
    state_.reset();
    current = nullptr;
}

World& World::Current() {
    if (!current)
        throw std::logic_error("there is no world");
    return *current;
}
bool World::Exists() {
    return current != nullptr;
}

System* World::Find(std::type_index type) const {
    for (auto& [key, system] : state_->systems)
        if (key == type)
            return system.get();
    return nullptr;
}
System& World::Keep(std::type_index type, std::unique_ptr<System> system) {
    // The system already kept wins; the new one is destroyed on return.
    if (System* found = Find(type)) // its constructor may have asked for it again
        return *found;
    state_->systems.emplace_back(type, std::move(system));
    return *state_->systems.back().second;
}

void World::Frame(float dt) {
    State& state = *state_;
    ++time.frame;
    time.unscaledDelta = dt;
    time.delta = dt * time.scale;
    time.unscaledNow += dt;
    time.now += time.delta;

    Lifecycle::ChangeScenes(); // asked for between two frames
    DeliverAnswers(dt);
    Notifications::Deliver();
    Input::NextFrame();
    ForSystems(state, [](System& s) { s.OnInput(); });
    Lifecycle::RunStarts();

    if (time.autoPhysics) {
        // At a step of 0.02 s, a frame of 0.05 s gives two steps and leaves 0.01 s for the next
        // frame; one of 3 s is cut to 0.2 s, ten steps. The 1e-6 below keeps a step from slipping
        // a frame when rounding leaves the debt a hair short.
        state.physicsDebt = std::min(state.physicsDebt + time.delta, double(kMostSteps) * time.physicsStep);
        while (state.physicsDebt + 1e-6 >= time.physicsStep) {
            state.physicsDebt -= time.physicsStep;
            StepPhysics(time.physicsStep);
        }
    }
    // Components that came up during physics get their start before OnMove and OnUpdate.
    Lifecycle::RunStarts();
    ForSystems(state, [&](System& s) { s.OnMove(time.delta); });
    Lifecycle::Call(state.updates, &Component::OnUpdate, "OnUpdate");
    state.calls.RunDue();
    state.routines.WakeForFrame();
    ForSystems(state, [&](System& s) { s.OnAnimate(time.delta); });
    Lifecycle::Call(state.lateUpdates, &Component::OnLateUpdate, "OnLateUpdate");
    ForSystems(state, [](System& s) { s.OnLayout(); });
    Lifecycle::Call(state.guis, &Component::OnGui, "OnGui");
    ForSystems(state, [](System& s) { s.OnDraw(); });
    state.routines.WakeForFrameEnd();

    Lifecycle::DestroyMarked();
    Lifecycle::ChangeScenes();
    Lifecycle::FreeGone();
}

// Leaves physicsDebt alone, so a step called by hand comes on top of those that Frame() makes.
void World::StepPhysics(float step) {
    Lifecycle::RunStarts();
    Lifecycle::Call(state_->physicsSteps, &Component::OnPhysicsStep, "OnPhysicsStep");
    ForSystems(*state_, [&](System& s) { s.OnPhysicsStep(step); });
    state_->routines.WakeForPhysics();
}

void World::Pause(bool paused) {
    ForShown(*state_, "OnPause", [&](Component& c) { c.OnPause(paused); });
}
void World::Focus(bool focused) {
    ForShown(*state_, "OnFocus", [&](Component& c) { c.OnFocus(focused); });
}
void World::Quit() {
    // Set before the callbacks, so Quitting() is true inside them and a further Quit() from one
    // returns at once.
    if (std::exchange(state_->quitting, true))
        return;
    ForShown(*state_, "OnQuit", [](Component& c) { c.OnQuit(); });
    ForSystems(*state_, [](System& s) { s.OnQuit(); });
}
bool World::Quitting() const {
    return state_->quitting;
}

} // namespace rt
