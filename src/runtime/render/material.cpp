/*
 * Finds materials by name among the content records; the unnamed pointer parameter only selects
 * the overload for this type.
 */
#include "runtime/render/material.hpp"

#include "runtime/render/assets.hpp"
#include "runtime/storage/load_once.hpp"

namespace rt {

const Material* LoadAsset(Material*, const std::string& name) {
    return LoadRecordOnce<Material>("materials", name);
}

bool AssetExists(Material*, const std::string& name) {
    return Content::Exists("materials/" + name + ".json");
}

} // namespace rt
