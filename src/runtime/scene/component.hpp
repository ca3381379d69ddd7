// Behaviour of a scene object. Callbacks come in this order: OnCreate, OnEnable, (scene loaded), OnStart,
// then each frame OnPhysicsStep, OnUpdate, OnLateUpdate; at the end OnDisable, OnDestroy. An exception that
// leaves a callback is logged with the object's name and ends only that call.
#pragma once

#include "runtime/scene/describe.hpp"
#include "runtime/scene/routine.hpp"
#include "runtime/scene/signal.hpp"

#include <functional>
#include <string>

namespace rt {

class Object;
class Collider;
struct ComponentType;

class Component : public Entity {
public:
    // Creation and start run by rising order number, ties by scene order. Hide it in the type: a location's
    // restore comes before everything it restores.
    static constexpr int order = 0;

    Object* object = nullptr; // lives at least as long as this component

    const ComponentType& Type() const { return *type_; }
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled); // runs OnEnable or OnDisable before it returns
    bool ActiveAndEnabled() const;

    virtual void OnCreate() {} // inside the create call; for an inactive object at its first activation
    virtual void OnEnable() {}
    virtual void OnStart() {} // once, before the first physics or frame step; the creator has set the fields
    virtual void OnPhysicsStep() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnPause(bool paused) { (void)paused; } // the app goes to the background, or comes back
    virtual void OnFocus(bool focused) { (void)focused; }
    virtual void OnQuit() {}
    virtual void OnGui() {} // immediate-mode screens, after drawing
    // The other volume and, through it, the other object. Raised on the components of both objects,
    // disabled ones too: to end the reports, switch off the volume.
    virtual void OnTriggerEnter(Collider& other) { (void)other; }
    virtual void OnTriggerStay(Collider& other) { (void)other; }
    virtual void OnTriggerExit(Collider& other) { (void)other; }

    // Runs to its first wait at once. Ends when the object is deactivated or destroyed, not when this
    // component is merely disabled. On an inactive object nothing starts and the handle is none.
    RoutineHandle StartRoutine(Routine routine);
    void StopAllRoutines();

    // Game time; several calls may be pending; they survive deactivation and end with the component. A call
    // after 0 s comes in the next frame. By name, the method must stand in DESCRIBE, and an override is the
    // one called.
    void CallLater(const char* method, float seconds);
    void CallLater(std::function<void()> call, float seconds);
    void CallEvery(const char* method, float firstAfter, float every);
    void CancelCalls(const char* method = nullptr); // null: all of this component

    DESCRIBE(Component, ())

private:
    friend class Object;
    friend class World;
    friend class Lifecycle;
    friend class RoutineList;
    friend class CallList;
    const ComponentType* type_ = nullptr;
    int routines_ = 0, calls_ = 0; // still running; spares a search when there are none
    bool enabled_ = true;
    bool created_ = false; // OnCreate has run
    bool shown_ = false;   // OnEnable has run, OnDisable not yet
    bool started_ = false;
    bool queued_ = false; // waits for OnStart
    bool dying_ = false;  // destroyed, but here until the frame ends
    bool gone_ = false;   // callbacks are over; only its memory is left
};

// A registered type of component.
struct ComponentType {
    Record record;
    int index = 0; // dense, from 0
    int order = 0;
    bool steps = false, updates = false, lateUpdates = false, gui = false; // overrides the callback
    Component* (*make)() = nullptr;
    void* (*self)(Component&) = nullptr; // the address that the record's fields take

    static const ComponentType* Find(std::string_view name);
    static const ComponentType& Add(ComponentType type); // a second type of one name ends the program
};

namespace detail {

template<class T> const ComponentType& MakeType() {
    ComponentType type;
    type.record = RecordOf<T>();
    type.order = T::order;
    using Callback = void (Component::*)();
    type.steps = !std::is_same_v<decltype(&T::OnPhysicsStep), Callback>;
    type.updates = !std::is_same_v<decltype(&T::OnUpdate), Callback>;
    type.lateUpdates = !std::is_same_v<decltype(&T::OnLateUpdate), Callback>;
    type.gui = !std::is_same_v<decltype(&T::OnGui), Callback>;
    type.make = []() -> Component* { return new T; };
    type.self = [](Component& c) -> void* { return static_cast<T*>(&c); };
    return ComponentType::Add(std::move(type));
}

} // namespace detail

template<class T> const ComponentType& TypeOf() {
    static const ComponentType& type = detail::MakeType<T>();
    return type;
}

// Link the library as an OBJECT library, or the linker drops these registrations.
#define REGISTER_COMPONENT(T)                                                                                \
    [[maybe_unused]] static const ::rt::ComponentType& registered##T = ::rt::TypeOf<T>();

} // namespace rt
