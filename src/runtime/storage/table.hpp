// Records as rows of an SQLite file: one table a record type, one column a stored field.
//
//   Database statistics(Files::DataDirectory() + "/statistics.db");
//   statistics.Execute("CREATE TABLE IF NOT EXISTS Death (place TEXT, day INTEGER)");
//   statistics.Insert(Death{.place = "Forest"});
//   auto here = statistics.Select<Death>("WHERE place = ? ORDER BY day", {"Forest"});
//
// Every call throws DatabaseError when the database refuses.
#pragma once

#include "runtime/scene/describe.hpp"

#include <memory>
#include <stdexcept>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace rt {

struct DatabaseError : std::runtime_error {
    using runtime_error::runtime_error;
};

// What takes the place of a "?". Values never become part of the SQL text.
using SqlValue = std::variant<std::monostate, std::int64_t, double, std::string>;

class Database {
public:
    explicit Database(const std::string& file); // made when missing; ":memory:" for none
    void Execute(std::string_view sql, const std::vector<SqlValue>& values = {});

    // Returns the row's id. A whole-number primary key of 0 is chosen by the database.
    template<class T> std::int64_t Insert(const T& row) { return Insert(RecordOf<T>(), &row); }
    template<class T>
    std::vector<T> Select(std::string_view rest = "", const std::vector<SqlValue>& values = {}) {
        std::vector<T> rows;
        Select(RecordOf<T>(), rest, values, [&]() -> void* { return &rows.emplace_back(); });
        return rows;
    }

    // Of any statement: its columns go to the record's fields in their order.
    template<class T> std::vector<T> Query(std::string_view sql, const std::vector<SqlValue>& values = {}) {
        std::vector<T> rows;
        Query(RecordOf<T>(), sql, values, [&]() -> void* { return &rows.emplace_back(); });
        return rows;
    }

    bool InTransaction() const;

private:
    friend class Transaction;
    using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;
    Statement Prepare(std::string_view sql, const std::vector<SqlValue>& values);
    bool Step(sqlite3_stmt* statement); // whether there is a row
    std::int64_t Insert(const Record& record, const void* row);
    void Select(const Record& record, std::string_view rest, const std::vector<SqlValue>& values,
                const std::function<void*()>& newRow);
    void Query(const Record& record, std::string_view sql, const std::vector<SqlValue>& values,
               const std::function<void*()>& newRow);

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> db_;
};

// All that happens while it lives is kept by Commit, or else undone.
class Transaction {
public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;
    void Commit();

private:
    Database& database_;
    bool open_ = true;
};

} // namespace rt
