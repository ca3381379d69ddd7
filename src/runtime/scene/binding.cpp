/*
 * Carries out a binding by method name inside Lifecycle::Guard; a target that is gone is caught
 * before that, since Guard needs a component to name.
 */
#include "runtime/scene/binding.hpp"

#include "runtime/scene/lifecycle.hpp"

namespace rt {

void Binding::Invoke() const {
    Component* receiver = target.Get();
    if (!receiver) {
        Log::Error("a binding calls {} of a missing target", method);
        return;
    }
    Lifecycle::Guard(*receiver, method.c_str(), [&] {
        if (!CallByName(*receiver, method, argument))
            Log::Error("{} has no method {}", Lifecycle::Describe(*receiver), method);
    });
}

} // namespace rt
