/*
 * Tells which scenes the archive holds and which ones are played in, and finds or makes the root
 * object that gathers the things of one tag. The roots are remembered by tag across calls.
 */
#include "core/game_scenes.hpp"

#include "runtime/scene/world.hpp"

#include <algorithm>
#include <unordered_map>

namespace game {
using namespace rt;

const std::vector<std::string> GameScenes::archivedScenes{
    "Adventurer",       GameScenes::map, "bunker_01",  "bunker_01_floor1",  "bunker_03",
    "bunker_03_floor1", "CKS",           "CKS_floor1", "GhostForest",       "HumanitarianAid",
    "RodaShelter",      "Level01",       "Level02",    "Level03",           "Neighbor1",
    "Neighbor2",        "PlaneCrash",    "Taun_City",  "RaiderCamp",        "TentTown",
    "Trader",           "СarAccident",   "Graveyard",  "TipOffFromRaiders", "Halloween"};

bool GameScenes::IsPlayScene(const std::string& scene) {
    // Told by the prefix alone, so such scenes needn't be listed in unGameableScene.
    const bool other = scene.starts_with("Rpg"); // the role-playing game's: they bring their own player
    return !other && std::ranges::find(unGameableScene, scene) == unGameableScene.end();
}

Object* GameScenes::GetParentOfTag(const std::string& nameTag) {
    static std::unordered_map<std::string, Ref<Object>> parentObjectsOfTags;
    if (nameTag.empty())
        return nullptr;
    // A reference into the map, so the assignment below is remembered; a new tag starts with an
    // empty entry.
    Ref<Object>& parent = parentObjectsOfTags[nameTag];
    if (!parent) {
        Object* found = FindObject(nameTag); // but not a part of the screen, which hides at times
        // Only an object without a parent will do. If the one found has a parent, a new root of
        // the same name is made beside it.
        parent = found && !found->Parent() ? found : &Create(nameTag);
    }
    return parent.Get();
}

} // namespace game
