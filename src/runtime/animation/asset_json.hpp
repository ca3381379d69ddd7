// What clip and controller files have in common. Only for .cpp files: it brings the JSON library along.
#pragma once

#include "runtime/storage/load_once.hpp"
#include "runtime/text/json_tree.hpp"

#include <string>

namespace rt {

// The member of that name, or an empty one.
inline const Json& Part(const Json& json, const char* name) {
    static const Json none;
    auto found = json.find(name);
    return found == json.end() ? none : *found;
}

// Reads FOLDER/NAME.json once and keeps what `read(Json, T&)` makes of it.
template<class T>
const T* LoadJsonOnce(const char* folder, const std::string& name, void (*read)(const Json&, T&)) {
    return LoadOnce<T>(folder, name, [&](const std::string& text, T& asset) {
        asset.name = name;
        read(ParseJson(text), asset);
    });
}

} // namespace rt
