/*
 * Keeps one list of enemy templates alive through scene changes and looks enemies up, first by
 * path and then by bare name in that list.
 */
#include "core/resources_prefabs.hpp"

#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"

#include <boost/algorithm/string/erase.hpp>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ResourcesPrefabs)

void ResourcesPrefabs::OnCreate() {
    // A second copy destroys its whole object, and the list of the first stays in use.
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
    // The list is searched by names without a folder, so both spellings of it are cut out:
    // "Enemy/Wolf" is looked for as "Wolf".
    std::string name = path;
    for (const char* folder : {"Enemy\\", "Enemy/"})
        boost::algorithm::erase_all(name, folder);
    if (Instance)
        for (const Ref<Object>& prefab : Instance->Enemies)
            if (prefab && prefab->Name() == name)
                return prefab.Get();
    Log::Error("Resource or prefab {} not exitst", path);
    return nullptr;
}

} // namespace game
