// A method of one component as a value: two are equal when object and method are, so that it can be taken
// back out of a list. It falls silent when its component is gone.
#pragma once

#include "runtime/scene/component.hpp"

#include <typeinfo>
#include <vector>

namespace game {

class Listener {
public:
    // Of<&Badge::Refresh>(badge) takes no arguments, Of<&Badge::Show, int>(badge) a number.
    template<auto method, class... Args, class T> static Listener Of(T& owner) {
        Listener listener;
        listener.owner_.Point(&owner);
        listener.call_ = reinterpret_cast<void (*)()>(
            +[](rt::Entity& target, Args... args) { (static_cast<T&>(target).*method)(args...); });
        listener.signature_ = &typeid(void(Args...));
        return listener;
    }
    bool operator==(const Listener&) const = default;

    bool Gone() const { return !owner_.Target(); }
    const std::type_info& Signature() const { return *signature_; }

    // The caller has compared the signature. A failure is logged; the other listeners still hear the call.
    template<class... Args> void Call(Args... args) const {
        rt::Entity* target = owner_.Target();
        if (!target)
            return;
        try {
            reinterpret_cast<void (*)(rt::Entity&, Args...)>(call_)(*target, args...);
        } catch (...) {
            rt::ReportListenerFailure();
        }
    }

private:
    rt::RefBase owner_;
    void (*call_)() = nullptr; // really takes the target and the arguments
    const std::type_info* signature_ = nullptr;
};

// The last equal one goes.
inline void RemoveLast(std::vector<Listener>& listeners, const Listener& listener) {
    for (auto at = listeners.end(); at != listeners.begin();)
        if (*--at == listener) {
            listeners.erase(at);
            return;
        }
}

} // namespace game
