/*
 * Looks texts up by term in one table per language, built from the .json files that Content lists
 * under "text". The single State is made at the first call, which reads the tables, so content
 * mounted later is seen only once SetLanguage reads them again. Lookups give copies, so texts
 * already handed out outlast that exchange. A term the chosen language lacks gives nothing, and
 * TextOr puts the caller's own words in its place.
 */
#include "runtime/text/locale.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/log.hpp"

#include <map>
#include <unordered_map>

namespace rt::Locale {

namespace {

constexpr std::string_view kEnglish = "en";
constexpr const char* kOwnName = "Language/Name"; // each file gives its language's own name under this term

struct Table {
    std::vector<std::string> order;
    std::unordered_map<std::string, std::string> texts;

    std::optional<std::string> Find(std::string_view term) const {
        const auto found = texts.find(std::string(term));
        return found == texts.end() ? std::nullopt : std::optional(found->second);
    }
};

// The first text for a term wins, so files listed earlier override later ones, and order holds
// each term once. A file that can't be parsed is logged and adds nothing.
void AddTexts(const std::string& file, Table& table) {
    const auto text = Content::Read(file);
    if (!text)
        return;
    try {
        const Json json = ParseJson(*text);
        for (const auto& [term, value] : json.items()) {
            if (!value.is_string())
                Log::Error("{}: {}: not a text", file, term);
            else if (table.texts.emplace(term, value.get<std::string>()).second)
                table.order.push_back(term);
        }
    } catch (const Json::exception& e) {
        Log::Error("{}: {}", file, e.what());
    }
}

std::map<std::string, Table, std::less<>> ReadTables() {
    std::map<std::string, Table, std::less<>> tables;
    for (const std::string& file : Content::List("text"))
        if (file.ends_with(".json")) {
            // With "text/en.json" the code starts at 5 and 12 - 5 - 5 = 2 letters remain: "en".
            // Without a slash rfind gives npos, and npos + 1 wraps to 0. Files of one name in
            // different folders share a table.
            const std::size_t code = file.rfind('/') + 1;
            AddTexts(file, tables[file.substr(code, file.size() - code - 5)]);
        }
    return tables;
}

struct State {
    std::map<std::string, Table, std::less<>> tables = ReadTables(); // by code
    std::string language{kEnglish};
    Signal<> changed;

    std::optional<std::string> Find(std::string_view code, std::string_view term) const {
        const auto table = tables.find(code);
        return table == tables.end() ? std::nullopt : table->second.Find(term);
    }
};
State& Get() {
    // ReadTables runs inside this initialisation, so it must not call Get itself.
    static State state;
    return state;
}

} // namespace

std::optional<std::string> Text(std::string_view term) {
    return Get().Find(Get().language, term);
}

std::optional<std::string> EnglishText(std::string_view term) {
    return Get().Find(kEnglish, term);
}

std::string TextOr(std::string_view term, std::string_view otherwise) {
    return Text(term).value_or(std::string(otherwise));
}

std::vector<std::string> Terms(std::string_view category) {
    const std::string start = std::string(category) + "/";
    std::vector<std::string> terms;
    if (const auto table = Get().tables.find(Get().language); table != Get().tables.end())
        for (const std::string& term : table->second.order)
            if (term.starts_with(start))
                terms.push_back(term);
    return terms;
}

std::string Fill(std::string text, std::string_view name, std::string_view value) {
    return Replace(std::move(text), "{[" + std::string(name) + "]}", value);
}

std::vector<std::string> Languages() {
    std::vector<std::string> names;
    for (const auto& [code, table] : Get().tables)
        names.push_back(table.Find(kOwnName).value_or(code));
    return names;
}

const std::string& Language() {
    return Get().language;
}

void SetLanguage(std::string_view codeOrName) {
    State& state = Get();
    state.tables = ReadTables(); // content mounted since may bring texts
    for (const auto& [code, table] : state.tables) {
        // A table without its own name gives nullopt here, which equals no name, so only its code
        // can match.
        if (code != codeOrName && table.Find(kOwnName) != codeOrName)
            continue;
        if (code != state.language) {
            // Set before the signal, so that listeners asking for texts get the new language.
            state.language = code;
            state.changed();
        }
        return;
    }
    Log::Error("No texts in the language \"{}\"", codeOrName);
}

Signal<>& Changed() {
    return Get().changed;
}

} // namespace rt::Locale
