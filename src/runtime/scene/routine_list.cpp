/*
 * Drives started routines from one wait to the next. Start runs a routine through Advance to its
 * first wait, File puts its id into the list or timer queue for that wait, and the WakeFor calls
 * take due ids out and send them through Wake back to Advance. The queues hold ids, not pointers,
 * so a stopped routine may leave its id behind and Wake simply finds nothing. The handle and
 * component methods at the end forward to the current world's list.
 */
#include "runtime/scene/routine_list.hpp"

#include "runtime/scene/lifecycle.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace rt {
namespace {

constexpr double kSlack = 1e-6; // frame times add up a little short of round numbers

} // namespace

RoutineList::~RoutineList() {
    // Destroying the first routine is enough, since each promise destroys the child it waits for.
    for (auto& [id, entry] : entries_)
        entry->chain.front().destroy();
}

RoutineList::Entry* RoutineList::Find(Id id) const {
    auto found = entries_.find(id);
    return found == entries_.end() ? nullptr : found->second.get();
}

RoutineHandle RoutineList::Start(Component& owner, Routine routine) {
    RoutineHandle handle;
    // From here the coroutine belongs to this function, which must store or destroy it.
    auto started = routine.Release();
    if (!started)
        return handle;
    // The routine has not run a single step yet, as it is created suspended. The caller gets an
    // empty handle.
    if (!owner.object || !owner.object->Active() || owner.gone_) {
        started.destroy();
        return handle;
    }
    const Id id = handle.id_ = ++last_;
    auto entry = std::make_unique<Entry>();
    entry->owner = &owner;
    entry->chain.push_back(started);
    Entry& kept = *entries_.emplace(id, std::move(entry)).first->second;
    // Counted before Advance, because a routine that never waits reaches End in there and is
    // counted down again. Its handle then names a routine that is already over.
    ++owner.routines_;
    Advance(id, kept);
    return handle;
}

void RoutineList::StopAll(Component& owner) {
    if (owner.routines_ == 0)
        return;
    // Ids are gathered first because Stop erases from the map being walked. The map has no order,
    // so sorting makes routines stop in the order they started.
    std::vector<Id> ids;
    for (auto& [id, entry] : entries_)
        if (entry->owner == &owner)
            ids.push_back(id);
    std::sort(ids.begin(), ids.end());
    for (Id id : ids)
        Stop(id);
}

void RoutineList::Stop(Id id) {
    Entry* entry = Find(id);
    if (!entry)
        return;
    // A coroutine must not be destroyed while it executes, for example when it stops itself.
    if (entry->onStack)
        entry->stopped = true; // it ends when it gives control back
    else
        End(id);
}

void RoutineList::End(Id id) {
    auto found = entries_.find(id);
    // The entry leaves the map before its coroutine is destroyed, so destructors of the routine's
    // locals can call Stop on the same handle and find nothing.
    auto entry = std::move(found->second);
    entries_.erase(found);
    --entry->owner->routines_;
    entry->chain.front().destroy(); // each routine owns the one it waits for
}

// The wait itself runs on: a timer that comes due meanwhile is only noted by Wake. A routine that
// pauses itself still runs to its next wait.
void RoutineList::Pause(RoutineHandle handle) {
    if (Entry* entry = Find(handle.id_))
        entry->paused = true;
}

void RoutineList::Resume(RoutineHandle handle) {
    Entry* entry = Find(handle.id_);
    if (!entry || !entry->paused)
        return;
    entry->paused = false;
    // If the wait is not over, the id is still queued and nothing more is needed.
    if (std::exchange(entry->wokenWhilePaused, false))
        Wake(handle.id_);
}

bool RoutineList::Running(RoutineHandle handle) const {
    const Entry* entry = Find(handle.id_);
    return entry && !entry->paused && !entry->stopped;
}

void RoutineList::Wake(Id id) {
    Entry* entry = Find(id);
    if (!entry || entry->onStack)
        return;
    if (entry->paused) {
        entry->wokenWhilePaused = true;
        return;
    }
    // The innermost routine of the chain is the one whose wait counts.
    auto& waiting = entry->chain.back().promise();
    if (waiting.wait == Routine::Wait::Predicate) {
        bool ready = false;
        entry->onStack = true; // the question may stop its own routine
        try {
            ready = waiting.ready();
        } catch (...) {
            Log::Exception(Lifecycle::Describe(*entry->owner) + ": a routine's condition");
            // A throwing condition ends the whole chain; the exception does not come out of the
            // co_await.
            entry->stopped = true;
        }
        entry->onStack = false;
        if (entry->stopped)
            return End(id);
        if (!ready) {
            // WakeAll has already emptied the list it walks, so the condition is asked again on
            // the next pass, not in this one.
            frame_.push_back(id);
            return;
        }
        // Frees whatever the closure holds before the routine goes on.
        waiting.ready = nullptr;
    }
    Advance(id, *entry);
}

// Resumes the innermost routine until one waits for something other than a child. When A waits for
// B, the chain grows from A to A, B and B starts at once; when B ends, the chain shrinks to A,
// which goes on in the same call.
void RoutineList::Advance(Id id, Entry& entry) {
    entry.onStack = true;
    for (;;) {
        auto running = entry.chain.back();
        running.resume();
        if (entry.stopped)
            return End(id);
        if (running.done()) {
            // A copy, which keeps the exception alive when the child's promise is destroyed below.
            const auto failure = running.promise().failure;
            if (entry.chain.size() == 1) {
                if (failure) {
                    try {
                        std::rethrow_exception(failure);
                    } catch (...) {
                        Log::Exception(Lifecycle::Describe(*entry.owner) + ": a routine");
                    }
                }
                return End(id);
            }
            entry.chain.pop_back();
            auto& parent = entry.chain.back().promise();
            parent.childFailure = failure;
            // Emptying the parent's handle first keeps its promise from destroying the child a
            // second time. The next resume rethrows the child's failure in the parent.
            std::exchange(parent.child, {}).destroy();
        } else if (running.promise().wait == Routine::Wait::Child && running.promise().child) {
            entry.chain.push_back(running.promise().child);
        } else {
            break;
        }
    }
    entry.onStack = false;
    File(id, entry.chain.back().promise());
}

void RoutineList::File(Id id, Routine::promise_type& waiting) {
    using Wait = Routine::Wait;
    switch (waiting.wait) {
    case Wait::Time:
        // At time 12.5 a wait of 0.5 is due at 13. Zero or negative waits become a wait for the
        // next frame pass.
        if (waiting.seconds > 0)
            timers_.push({time_.now + waiting.seconds, id});
        else
            frame_.push_back(id);
        break;
    case Wait::RealTime:
        if (waiting.seconds > 0)
            realTimers_.push({time_.unscaledNow + waiting.seconds, id});
        else
            frame_.push_back(id);
        break;
    case Wait::Physics:
        physics_.push_back(id);
        break;
    case Wait::EndOfFrame:
        frameEnd_.push_back(id);
        break;
    // Also takes conditions, which are asked on each frame pass, and a wait for an empty routine.
    default:
        frame_.push_back(id);
    }
}

void RoutineList::TakeDue(Timers& timers, double now, std::vector<Id>& due) {
    // With the slack, a timer due at 1.0 already fires at 0.9999995.
    while (!timers.empty() && timers.top().due <= now + kSlack) {
        due.push_back(timers.top().id);
        timers.pop();
    }
}

void RoutineList::WakeForFrame() {
    // Due timers join the frame list, so one sort puts all kinds of waits in starting order.
    TakeDue(timers_, time_.now, frame_);
    TakeDue(realTimers_, time_.unscaledNow, frame_);
    WakeAll(frame_);
}

void RoutineList::WakeAll(std::vector<Id>& list) {
    if (list.empty())
        return;
    // Woken routines file themselves into `list` again, so the walk needs its own vector. The
    // clear is needed because a moved-from vector has no guaranteed content.
    std::vector<Id> due = std::move(list);
    list.clear();
    if (!std::is_sorted(due.begin(), due.end()))
        std::sort(due.begin(), due.end());
    for (Id id : due)
        Wake(id);
}

// --- what game code calls
// ------------------------------------------------------------------------------------------

bool RoutineHandle::Running() const {
    // The world check lets a handle outlive the world; it then reads as not running.
    return id_ && World::Exists() && World::Current().Inner().routines.Running(*this);
}
void RoutineHandle::Stop() {
    if (id_ && World::Exists())
        World::Current().Inner().routines.Stop(*this);
}
void RoutineHandle::Pause() {
    if (id_ && World::Exists())
        World::Current().Inner().routines.Pause(*this);
}
void RoutineHandle::Resume() {
    if (id_ && World::Exists())
        World::Current().Inner().routines.Resume(*this);
}

// Unlike the handle calls, this takes the world's existence as given.
RoutineHandle Component::StartRoutine(Routine routine) {
    return World::Current().Inner().routines.Start(*this, std::move(routine));
}
void Component::StopAllRoutines() {
    World::Current().Inner().routines.StopAll(*this);
}

// The handle is dropped, so this routine cannot be stopped singly, but StopAllRoutines on the
// owner still reaches it.
void StartReturnedRoutine(Component& owner, Routine routine) {
    owner.StartRoutine(std::move(routine));
}

} // namespace rt
