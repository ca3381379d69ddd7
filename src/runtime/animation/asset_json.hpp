// What clip and controller files have in common. Only for .cpp files: it brings the JSON library along.
#pragma once

#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <nlohmann/json.hpp>

#include <map>
#include <memory>
#include <string>

namespace rt {

using Json = nlohmann::ordered_json;

// The member of that name, or an empty one.
inline const Json& Part(const Json& json, const char* name) {
    static const Json none;
    auto found = json.find(name);
    return found == json.end() ? none : *found;
}

// Reads FOLDER/NAME.json once and keeps what `parse(Json, T&)` makes of it; none, said in the log, when that
// throws.
template<class T, class F> const T* LoadOnce(const char* folder, const std::string& name, F&& parse) {
    static std::map<std::string, std::unique_ptr<T>> loaded;
    auto [entry, isNew] = loaded.try_emplace(name);
    if (!isNew)
        return entry->second.get();
    const std::string file = std::string(folder) + "/" + name + ".json";
    auto text = Content::Read(file);
    if (!text) {
        Log::Error("{}: no such file", file);
        return nullptr;
    }
    try {
        auto asset = std::make_unique<T>();
        asset->name = name;
        parse(Json::parse(*text), *asset);
        entry->second = std::move(asset);
    } catch (const std::exception& e) {
        Log::Error("{}: {}", file, e.what());
    }
    return loaded[name].get(); // parsing may have loaded others
}

} // namespace rt
