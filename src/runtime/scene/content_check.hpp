// What the check of content reads besides scenes and templates, and asks of records wherever they stand.
#pragma once

#include "runtime/scene/describe.hpp"

#include <functional>
#include <map>

namespace rt {

// As ContentRule, of a record:
//
//   const RecordRule<Soup> rule([](const Soup& soup) { return soup.salt < 9 ? "" : "too salty"; });
class RecordRules {
public:
    using Rule = std::function<std::string(const void*)>;
    static std::multimap<const Record*, Rule>& All();
};
template<class T> struct RecordRule {
    explicit RecordRule(std::function<std::string(const T&)> wrong) {
        RecordRules::All().emplace(&RecordOf<T>(), [wrong = std::move(wrong)](const void* record) {
            return wrong(*static_cast<const T*>(record));
        });
    }
};

// Who reads files without objects has them checked too:
//
//   const ContentCheck soup([](const ContentCheck::Note& note) { CheckFile<Soup>("soup.json", note); });
class ContentCheck {
public:
    using Note = std::function<void(const std::string& fault)>;
    using Check = std::function<void(const Note&)>;
    explicit ContentCheck(Check check) { All().push_back(std::move(check)); }
    static std::vector<Check>& All();
};
void CheckFile(const std::string& file, const Record& record, void* value, const ContentCheck::Note& note);
template<class T> void CheckFile(const std::string& file, const ContentCheck::Note& note) {
    T value;
    CheckFile(file, RecordOf<T>(), &value, note);
}

} // namespace rt
