#include "runtime/storage/database_file.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>
#include <sqlite3.h>

#include <cerrno>
#include <chrono>
#include <cmath>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <limits>
#include <memory>
#include <sys/file.h>
#include <thread>
#include <unistd.h>
#include <utility>
#include <zlib.h>

namespace rt {

namespace {

using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

Statement Prepare(sqlite3* db, const char* sql) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(db, sql, -1, &statement, nullptr);
    return {statement, sqlite3_finalize};
}

std::string TextAt(sqlite3_stmt* row, int column) {
    const void* text = sqlite3_column_blob(row, column);
    return {static_cast<const char*>(text), static_cast<std::size_t>(sqlite3_column_bytes(row, column))};
}

StoredValue ValueAt(sqlite3_stmt* row, int column) {
    switch (sqlite3_column_type(row, column)) {
    case SQLITE_INTEGER:
        return sqlite3_column_int(row, column);
    case SQLITE_FLOAT:
        return static_cast<float>(sqlite3_column_double(row, column));
    case SQLITE_NULL:
        return std::numeric_limits<float>::quiet_NaN(); // SQLite has no other form for it
    default:
        return TextAt(row, column);
    }
}

void BindText(sqlite3_stmt* statement, int index, std::string_view text) {
    // Never a null pointer: that would bind NULL in place of an empty text.
    sqlite3_bind_text64(statement, index, text.empty() ? "" : text.data(), text.size(), SQLITE_STATIC,
                        SQLITE_UTF8);
}

void BindValue(sqlite3_stmt* statement, int index, const StoredValue& value) {
    if (const int* whole = std::get_if<int>(&value))
        sqlite3_bind_int(statement, index, *whole);
    else if (const float* real = std::get_if<float>(&value))
        sqlite3_bind_double(statement, index, *real);
    else
        BindText(statement, index, std::get<std::string>(value));
}

std::uint32_t SumOf(std::string_view key, const StoredValue& value) {
    const auto add = [](uLong sum, const void* bytes, std::size_t size) {
        return static_cast<std::uint32_t>(crc32_z(sum, static_cast<const Bytef*>(bytes), size));
    };
    const std::uint32_t sum = add(value.index(), key.data(), key.size());
    if (const int* whole = std::get_if<int>(&value))
        return add(sum, whole, sizeof *whole);
    if (const float* real = std::get_if<float>(&value)) {
        const float one = std::isnan(*real) ? 0 : *real + 0.f; // "no number" and -0 have several forms
        return add(sum, &one, sizeof one);
    }
    const auto& text = std::get<std::string>(value);
    return add(sum, text.data(), text.size());
}

// The game can't get at the file now, but nothing says that the file itself is bad.
bool OutOfReach(int result) {
    switch (result & 0xff) {
    case SQLITE_BUSY:
    case SQLITE_LOCKED:
    case SQLITE_CANTOPEN:
    case SQLITE_PERM:
    case SQLITE_READONLY:
    case SQLITE_AUTH:
    case SQLITE_FULL:
    case SQLITE_IOERR:
    case SQLITE_NOMEM:
        return true;
    default:
        return false;
    }
}

namespace fs = std::filesystem;

std::uintmax_t SizeOf(const std::string& path) {
    std::error_code none;
    const std::uintmax_t size = fs::file_size(path, none);
    return none ? 0 : size;
}

// Its log goes with it, or SQLite would play that log into the new file.
bool SetAside(const std::string& path) {
    std::string aside;
    for (int i = 1; aside.empty() || fs::exists(aside) || fs::exists(aside + "-wal"); ++i)
        aside = path + ".damaged" + std::to_string(i);
    for (const char* part : {"-wal", "-shm", ""})
        if (fs::exists(path + part) && !Files::Move(path + part, aside + part))
            return false;
    Log::Error("{}: damaged; kept as {}", path, aside);
    return true;
}

// A complete mended store waits under this name until it has taken the damaged one's place: whatever a kill
// in between leaves of the old one is then out of date.
std::string Mended(const std::string& path) {
    return path + ".mended";
}
bool TakeMended(const std::string& path) {
    return SetAside(path) && Files::Move(Mended(path), path);
}

} // namespace

int DatabaseFile::Run(const char* sql) {
    return sqlite3_exec(db_, sql, nullptr, nullptr, nullptr);
}

int DatabaseFile::Load(const Row& row) {
    int result = sqlite3_open_v2(path_.c_str(), &db_,
                                 SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX, nullptr);
    if (result != SQLITE_OK)
        return result;
    if (sqlite3_db_readonly(db_, "main") == 1)
        return SQLITE_READONLY;
    sqlite3_busy_timeout(db_, 1500); // the game before may still be ending
    // EXCLUSIVE: two games on one file would double things.
    // NORMAL: a killed game loses nothing that was flushed. Only a power cut may take back the last flushes,
    // each as a whole; waiting for the disk would cost every flush a frame.
    // secure_delete: so that nothing old turns up when a damaged file is mended.
    result = Run("PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;"
                 "PRAGMA secure_delete=ON;"
                 "CREATE TABLE IF NOT EXISTS prefs(key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    if (result != SQLITE_OK)
        return result;

    sqlite3_wal_hook(
        db_,
        [](void* self, sqlite3*, const char*, int pages) {
            static_cast<DatabaseFile*>(self)->TidyLog(pages);
            return SQLITE_OK;
        },
        this);

    const Statement check = Prepare(db_, "PRAGMA quick_check(1)");
    if (!check)
        return sqlite3_errcode(db_);
    result = sqlite3_step(check.get());
    if (result != SQLITE_ROW)
        return result;
    if (TextAt(check.get(), 0) != "ok")
        return SQLITE_CORRUPT;

    const Statement rows = Prepare(db_, "SELECT key, value FROM prefs");
    if (!rows)
        return sqlite3_errcode(db_);
    std::vector<std::pair<std::string, StoredValue>> read; // handed over only when all could be read
    while ((result = sqlite3_step(rows.get())) == SQLITE_ROW)
        read.emplace_back(TextAt(rows.get(), 0), ValueAt(rows.get(), 1));
    if (result != SQLITE_DONE)
        return result;
    sum_ = 0;
    for (const auto& [key, value] : read)
        sum_ += SumOf(key, value);
    const Statement told = Prepare(db_, "PRAGMA user_version");
    if (!told || sqlite3_step(told.get()) != SQLITE_ROW)
        return sqlite3_errcode(db_);
    const auto expected = static_cast<std::uint32_t>(sqlite3_column_int(told.get(), 0));
    if (expected != 0 && expected != sum_)
        return SQLITE_CORRUPT;
    for (auto& [key, value] : read)
        row(std::move(key), std::move(value));
    return SQLITE_OK;
}

bool DatabaseFile::Mend() {
    const std::string path = path_, fresh = path + ".mending";
    sqlite3_close(std::exchange(db_, nullptr));
    const auto records = Salvage(path);
    std::vector<Change> changes;
    for (const auto& [key, value] : records)
        changes.push_back({key, &value});
    for (const char* ending : {"", "-wal", "-shm"})
        Files::Remove(fresh + ending);
    DatabaseFile file;
    file.path_ = fresh;
    const bool written =
        file.OpenLocked([](auto...) {}) == ValueStoreState::Sound && file.Write(changes, false);
    file.Close(); // which brings its log into it
    if (!written || SizeOf(fresh + "-wal") > 0 || !Files::Move(fresh, Mended(path)) || !TakeMended(path))
        return false;
    Log::Error("{}: {} records of the damaged store go on", path, records.size());
    return true;
}

// SQLite's own lock ends when a damaged file is closed, and a second game would find it half mended.
bool DatabaseFile::Lock() {
    using namespace std::chrono_literals;
    lock_ = open((path_ + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (lock_ < 0)
        return true; // nothing can be written there: the file itself will tell
    for (int tries = 30; flock(lock_, LOCK_EX | LOCK_NB) != 0; --tries) {
        if (errno != EWOULDBLOCK && errno != EINTR)
            return true; // a disk that knows no locks
        if (tries == 0)
            return false;
        std::this_thread::sleep_for(50ms); // the game before may still be ending
    }
    return true;
}

void DatabaseFile::NoteLog(bool there) {
    if (lock_ >= 0 && ftruncate(lock_, there) != 0)
        Log::Warning("{}.lock: {}", path_, std::strerror(errno));
}

void DatabaseFile::Unlock() {
    if (lock_ >= 0)
        close(std::exchange(lock_, -1));
}

ValueStoreState DatabaseFile::Open(const std::string& path, const Row& row) {
    Close();
    path_ = path;
    if (Lock())
        return OpenLocked(row);
    Log::Error("{}: another game has it open, nothing will be saved", path);
    Unlock();
    return ValueStoreState::InUse;
}

ValueStoreState DatabaseFile::OpenLocked(const Row& row) {
    const std::string path = path_;
    bool damaged = fs::exists(Mended(path)) && TakeMended(path);
    if (SizeOf(path) > 0 && SizeOf(path + ".lock") > 0 && SizeOf(path + "-wal") == 0) {
        Log::Error("{}: its log is missing, and with it what was saved last", path);
        damaged = true;
    } else if (LogIsCutShort(Files::Read(path + "-wal").value_or(""))) {
        Log::Error("{}: its log is damaged: what was saved last is lost", path);
        damaged = true;
    }
    int result = SQLITE_CORRUPT;
    // A log without its file still holds the last that was saved; SQLite would throw it away.
    if (SizeOf(path) > 0 || SizeOf(path + "-wal") == 0)
        result = Load(row);
    damaged = damaged || (result != SQLITE_OK && !OutOfReach(result));
    if (result != SQLITE_OK && damaged && !OutOfReach(result) && Mend())
        result = Load(row);
    if (result == SQLITE_OK)
        return damaged ? ValueStoreState::Mended : ValueStoreState::Sound;
    Log::Error("{}: can't be opened, nothing will be saved: {}", path, sqlite3_errstr(result));
    sqlite3_close(std::exchange(db_, nullptr));
    return (result & 0xff) == SQLITE_BUSY ? ValueStoreState::InUse : ValueStoreState::OutOfReach;
}

void DatabaseFile::Close() {
    if (tidying_.valid())
        tidying_.wait();
    if (db_)
        NoteLog(false); // before it goes: a kill in between must not look like a lost log
    sqlite3_close(std::exchange(db_, nullptr));
    logNoted_ = false;
    Unlock();
    path_.clear();
}

// Moving the log into the file waits for the disk: no frame may do it.
void DatabaseFile::TidyLog(int pages) {
    using namespace std::chrono_literals;
    if (pages < 1000 || (tidying_.valid() && tidying_.wait_for(0s) != std::future_status::ready))
        return;
    tidying_ = std::async(std::launch::async, [db = db_] {
        sqlite3_wal_checkpoint_v2(db, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
    });
}

int DatabaseFile::Put(const std::vector<Change>& changes, bool clearFirst, std::uint32_t& sum) {
    int result = Run("BEGIN IMMEDIATE");
    if (result == SQLITE_OK && clearFirst)
        result = Run("DELETE FROM prefs");
    if (result != SQLITE_OK)
        return result;
    const Statement old = Prepare(db_, "SELECT value FROM prefs WHERE key = ?");
    const Statement put = Prepare(db_, "REPLACE INTO prefs VALUES(?, ?)");
    const Statement drop = Prepare(db_, "DELETE FROM prefs WHERE key = ?");
    if (!old || !put || !drop)
        return sqlite3_errcode(db_);
    for (const Change& change : changes) {
        BindText(old.get(), 1, change.key);
        if (sqlite3_step(old.get()) == SQLITE_ROW)
            sum -= SumOf(change.key, ValueAt(old.get(), 0));
        sqlite3_reset(old.get());
        if (change.value)
            sum += SumOf(change.key, *change.value);
        sqlite3_stmt* statement = change.value ? put.get() : drop.get();
        BindText(statement, 1, change.key);
        if (change.value)
            BindValue(statement, 2, *change.value);
        sqlite3_step(statement);
        result = sqlite3_reset(statement); // gives the step's error
        if (result != SQLITE_OK)
            return result;
    }
    result = Run(fmt::format("PRAGMA user_version={}", static_cast<std::int32_t>(sum)).c_str());
    return result == SQLITE_OK ? Run("COMMIT") : result;
}

bool DatabaseFile::Write(const std::vector<Change>& changes, bool clearFirst) {
    if (path_.empty())
        return true;
    std::uint32_t sum = clearFirst ? 0 : sum_;
    const int result = db_ ? Put(changes, clearFirst, sum) : SQLITE_CANTOPEN;
    if (result == SQLITE_OK) {
        sum_ = sum;
        if (!std::exchange(logNoted_, true))
            NoteLog(true);
        return true;
    }
    Log::Error("{}: not saved, the next flush tries again: {}", path_, sqlite3_errstr(result));
    if (db_ && !sqlite3_get_autocommit(db_))
        Run("ROLLBACK");
    return false;
}

} // namespace rt
