/*
 * Keeps delayed calls in a map sorted by due time, then by a rising id, so calls due together run
 * in the order they were filed. Each entry counts in its owner's calls_, which Add, Cancel and
 * RunDue must keep in step with the map, because Cancel skips its search at 0.
 */
#include "runtime/scene/call_list.hpp"

#include "runtime/scene/lifecycle.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace rt {

void CallList::Add(Component& owner, std::string method, std::function<void()> call, float after,
                   float every) {
    // Nothing may be filed for a component whose callbacks are over.
    if (owner.gone_)
        return;
    calls_.emplace(Key{time_.now + std::max(after, 0.0f), ++last_},
                   Call{&owner, std::move(method), std::move(call), every, time_.frame});
    ++owner.calls_;
}

void CallList::Cancel(Component& owner, const char* method) {
    if (owner.calls_ == 0)
        return;
    owner.calls_ -= static_cast<int>(std::erase_if(calls_, [&](auto& entry) {
        // Calls of functions have an empty name, so cancelling by name leaves them.
        return entry.second.owner == &owner && (!method || entry.second.method == method);
    }));
}

void CallList::RunDue() {
    constexpr double slack = 1e-6; // frame times add up a little short of round numbers
    const auto frame = time_.frame;
    for (auto next = calls_.begin(); next != calls_.end() && next->first.due <= time_.now + slack;) {
        // Asked for in this very frame: it waits, even with a delay of 0.
        if (next->second.frame == frame) {
            ++next;
            continue;
        }
        const Key key = next->first;
        // Taken out before it runs, because the call may add or cancel entries, this one included.
        Call call = std::move(next->second);
        calls_.erase(next);
        if (call.every > 0) { // filed again first, so that the call can cancel itself
            // Limits catching up after a long frame. Every 0.5 s, due at 1 and now 5: the next are
            // due at 4.5 and 5, then 5.5 waits, so 3 calls run instead of 9. The old frame number
            // is kept, or these could not run at once.
            const double due = std::max(key.due + call.every, time_.now - call.every);
            calls_.emplace(Key{due, ++last_},
                           Call{call.owner, call.method, call.call, call.every, call.frame});
        } else {
            --call.owner->calls_;
        }
        Component& owner = *call.owner;
        Lifecycle::Guard(owner, call.method.empty() ? "a delayed call" : call.method.c_str(), [&] {
            if (call.call)
                call.call();
            else if (!CallByName(owner, call.method))
                Log::Error("{}: no method {} to call", Lifecycle::Describe(owner), call.method);
        });
        next = calls_.begin(); // the call may have changed the list
    }
}

void Component::CallLater(const char* method, float seconds) {
    World::Current().Inner().calls.Add(*this, method, {}, seconds, 0);
}
void Component::CallLater(std::function<void()> call, float seconds) {
    World::Current().Inner().calls.Add(*this, {}, std::move(call), seconds, 0);
}
void Component::CallEvery(const char* method, float firstAfter, float every) {
    // An interval of 0 would mean a single call, so it is raised to a millisecond.
    World::Current().Inner().calls.Add(*this, method, {}, firstAfter, std::max(every, 1e-3f));
}
void Component::CancelCalls(const char* method) {
    World::Current().Inner().calls.Cancel(*this, method);
}

} // namespace rt
