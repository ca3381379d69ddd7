#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// Templates that are read once, before the first location needs them, and stay for the whole run.
class ResourcesPrefabs : public rt::Component {
public:
    static inline rt::Ref<ResourcesPrefabs> Instance;
    std::vector<rt::Ref<rt::Object>> Enemies; // found by name

    // The template at that path, else one of the list by its name. None, and a line in the log, without
    // either.
    static const rt::Object* GetPrefabEnemyByName(const std::string& path);

    void OnCreate() override;
    DESCRIBE(ResourcesPrefabs, (rt::Component), Enemies)
};

} // namespace game
