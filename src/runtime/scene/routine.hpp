// Timed routines: coroutines that belong to a component and wait between their steps.
//
//   Routine Lamp::Flicker(float pause) {
//       for (;;) {
//           Toggle();
//           co_await Seconds{pause};
//       }
//   }
//   handle = StartRoutine(Flicker(0.2f));
//
// The compiler miscompiles some forms, so: co_await only as a statement of its own or to initialise a named
// variable, never in a condition; parameters by value; no capturing lambda as a coroutine; a wait with a
// closure that holds copies gets a name first (`Until ready{...}; co_await ready;`).
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <utility>

namespace rt {

class Component;

struct Seconds {
    float seconds; // game time
};
struct RealSeconds {
    float seconds; // unaffected by the time scale
};
struct NextFrame {};
struct EndOfFrame {}; // after drawing, also when nothing is drawn
struct PhysicsStep {};
struct Until {
    std::function<bool()> ready; // asked once a frame, first in the frame after the wait began
};

class [[nodiscard]] Routine {
public:
    enum class Wait { None, Frame, EndOfFrame, Physics, Time, RealTime, Predicate, Child };
    struct promise_type;
    struct ChildWait {
        promise_type* parent;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const;
    };
    struct promise_type {
        Wait wait = Wait::None;
        float seconds = 0;
        std::function<bool()> ready;
        std::coroutine_handle<promise_type> child; // owned: the routine this one waits for
        std::exception_ptr failure, childFailure;

        promise_type() = default;
        ~promise_type() {
            if (child)
                child.destroy();
        }
        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }

        std::suspend_always await_transform(Seconds w) { return Set(Wait::Time, w.seconds); }
        std::suspend_always await_transform(RealSeconds w) { return Set(Wait::RealTime, w.seconds); }
        std::suspend_always await_transform(NextFrame) { return Set(Wait::Frame); }
        std::suspend_always await_transform(EndOfFrame) { return Set(Wait::EndOfFrame); }
        std::suspend_always await_transform(PhysicsStep) { return Set(Wait::Physics); }
        std::suspend_always await_transform(const Until& w) {
            ready = w.ready;
            return Set(Wait::Predicate);
        }
        // Runs the other routine to its end, then goes on. Its exception comes out of the co_await.
        ChildWait await_transform(Routine routine) {
            child = std::exchange(routine.handle_, {});
            Set(Wait::Child);
            return {this};
        }

    private:
        std::suspend_always Set(Wait kind, float s = 0) {
            wait = kind;
            seconds = s;
            return {};
        }
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine() {
        if (handle_)
            handle_.destroy();
    }
    Handle Release() { return std::exchange(handle_, {}); }

private:
    explicit Routine(Handle handle) : handle_(handle) {}
    Handle handle_;
};

inline void Routine::ChildWait::await_resume() const {
    if (parent->childFailure)
        std::rethrow_exception(std::exchange(parent->childFailure, nullptr));
}

// Names a started routine. Stopping one that has ended, or none, does nothing.
class RoutineHandle {
public:
    bool Running() const; // started and neither ended nor paused
    explicit operator bool() const { return id_ != 0; }
    bool operator==(const RoutineHandle&) const = default;
    void Stop();
    void Pause();  // keeps its place
    void Resume(); // goes on where it was paused, at once when its wait is over

private:
    friend class RoutineList;
    std::uint64_t id_ = 0;
};

} // namespace rt
