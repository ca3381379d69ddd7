// Records to XML text and back, by their one description. Blanks, line breaks and control characters in texts
// come back unchanged: stored texts are often XML themselves.
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>
#include <string_view>

namespace rt {

struct XmlForm {
    bool declaration = true; // names utf-16, as the in-memory text it describes; the bytes are UTF-8
    bool namespaces = true;  // of XML Schema, on the root
    bool indent = true;
};
std::string WriteXml(const Kind& kind, const void* value, const char* root, XmlForm form = {});
// Missing fields keep their defaults, or with Whole are a fault.
enum class XmlFields { AsFound, Whole };
bool ReadXml(std::string_view text, const Kind& kind, void* value, std::string* error = nullptr,
             XmlFields fields = XmlFields::AsFound);

template<class T>
std::string ToXml(const T& value, const char* root = RecordOf<T>().name, XmlForm form = {}) {
    return WriteXml(KindOf<T>(), &value, root, form);
}
template<class T> bool FromXml(std::string_view text, T& value, std::string* error = nullptr,
                               XmlFields fields = XmlFields::AsFound) {
    return ReadXml(text, KindOf<T>(), &value, error, fields);
}

} // namespace rt
