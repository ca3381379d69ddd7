// The file under the store: table prefs(key, value), readable by any SQLite tool.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;

namespace rt {

using StoredValue = std::variant<int, float, std::string>;

class DatabaseFile {
public:
    ~DatabaseFile() { Close(); }

    // Hands over every row. A damaged file is moved aside and a new one begun. A file that can't be opened at
    // all (locked, no right) is left as it is, and later writes fail.
    using Row = std::function<void(std::string key, StoredValue value)>;
    void Open(const std::string& path, const Row& row);
    void Close();

    struct Change {
        std::string_view key;
        const StoredValue* value; // null: the key goes
    };
    // All or nothing. Without a file there is nothing to do, and that succeeds.
    bool Write(const std::vector<Change>& changes, bool clearFirst);

private:
    int Load(const Row& row);
    int Run(const char* sql);
    int Put(const std::vector<Change>& changes, bool clearFirst);

    std::string path_;
    sqlite3* db_ = nullptr;
};

} // namespace rt
