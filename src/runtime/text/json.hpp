// Records to JSON text and back, by their one description.
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>
#include <string_view>
#include <vector>

namespace rt {

std::string WriteJson(const Kind& kind, const void* value, bool pretty = false);
// Missing members keep their defaults, unknown ones are ignored. False with the reason when it is no such
// record.
bool ReadJson(std::string_view text, const Kind& kind, void* value, std::string* error = nullptr);

template<class T> std::string ToJson(const T& value, bool pretty = false) {
    return WriteJson(KindOf<T>(), &value, pretty);
}
template<class T> bool FromJson(std::string_view text, T& value, std::string* error = nullptr) {
    return ReadJson(text, KindOf<T>(), &value, error);
}

} // namespace rt
