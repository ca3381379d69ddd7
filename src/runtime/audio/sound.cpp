#include "runtime/audio/sound.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <map>

namespace rt {

const Sound* LoadAsset(Sound*, const std::string& name) {
    static std::map<std::string, std::unique_ptr<Sound>> known;
    auto [found, isNew] = known.try_emplace(name);
    if (!isNew)
        return found->second.get();
    const std::string path = "sounds/" + name + ".json";
    const auto text = Content::Read(path);
    if (!text) {
        Log::Warning("{} is missing", path);
        return nullptr;
    }
    auto sound = std::make_unique<Sound>();
    std::string error;
    if (!FromJson(*text, *sound, &error)) {
        Log::Error("{}: {}", path, error);
        return nullptr;
    }
    if (!(sound->length > 0 && sound->length <= 60)) {
        Log::Error("{}: length: a sound lasts up to 60 seconds", path);
        return nullptr;
    }
    found->second = std::move(sound);
    return found->second.get();
}

bool AssetExists(Sound*, const std::string& name) {
    return Content::Exists("sounds/" + name + ".json");
}

float SoundLength(const Sound* sound) {
    return sound ? sound->length : 0;
}

} // namespace rt
