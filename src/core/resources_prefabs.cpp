#include "core/resources_prefabs.hpp"

#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ResourcesPrefabs)

void ResourcesPrefabs::OnCreate() {
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    KeepAcrossScenes(*object);
}

const Object* ResourcesPrefabs::GetPrefabEnemyByName(const std::string& path) {
    if (TemplateExists(path))
        return LoadTemplate(path);
    const bool enemy = path.starts_with("Enemy\\") || path.starts_with("Enemy/");
    const std::string name = enemy ? path.substr(6) : path;
    if (Instance)
        for (const Ref<Object>& prefab : Instance->prefabs)
            if (prefab && prefab->Name() == name)
                return prefab.Get();
    Log::Warning("Resource or prefab {} not exitst", path);
    return nullptr;
}

} // namespace game
