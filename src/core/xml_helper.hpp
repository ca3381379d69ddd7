// Records and lists to XML text and back.
#pragma once

#include "runtime/text/xml.hpp"
#include "runtime/text/xml_scalars.hpp"

#include <optional>
#include <stdexcept>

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

} // namespace game::XMLHelper
