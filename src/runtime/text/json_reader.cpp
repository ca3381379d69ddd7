/*
 * Fills a value from a JSON tree by its Kind: ReadValue picks the way to read it, and ReadRecord
 * and ReadList call ReadValue again for what they hold. Faults found here go to Wrong, which a
 * derived class supplies; when it returns, reading goes on with the next member or entry. Inside
 * keeps place_ at the value being read, so that Wrong can name it, and depth_ bounds the nesting
 * of records.
 */
#include "runtime/text/json_reader.hpp"

#include "runtime/text/colour.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/number_parts.hpp"
#include "runtime/text/stored_fields.hpp"

#include <fmt/format.h>

#include <cmath>
#include <cstdint>
#include <limits>

namespace rt {

namespace {

constexpr int kDeepest = 100; // records may hold lists of themselves; files may be hostile

std::string TextOf(const Json& json) {
    if (json.is_string())
        return json.get_ref<const std::string&>();
    return json.is_number_float() ? FormatDouble(json.get<double>()) : WriteJson(json);
}

std::string NamesOfEnum(const Kind& kind) {
    if (kind.names.size() > 30)
        return fmt::format("the {} names of {}", kind.names.size(), kind.enumName);
    std::string all;
    for (const auto& name : kind.names)
        all += (all.empty() ? "" : ", ") + std::string(name.text);
    return all;
}

} // namespace

// Notes the old length, then appends: "items[2]" with its 8 characters becomes "items[2].count",
// and the destructor cuts it back to 8. These objects must therefore end in the reverse order of
// their making, as nested scopes do.
JsonReader::Inside::Inside(JsonReader& reader, std::string_view member)
    : place_(reader.place_), length_(place_.size()) {
    if (!place_.empty())
        place_ += '.';
    place_ += member;
}

JsonReader::Inside::Inside(JsonReader& reader, std::size_t index)
    : place_(reader.place_), length_(place_.size()) {
    place_ += fmt::format("[{}]", index);
}

void JsonReader::ReadValue(const Json& json, const Kind& kind, void* value) {
    // A reference gets null passed on, so that ReadReference decides what it means.
    if (json.is_null() && kind.of != Kind::Of::Reference)
        return; // none given
    switch (kind.of) {
    case Kind::Of::Bool:
        return json.is_boolean() ? void(*static_cast<bool*>(value) = json.get<bool>())
                                 : Wrong("not true or false");
    case Kind::Of::Int:
    case Kind::Of::Long:
        return ReadWhole(json, kind, value);
    case Kind::Of::Float:
        return json.is_number() ? void(*static_cast<float*>(value) = json.get<float>())
                                : Wrong("not a number");
    case Kind::Of::Double:
        return json.is_number() ? void(*static_cast<double*>(value) = json.get<double>())
                                : Wrong("not a number");
    case Kind::Of::Text:
        return json.is_string() || (takesAnyAsText_ && json.is_primitive())
                   ? void(*static_cast<std::string*>(value) = TextOf(json))
                   : Wrong("not a text");
    case Kind::Of::Enum:
        return ReadEnum(json, kind, value);
    case Kind::Of::Vector2:
    case Kind::Of::Vector3:
    case Kind::Of::Rotation:
    case Kind::Of::Colour:
        return ReadParts(json, kind, value);
    case Kind::Of::Reference:
        return ReadReference(json, kind, *static_cast<RefBase*>(value));
    case Kind::Of::Asset:
        if (!json.is_string())
            return Wrong("not a name of content");
        kind.assetName(value) = json.get<std::string>();
        return CheckAsset(kind, kind.assetName(value));
    case Kind::Of::List:
    case Kind::Of::Array:
        return ReadList(json, kind, value);
    case Kind::Of::Record:
        return ReadRecord(json, *kind.record(), value);
    }
}

void JsonReader::ReadRecord(const Json& json, const Record& record, void* owner) {
    if (!json.is_object())
        return Wrong(fmt::format("not a {} in braces", record.name));
    // The outermost record has depth 0, so the 101st within one another is refused. Both refusals
    // stand before the count goes up, which keeps it balanced.
    if (depth_ >= kDeepest)
        return Wrong("nested too deeply");
    ++depth_;
    for (const auto& [name, member] : json.items()) {
        Inside inside(*this, name);
        if (const Field* field = FindStoredField(record, name))
            ReadValue(member, field->kind(), field->at(owner));
        else
            UnknownMember(name, member);
    }
    --depth_;
    // Runs even when members were wrong, so the record may hold read values beside ones left as
    // they were.
    CheckRecord(record, owner);
}

void JsonReader::ReadList(const Json& json, const Kind& kind, void* value) {
    // 5 for a list of numbers reads as [5]. A kind without resize has a fixed size and needs the
    // brackets.
    if (kind.resize && (json.is_string() || json.is_number())) { // a list of one, written short
        kind.resize(value, 0);
        kind.resize(value, 1);
        return ReadValue(json, *kind.element, kind.at(value, 0));
    }
    if (!json.is_array())
        return Wrong("not a list in brackets");
    if (kind.resize) {
        kind.resize(value, 0); // entries start from their defaults
        kind.resize(value, json.size());
    } else if (json.size() != kind.size(value)) {
        return Wrong(fmt::format("needs {} entries", kind.size(value)));
    }
    for (std::size_t i = 0; i < json.size(); ++i) {
        Inside inside(*this, i);
        ReadValue(json[i], *kind.element, kind.at(value, i));
    }
}

void JsonReader::ReadParts(const Json& json, const Kind& kind, void* value) {
    if (kind.of == Kind::Of::Colour && json.is_string()) {
        auto colour = ParseColour(json.get_ref<const std::string&>());
        return colour ? void(*static_cast<Colour*>(value) = *colour) : Wrong("not a colour like \"#E0A67E\"");
    }
    // The dereference relies on ReadValue sending only kinds that have parts. values points into
    // the value itself, so setting a part changes it.
    const auto [names, values] = *PartsOf(kind, value);
    auto numbers = [](const Json& list) {
        return std::ranges::all_of(list, [](const Json& entry) { return entry.is_number(); });
    };
    // Parts not named keep their values and other names are ignored, but one entry that is no
    // number refuses the whole.
    if (json.is_object() && numbers(json)) {
        for (std::size_t i = 0; i < names.size(); ++i)
            if (auto part = json.find(names.substr(i, 1)); part != json.end())
                values[i] = part->get<float>();
        return;
    }
    if (!json.is_array() || !numbers(json))
        return Wrong(fmt::format("not {}", kind.type));
    // Three numbers for a rotation are Euler angles, a full set are the parts as they stand. Three
    // for a colour leave its fourth part as it was.
    if (kind.of == Kind::Of::Rotation && json.size() == 3)
        *static_cast<Quat*>(value) =
            FromEuler({json[0].get<float>(), json[1].get<float>(), json[2].get<float>()});
    else if (json.size() == names.size() || (kind.of == Kind::Of::Colour && json.size() == 3))
        for (std::size_t i = 0; i < json.size(); ++i)
            values[i] = json[i].get<float>();
    else
        Wrong(fmt::format("not {}", kind.type));
}

void JsonReader::ReadWhole(const Json& json, const Kind& kind, void* value) {
    // 3.0 passes as 3, 3.5 doesn't.
    if (!json.is_number() || (json.is_number_float() && std::rint(json.get<double>()) != json.get<double>()))
        return Wrong("not a whole number");
    // Huge floats are whole numbers too; 9e18 lies just below 2 to the power of 63, about 9.22e18,
    // so the conversion to 64 bits can't overflow.
    if (json.is_number_float() && std::abs(json.get<double>()) > 9e18)
        return Wrong("too large a number");
    if (kind.of == Kind::Of::Long) {
        *static_cast<std::int64_t*>(value) = json.get<std::int64_t>(); // unsigned ones keep their bits
        return;
    }
    // The argument only names the type. A double holds both 32-bit ranges exactly, so 4294967295
    // fits the unsigned one and 4294967296 doesn't.
    auto fits = [&]<class T>(T) {
        constexpr std::numeric_limits<T> range;
        double number = json.get<double>();
        if (number < range.min() || number > range.max())
            return Wrong("too large a number");
        *static_cast<T*>(value) = json.get<T>();
    };
    kind.isSigned ? fits(std::int32_t{}) : fits(std::uint32_t{});
}

void JsonReader::ReadEnum(const Json& json, const Kind& kind, void* value) {
    // Numbers are taken without a look at the names, because WriteJson writes a value that has no
    // name this way.
    if (json.is_number_integer())
        return kind.setEnum(value, json.get<long long>());
    auto found =
        json.is_string() ? ValueOfName(kind.names, json.get_ref<const std::string&>(), false) : std::nullopt;
    found ? kind.setEnum(value, *found)
          : Wrong(fmt::format("{} is none of {}", WriteJson(json), NamesOfEnum(kind)));
}

} // namespace rt
