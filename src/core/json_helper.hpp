// Lists as JSON: {"Items": [...]}.
#pragma once

#include "runtime/text/json.hpp"
#include "runtime/text/json_rest.hpp"

#include <stdexcept>

namespace game::JsonHelper {

template<class T> struct Wrapper {
    std::vector<T> Items;
    DESCRIBE(Wrapper, (), Items)
};

template<class T> std::string ToJson(const std::vector<T>& array, bool prettyPrint = false) {
    return rt::ToJson(Wrapper<T>{array}, prettyPrint);
}

// Throws with the reason when the text is no such list.
template<class T> std::vector<T> FromJson(std::string_view json) {
    Wrapper<T> wrapper;
    std::string error;
    if (!rt::FromJson(json, wrapper, &error))
        throw std::runtime_error(error);
    return std::move(wrapper.Items);
}

// One wrong byte costs an entry at most, and mostly less.
template<class T> std::vector<T> FromDamagedJson(std::string_view json) {
    std::vector<T> entries;
    for (const std::string_view entry : rt::FindJsonEntries(json, rt::KindOf<T>()))
        rt::ReadJsonRest(entry, rt::KindOf<T>(), &entries.emplace_back());
    return entries;
}

} // namespace game::JsonHelper
