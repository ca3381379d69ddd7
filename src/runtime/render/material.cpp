#include "runtime/render/material.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <map>
#include <memory>

namespace rt {

const Material* LoadAsset(Material*, const std::string& name) {
    static std::map<std::string, std::unique_ptr<Material>> known;
    auto [found, isNew] = known.try_emplace(name);
    if (!isNew)
        return found->second.get();
    const std::string path = "materials/" + name + ".json";
    const auto text = Content::Read(path);
    if (!text) {
        Log::Warning("{} is missing", path);
        return nullptr;
    }
    auto material = std::make_unique<Material>();
    std::string error;
    if (!FromJson(*text, *material, &error)) {
        Log::Error("{}: {}", path, error);
        return nullptr;
    }
    found->second = std::move(material);
    return found->second.get();
}

bool AssetExists(Material*, const std::string& name) {
    return Content::Exists("materials/" + name + ".json");
}

} // namespace rt
