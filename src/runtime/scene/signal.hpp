// An event with listeners in code. A listener belongs to a component and falls silent with it.
#pragma once

#include "runtime/scene/ref.hpp"

#include <functional>
#include <utility>
#include <vector>

namespace rt {

void ReportListenerFailure(); // logs the exception in flight

template<class... Args> class Signal {
public:
    using Handler = std::function<void(Args...)>;

    // Returns an id for Remove. `owner` ends the listening when it is destroyed.
    int Add(const Entity& owner, Handler handler) {
        return Insert({++last_, true, {}, std::move(handler)}, &owner);
    }
    // For listeners that outlive every scene (tests, services).
    int Add(Handler handler) { return Insert({++last_, false, {}, std::move(handler)}, nullptr); }
    void Remove(int id) {
        for (auto& l : listeners_)
            if (l.id == id)
                l.id = 0;
    }
    void RemoveAll(const Entity& owner) {
        for (auto& l : listeners_)
            if (l.owned && l.owner.Target() == &owner)
                l.id = 0;
    }
    void Clear() {
        for (auto& l : listeners_)
            l.id = 0;
    }
    bool Empty() const {
        for (auto& l : listeners_)
            if (l.Alive())
                return false;
        return true;
    }

    // Calls the listeners in the order they came. One that throws is logged, the others still hear it.
    // Listeners may add and remove while it runs; added ones hear the next call.
    void operator()(Args... args) {
        ++running_;
        for (std::size_t i = 0, n = listeners_.size(); i < n; ++i) {
            if (!listeners_[i].Alive())
                continue;
            Handler handler = listeners_[i].handler; // the list may grow under the call
            try {
                handler(args...);
            } catch (...) {
                ReportListenerFailure();
            }
        }
        if (--running_ == 0)
            std::erase_if(listeners_, [](auto& l) { return !l.Alive(); });
    }

private:
    struct Listener {
        int id;
        bool owned;
        RefBase owner;
        Handler handler;
        bool Alive() const { return id && (!owned || owner.Target()); }
    };
    int Insert(Listener listener, const Entity* owner) {
        listener.owner.Point(owner);
        listeners_.push_back(std::move(listener));
        return last_;
    }
    std::vector<Listener> listeners_;
    int last_ = 0;
    int running_ = 0;
};

} // namespace rt
