// Every registered type of component, by name.
#include "runtime/scene/component.hpp"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>

namespace rt {

namespace {

using Types = std::map<std::string_view, std::unique_ptr<ComponentType>>;
Types& Registered() {
    static Types byName; // types register while the program starts, in any order
    return byName;
}

} // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
    auto found = Registered().find(name);
    return found == Registered().end() ? nullptr : found->second.get();
}

const ComponentType& ComponentType::Add(ComponentType type) {
    auto& entry = Registered()[type.record.name];
    if (entry) {
        std::fprintf(stderr, "Two components are named %s.\n", type.record.name);
        std::abort();
    }
    type.index = static_cast<int>(Registered().size()) - 1;
    entry = std::make_unique<ComponentType>(std::move(type));
    return *entry;
}

} // namespace rt
