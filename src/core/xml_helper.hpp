// Records and lists to XML text and back.
#pragma once

#include "runtime/text/xml.hpp"
#include "runtime/text/xml_scalars.hpp"

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace game::XMLHelper {

template<class T> std::string Serialize(const T& toSerialize) {
    const rt::Kind& kind = rt::KindOf<T>();
    return rt::WriteXml(kind, &toSerialize, rt::XmlTypeName(kind).c_str());
}

// None for an empty text; throws with the reason when the text is no T.
template<class T> std::optional<T> Deserialize(std::string_view toDeserialize) {
    if (toDeserialize.empty())
        return {};
    T value;
    std::string error;
    if (!rt::FromXml(toDeserialize, value, &error))
        throw std::runtime_error(error);
    return value;
}

// Of a damaged text, the elements of that name that are whole.
template<class T> std::vector<T> WholeElements(std::string_view text, const std::string& name) {
    const std::string begins = "<" + name, ends = "</" + name + ">";
    std::vector<T> whole;
    for (auto from = text.find(begins); from != text.npos; from = text.find(begins, from + 1)) {
        const auto end = text.find(ends, from);
        T element;
        if (end != text.npos && rt::FromXml(text.substr(from, end + ends.size() - from), element))
            whole.push_back(std::move(element));
    }
    return whole;
}

} // namespace game::XMLHelper
