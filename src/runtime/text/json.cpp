/*
 * Walks a value along its Kind and appends JSON text, or parses a text and lets JsonReader fill
 * the value. Writer calls itself for entries and members; Open, Next and Close put brackets,
 * commas and indents between them, going by the last character written. StoredReader adds the
 * memory of the first fault, which ReadJson turns into its result.
 */
#include "runtime/text/json.hpp"

#include "runtime/text/format.hpp"
#include "runtime/text/json_reader.hpp"
#include "runtime/text/number_parts.hpp"
#include "runtime/text/stored_fields.hpp"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace rt {

namespace {

class Writer {
public:
    explicit Writer(bool pretty) : pretty_(pretty) {}
    std::string text;

    void Value(const Kind& kind, void* value) {
        if (auto parts = PartsOf(kind, value)) {
            text += '{';
            for (std::size_t i = 0; i < parts->names.size(); ++i) {
                text += i ? ",\"" : "\"";
                text += parts->names[i];
                text += "\":";
                Number(parts->values[i], FormatFloat(parts->values[i]));
            }
            text += '}';
            return;
        }
        switch (kind.of) {
        case Kind::Of::Bool:
            text += *static_cast<bool*>(value) ? "true" : "false";
            return;
        case Kind::Of::Int:
            // The same 32 bits must be read by their sign: all ones are -1 or 4294967295.
            text += kind.isSigned ? std::to_string(*static_cast<std::int32_t*>(value))
                                  : std::to_string(*static_cast<std::uint32_t*>(value));
            return;
        case Kind::Of::Long:
            text += kind.isSigned ? std::to_string(*static_cast<std::int64_t*>(value))
                                  : std::to_string(*static_cast<std::uint64_t*>(value));
            return;
        case Kind::Of::Float:
            return Number(*static_cast<float*>(value), FormatFloat(*static_cast<float*>(value)));
        case Kind::Of::Double:
            return Number(*static_cast<double*>(value), FormatDouble(*static_cast<double*>(value)));
        case Kind::Of::Text:
            return Text(*static_cast<std::string*>(value));
        case Kind::Of::Asset:
            return Text(kind.assetName(value));
        case Kind::Of::Enum: {
            long long number = kind.getEnum(value);
            // An empty name means that the number has none; the bare number is written then, and
            // ReadEnum takes it back.
            const char* name = NameOfValue(kind.names, number);
            return *name ? Text(name) : void(text += std::to_string(number));
        }
        case Kind::Of::List:
        case Kind::Of::Array:
            Open('[');
            for (std::size_t i = 0; i < kind.size(value); ++i) {
                Next();
                Value(*kind.element, kind.at(value, i));
            }
            return Close(']');
        case Kind::Of::Record:
            return Members(*kind.record(), value);
        default:
            // A reference in a list lands here; null keeps its place, so the entries after it keep
            // their index.
            text += "null";
            return;
        }
    }

private:
    void Members(const Record& record, void* owner) {
        Open('{');
        ForStoredFields(record, [&](const Field& field, const char* name, const FieldRule& rule) {
            const Kind& kind = field.kind();
            // References are left out, since StoredReader has no ReadReference of its own and
            // would not fill them.
            if (kind.of == Kind::Of::Reference || (rule.omitEmpty && IsEmpty(kind, field.at(owner))))
                return;
            Next();
            Text(name);
            text += pretty_ ? ": " : ":";
            Value(kind, field.at(owner));
        });
        Close('}');
    }

    void Text(std::string_view value) {
        const auto isPlain = [](char c) { return c >= ' ' && c < 127 && c != '"' && c != '\\'; };
        if (std::ranges::all_of(value, isPlain))
            text.append(1, '"').append(value).append(1, '"');
        else
            text += WriteJson(Json(value));
    }
    // JSON has no infinity and no NaN; ReadValue takes the null as none given and leaves the field
    // alone.
    void Number(double value, const std::string& written) { text += std::isfinite(value) ? written : "null"; }

    void Open(char bracket) {
        text += bracket;
        ++depth_;
    }
    void Next() {
        // An opening bracket is the last character only right after Open, as texts end with their
        // quote. So the first entry gets no comma, and Close leaves an empty list as "[]".
        if (text.back() != '[' && text.back() != '{')
            text += ',';
        Line();
    }
    void Close(char bracket) {
        --depth_;
        if (text.back() != '[' && text.back() != '{')
            Line();
        text += bracket;
    }
    void Line() {
        if (pretty_)
            text += '\n' + std::string(depth_ * 2, ' ');
    }

    bool pretty_;
    std::size_t depth_ = 0;
};

class StoredReader : public JsonReader {
public:
    std::string error;

private:
    void Wrong(const std::string& reason) override {
        // Reading goes on after a fault, so later ones come here too; the first is kept, with its
        // place, as in "items[2].count: not a whole number".
        if (error.empty())
            error = place_.empty() ? reason : place_ + ": " + reason;
    }
};

} // namespace

std::string WriteJson(const Kind& kind, const void* value, bool pretty) {
    Writer writer(pretty);
    writer.Value(kind, const_cast<void*>(value)); // a description's accessors serve reading and writing alike
    return std::move(writer.text);
}

// False doesn't mean untouched: members before and after the faulty one may already be stored.
bool ReadJson(std::string_view text, const Kind& kind, void* value, std::string* error) {
    StoredReader reader;
    try {
        const Json json = ParseJson(text);
        // ReadValue passes over null without calling Wrong, which would count as success.
        if (json.is_null())
            reader.error = "nothing stored";
        reader.ReadValue(json, kind, value);
    } catch (const Json::exception& e) {
        reader.error = e.what();
    }
    if (error)
        *error = reader.error;
    return reader.error.empty();
}

} // namespace rt
