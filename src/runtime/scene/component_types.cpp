// Every registered type of component, by name.
#include "runtime/scene/component.hpp"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>

namespace rt {

namespace {

struct Types {
    std::vector<const ComponentType*> all;
    std::map<std::string_view, std::unique_ptr<ComponentType>> byName;
};
Types& Registered() {
    static Types types; // types register while the program starts, in any order
    return types;
}

} // namespace

const ComponentType* ComponentType::Find(std::string_view name) {
    auto found = Registered().byName.find(name);
    return found == Registered().byName.end() ? nullptr : found->second.get();
}

std::span<const ComponentType* const> ComponentType::All() {
    return Registered().all;
}

const ComponentType& ComponentType::Add(ComponentType type) {
    auto& [all, byName] = Registered();
    auto& entry = byName[type.record.name];
    if (entry) {
        std::fprintf(stderr, "Two components are named %s.\n", type.record.name);
        std::abort();
    }
    type.index = static_cast<int>(all.size());
    entry = std::make_unique<ComponentType>(std::move(type));
    all.push_back(entry.get());
    return *entry;
}

} // namespace rt
