/*
 * Rescues what can be read from damaged JSON that was written without blanks. FindJsonEntries cuts
 * a list into entries by the text with which an entry begins, not by parsing; ReadJsonRest reads
 * one entry, first in the ordinary way and, if that fails, by searching for the names of its
 * members. ReadMember then mends a single value through Text or Number.
 */
#include "runtime/text/json_rest.hpp"

#include "runtime/text/format.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/number_parts.hpp"
#include "runtime/text/stored_fields.hpp"

namespace rt {

namespace {

// No text can hold one: quotes inside texts are escaped.
std::string Beginning(std::string_view member) {
    return "\"" + std::string(member) + "\":";
}

// The closing quote may be lost, so it is removed only if present; fresh quotes let the parser
// undo the escapes. If it refuses, backslashes are dropped and the characters after them kept.
std::string Text(std::string_view written) {
    written = written.substr(0, written.find("\",\"")); // the next member, if its name is damaged
    if (written.ends_with('"'))
        written.remove_suffix(1);
    written.remove_prefix(std::min<std::size_t>(1, written.size()));
    if (const Json whole = TryParseJson("\"" + std::string(written) + "\""); whole.is_string())
        return whole.get<std::string>();
    std::string text;
    for (std::size_t i = 0; i < written.size(); ++i)
        text += written[i] == '\\' && i + 1 < written.size() ? written[++i] : written[i];
    return text;
}

// Damaged characters become 0, so the other digits keep their places: "1?3" reads as 103.
std::string Number(std::string_view written) {
    std::string number(written.substr(0, written.find_first_of(",}")));
    for (char& sign : number)
        if (std::string_view("0123456789+-.eE").find(sign) == std::string_view::npos)
            sign = '0';
    return number;
}

void ReadMember(std::string_view written, const Kind& kind, void* value) {
    if (const auto parts = PartsOf(kind, value)) {
        for (std::size_t i = 0; i < parts->names.size(); ++i) {
            const std::string begins = Beginning(parts->names.substr(i, 1));
            if (const auto at = written.find(begins); at != written.npos)
                ReadMember(written.substr(at + begins.size()), KindOf<float>(), parts->values + i);
        }
    } else if (kind.of == Kind::Of::Text) {
        *static_cast<std::string*>(value) = Text(written);
    } else {
        // Number's text is a temporary that lives until ReadJson returns, so a view of it must not
        // be kept beyond this call.
        ReadJson(kind.of == Kind::Of::Bool ? written.substr(0, written.find(',')) : Number(written), kind,
                 value);
    }
}

} // namespace

// The views point into list, which must outlive them. An entry without its first stored field
// isn't found and stays joined to the one before.
std::vector<std::string_view> FindJsonEntries(std::string_view list, const Kind& entry) {
    constexpr std::string_view ends = "]}", endsWithin = "\\\"}]}"; // of a list that stands in a text
    try {
        ParseJson(list);
    } catch (const Json::parse_error& fault) {
        // A fault past the last byte means that the text broke off; it is given up unless it still
        // has its own closing "]}".
        if (fault.byte > list.size() && (!list.ends_with(ends) || list.ends_with(endsWithin)))
            return {};
    }
    std::string begins;
    ForStoredFields(*entry.record(), [&](const Field&, const char* name, const FieldRule&) {
        if (begins.empty())
            begins = "{" + Beginning(name);
    });
    std::vector<std::string_view> entries;
    for (auto at = list.find(begins); at != list.npos;) {
        const auto next = list.find(begins, at + 1);
        const auto end = next == list.npos ? list.size() - ends.size() : next - 1;
        entries.push_back(list.substr(at, std::max(end, at) - at));
        at = next;
    }
    return entries;
}

void ReadJsonRest(std::string_view text, const Kind& entry, void* value) {
    if (ReadJson(text, entry, value))
        return;
    struct Member {
        const Field* field;
        std::size_t name, value;
    };
    std::vector<Member> members;
    std::size_t from = 0;
    ForStoredFields(*entry.record(), [&](const Field& field, const char* name, const FieldRule&) {
        const std::string begins = Beginning(name);
        // Searching on from the last find keeps to the order of the description; a name not found
        // is skipped, and its text falls to the member before it.
        if (const auto at = text.find(begins, from); at != text.npos) {
            from = at + begins.size();
            members.push_back({&field, at, from});
        }
    });
    for (std::size_t i = 0; i < members.size(); ++i) {
        // Takes off the comma before the next name, or the closing brace.
        const std::size_t end = (i + 1 < members.size() ? members[i + 1].name : text.size()) - 1;
        const Member& member = members[i];
        ReadMember(text.substr(member.value, end - member.value), member.field->kind(),
                   member.field->at(value));
    }
}

} // namespace rt
