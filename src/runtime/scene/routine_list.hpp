// Keeps the started routines and wakes them when their wait is over. Waiting ones cost nothing but those that
// ask for every frame.
#pragma once

#include "runtime/scene/world.hpp"

#include <memory>
#include <queue>
#include <unordered_map>
#include <vector>

namespace rt {

class RoutineList {
public:
    explicit RoutineList(const FrameTime& time) : time_(time) {}
    ~RoutineList();

    RoutineHandle Start(Component& owner, Routine routine); // runs to the first wait
    void StopAll(Component& owner);
    void Stop(RoutineHandle handle) { Stop(handle.id_); }
    void Pause(RoutineHandle handle);
    void Resume(RoutineHandle handle);
    bool Running(RoutineHandle handle) const;

    void WakeForFrame(); // next-frame, timed and conditional waits, the longest started first
    void WakeForPhysics() { WakeAll(physics_); }
    void WakeForFrameEnd() { WakeAll(frameEnd_); }

private:
    using Id = std::uint64_t; // in order of the starts
    struct Entry {
        Component* owner;
        std::vector<Routine::Handle> chain; // the started one, then each that the one before waits for
        bool onStack = false, stopped = false, paused = false, wokenWhilePaused = false;
    };
    struct Timer {
        double due;
        Id id;
        bool operator>(const Timer& other) const {
            return due != other.due ? due > other.due : id > other.id;
        }
    };
    using Timers = std::priority_queue<Timer, std::vector<Timer>, std::greater<>>;

    Entry* Find(Id id) const;
    void Stop(Id id);
    void End(Id id);
    void Wake(Id id);
    void Advance(Id id, Entry& entry);
    void File(Id id, Routine::promise_type& waiting);
    void WakeAll(std::vector<Id>& list);
    static void TakeDue(Timers& timers, double now, std::vector<Id>& due);

    const FrameTime& time_;
    std::unordered_map<Id, std::unique_ptr<Entry>> entries_;
    std::vector<Id> frame_, physics_, frameEnd_;
    Timers timers_, realTimers_;
    Id last_ = 0;
};

} // namespace rt
