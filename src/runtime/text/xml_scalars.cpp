/*
 * Converts single values to XML text and back, and names the elements of list entries. XmlScalar
 * and ReadXmlScalar handle the same kinds and must stay in step, or written values would no longer
 * be read. XmlTypeName serves writer and reader alike: the reader looks for items by this name, so
 * a changed name would make lists stored earlier, without an item name of their own, come back
 * empty.
 */
#include "runtime/text/xml_scalars.hpp"

#include "runtime/scene/describe.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/stored_fields.hpp"

#include <charconv>
#include <cmath>
#include <cstdint>

namespace rt {

namespace {

// The caller builds the finite text from its own type: 0.1f widened to double would give
// 0.10000000149011612.
std::string Real(double value, const std::string& finite) {
    if (std::isnan(value))
        return "NaN";
    return std::isinf(value) ? (value > 0 ? "INF" : "-INF") : finite;
}

// In " 12\n" the first letter kept is at 1 and the last at 2, so 2 - 1 + 1 = 2 letters stay.
// Blanks alone give an empty text.
std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// The number must take up the whole text: "12px" stops at the p and fails, as do an empty text and
// one out of T's range. value is written only on success.
template<class T> bool Number(std::string_view text, void* value) {
    T number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc{} || end != text.data() + text.size())
        return false;
    *static_cast<T*>(value) = number;
    return true;
}

} // namespace

std::string XmlScalar(const Kind& kind, void* value) {
    switch (kind.of) {
    case Kind::Of::Bool:
        return *static_cast<bool*>(value) ? "true" : "false";
    case Kind::Of::Int:
        // Read as signed, the unsigned 4294967295 would be written as -1.
        return kind.isSigned ? std::to_string(*static_cast<std::int32_t*>(value))
                             : std::to_string(*static_cast<std::uint32_t*>(value));
    case Kind::Of::Long:
        return kind.isSigned ? std::to_string(*static_cast<std::int64_t*>(value))
                             : std::to_string(*static_cast<std::uint64_t*>(value));
    case Kind::Of::Float:
        return Real(*static_cast<float*>(value), FormatFloat(*static_cast<float*>(value)));
    case Kind::Of::Double:
        return Real(*static_cast<double*>(value), FormatDouble(*static_cast<double*>(value)));
    case Kind::Of::Text:
        return *static_cast<std::string*>(value);
    case Kind::Of::Asset:
        return kind.assetName(value);
    case Kind::Of::Enum: {
        std::string name = NameOfValue(kind.names, kind.getEnum(value));
        // A value without a name is written as its number, which ReadXmlScalar takes back.
        return name.empty() ? std::to_string(kind.getEnum(value)) : name;
    }
    default:
        return {};
    }
}

bool ReadXmlScalar(std::string_view text, const Kind& kind, void* value) {
    // Taken before trimming, because blanks belong to a text. No content is refused here.
    if (kind.of == Kind::Of::Text || kind.of == Kind::Of::Asset) {
        (kind.of == Kind::Of::Text ? *static_cast<std::string*>(value) : kind.assetName(value)) = text;
        return true;
    }
    text = Trimmed(text);
    switch (kind.of) {
    case Kind::Of::Bool:
        *static_cast<bool*>(value) = text == "true" || text == "1";
        return text == "true" || text == "false" || text == "1" || text == "0";
    case Kind::Of::Int:
        return kind.isSigned ? Number<std::int32_t>(text, value) : Number<std::uint32_t>(text, value);
    case Kind::Of::Long:
        return kind.isSigned ? Number<std::int64_t>(text, value) : Number<std::uint64_t>(text, value);
    case Kind::Of::Float:
        return Number<float>(text, value); // knows INF and NaN
    case Kind::Of::Double:
        return Number<double>(text, value);
    case Kind::Of::Enum: {
        std::int64_t number = 0;
        // Names come first, and only a text that matches none is tried as a number.
        if (auto found = ValueOfName(kind.names, text, false))
            kind.setEnum(value, *found);
        else if (Number<std::int64_t>(text, &number))
            kind.setEnum(value, number);
        else
            return false;
        return true;
    }
    default:
        return false;
    }
}

std::string XmlTypeName(const Kind& kind) {
    switch (kind.of) {
    case Kind::Of::Bool:
        return "boolean";
    case Kind::Of::Int:
        return kind.isSigned ? "int" : "unsignedInt";
    case Kind::Of::Long:
        return kind.isSigned ? "long" : "unsignedLong";
    case Kind::Of::Float:
        return "float";
    case Kind::Of::Double:
        return "double";
    case Kind::Of::Text:
    case Kind::Of::Asset:
        return "string";
    case Kind::Of::Vector2:
        return "Vector2";
    case Kind::Of::Vector3:
        return "Vector3";
    case Kind::Of::Rotation:
        return "Rotation";
    case Kind::Of::Colour:
        return "Colour";
    case Kind::Of::Enum:
        return std::string(kind.enumName);
    case Kind::Of::Record:
        return kind.record()->name;
    case Kind::Of::Reference:
        return "Reference";
    case Kind::Of::List:
    case Kind::Of::Array: {
        std::string entry = XmlTypeName(*kind.element);
        // For a list of int lists, the inner name int becomes Int and gives ArrayOfInt. The outer
        // call finds a capital already and gives ArrayOfArrayOfInt.
        if (entry[0] >= 'a' && entry[0] <= 'z')
            entry[0] = static_cast<char>(entry[0] - 'a' + 'A');
        return "ArrayOf" + entry;
    }
    }
    return {};
}

} // namespace rt
