// A call written in a scene file: {"target": "Canvas/Bag:Window", "method": "Show", "argument": 2}.
#pragma once

#include "runtime/scene/component.hpp"

namespace rt {

struct Binding {
    Ref<Component> target;
    std::string method;
    std::string argument;

    void Invoke() const; // a missing target or method is logged by name
    DESCRIBE(Binding, (), target, method, argument)
};

// What a widget raises: first the bindings of its scene file, then the listeners added in code.
struct Action {
    std::vector<Binding> calls;
    Signal<> listeners;

    void Invoke() {
        for (std::size_t i = 0; i < calls.size(); ++i)
            calls[i].Invoke();
        listeners();
    }
    DESCRIBE(Action, (), calls)
};

} // namespace rt
