/*
 * Appends names from content to an enumeration's own, refusing each entry that would repeat a name
 * or break the numbering.
 */
#include "core/new_names.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <deque>

namespace game {

std::vector<rt::Kind::Name> WithNewNames(const char* enumeration, std::vector<rt::Kind::Name> names) {
    // Static, and a deque, because growing at the end leaves its elements in place: the pointers
    // handed out stay valid across calls.
    static std::deque<std::string> texts; // the names point into it
    const rt::Json json = rt::TryParseJson(rt::Content::Read("names.json").value_or(""));
    const auto added = json.find(enumeration);
    if (!json.is_object() || added == json.end() || !added->is_object()) {
        rt::Log::Error("names.json: \"{}\" is missing or damaged", enumeration);
        return names;
    }
    for (const auto& [name, number] : added->items()) {
        // Worked out anew for each entry: after a highest value of 7, 8 is accepted, then 9.
        // `names` must not be empty.
        const long long next = std::ranges::max(names, {}, &rt::Kind::Name::value).value + 1;
        if (rt::ValueOfName(names, name, false))
            rt::Log::Error("names.json: {} is there already", name);
        else if (number != next)
            rt::Log::Error("names.json: {} is {}, the next free number is {}", name, number.dump(), next);
        else
            names.push_back({texts.emplace_back(name).c_str(), next});
    }
    return names;
}

} // namespace game
