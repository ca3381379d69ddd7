// The file under the store: table prefs(key, value), readable by any SQLite tool. Its user_version is a sum
// over all records, by which a single wrong byte is found; whoever writes into it by hand sets that to 0.
#pragma once

#include "runtime/storage/salvage.hpp"
#include "runtime/storage/value_store.hpp"

#include <cstdint>
#include <functional>
#include <future>
#include <string_view>

struct sqlite3;

namespace rt {

class DatabaseFile {
public:
    ~DatabaseFile() { Close(); }

    // Hands over every row. Until Close, no other program may use the file. When it is in use or out of reach
    // it is left as it is, and later writes fail.
    using Row = std::function<void(std::string key, StoredValue value)>;
    ValueStoreState Open(const std::string& path, const Row& row);
    void Close();

    struct Change {
        std::string_view key;
        const StoredValue* value; // null: the key goes
    };
    // All or nothing. Without a file there is nothing to do, and that succeeds.
    bool Write(const std::vector<Change>& changes, bool clearFirst);

private:
    bool Lock();
    void Unlock();
    void NoteLog(bool there);
    ValueStoreState OpenLocked(const Row& row);
    int Load(const Row& row);
    int Run(const char* sql);
    bool Mend();
    void TidyLog(int pages);
    int Put(const std::vector<Change>& changes, bool clearFirst, std::uint32_t& sum);

    std::string path_;
    std::uint32_t sum_ = 0; // over the records of the last commit
    // An open file beside it, held as long as this is open, also while it is mended. While it isn't empty
    // there is a log too, which a kill leaves behind.
    int lock_ = -1;
    bool logNoted_ = false;
    sqlite3* db_ = nullptr;
    std::future<void> tidying_;
};

} // namespace rt
