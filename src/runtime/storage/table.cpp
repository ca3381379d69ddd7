/*
 * Turns described records into SQLite rows and back. ForColumns decides which fields have a column
 * and in which order; the column list, the values of an insert and the reading of a row all go
 * through it, so a value finds its field by position alone. Prepare compiles and binds a
 * statement, Step runs it row by row, and both throw DatabaseError; the Statement handle finalizes
 * itself even then. Select only builds the SQL for Query. A Transaction begins on construction and
 * rolls back on destruction unless Commit has succeeded.
 */
#include "runtime/storage/table.hpp"

#include "runtime/text/json.hpp"
#include "runtime/text/stored_fields.hpp"

#include <fmt/format.h>
#include <sqlite3.h>

namespace rt {

namespace {

// A name can't be bound to a "?", so it is quoted as an SQL identifier, with quotes inside it
// doubled: a"b becomes "a""b".
std::string Quoted(std::string_view name) {
    std::string quoted = "\"";
    for (char c : name)
        quoted += c == '"' ? "\"\"" : std::string(1, c);
    return quoted + '"';
}

// Lists, vectors and inner records are kept as JSON.
SqlValue ValueOf(const Kind& kind, void* value) {
    switch (kind.of) {
    case Kind::Of::Bool:
        return std::int64_t{*static_cast<bool*>(value)};
    case Kind::Of::Int:
        return kind.isSigned ? std::int64_t{*static_cast<std::int32_t*>(value)}
                             : std::int64_t{*static_cast<std::uint32_t*>(value)};
    case Kind::Of::Long:
        return *static_cast<std::int64_t*>(value);
    case Kind::Of::Enum:
        return std::int64_t{kind.getEnum(value)};
    case Kind::Of::Float:
        return double{*static_cast<float*>(value)};
    case Kind::Of::Double:
        return *static_cast<double*>(value);
    case Kind::Of::Text:
        return *static_cast<std::string*>(value);
    case Kind::Of::Asset:
        return kind.assetName(value);
    default:
        return WriteJson(kind, value);
    }
}

void ReadColumn(sqlite3_stmt* row, int column, const Kind& kind, void* value) {
    // NULL leaves the field as newRow made it, so it keeps its default.
    if (sqlite3_column_type(row, column) == SQLITE_NULL)
        return;
    const std::int64_t whole = sqlite3_column_int64(row, column);
    const auto text = [&] {
        const void* bytes = sqlite3_column_blob(row, column);
        return std::string(static_cast<const char*>(bytes),
                           static_cast<std::size_t>(sqlite3_column_bytes(row, column)));
    };
    switch (kind.of) {
    case Kind::Of::Bool:
        *static_cast<bool*>(value) = whole != 0;
        return;
    // Serves unsigned fields too: 4000000000 is cast to -294967296, whose 32 bits read as
    // 4000000000 again.
    case Kind::Of::Int:
        *static_cast<std::int32_t*>(value) = static_cast<std::int32_t>(whole);
        return;
    case Kind::Of::Long:
        *static_cast<std::int64_t*>(value) = whole;
        return;
    case Kind::Of::Enum:
        kind.setEnum(value, whole);
        return;
    case Kind::Of::Float:
        *static_cast<float*>(value) = static_cast<float>(sqlite3_column_double(row, column));
        return;
    case Kind::Of::Double:
        *static_cast<double*>(value) = sqlite3_column_double(row, column);
        return;
    case Kind::Of::Text:
        *static_cast<std::string*>(value) = text();
        return;
    case Kind::Of::Asset:
        kind.assetName(value) = text();
        return;
    default:
        ReadJson(text(), kind, value);
        return;
    }
}

template<class Use> void ForColumns(const Record& record, Use use) {
    ForStoredFields(record, [&](const Field& field, const char* name, const FieldRule& rule) {
        if (field.kind().of != Kind::Of::Reference)
            use(field, name, rule);
    });
}

std::string ColumnsOf(const Record& record) {
    std::string columns;
    ForColumns(record, [&](const Field&, const char* name, const FieldRule&) {
        columns += (columns.empty() ? "" : ", ") + Quoted(name);
    });
    return columns;
}

} // namespace

Database::Database(const std::string& file) : db_(nullptr, sqlite3_close) {
    sqlite3* db = nullptr;
    const int result =
        sqlite3_open_v2(file.c_str(), &db, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    // Taken over before the check: SQLite usually gives a handle even when opening fails, which
    // holds the message and must be closed. It is null only when memory ran out.
    db_.reset(db);
    if (result != SQLITE_OK)
        throw DatabaseError(fmt::format("{}: {}", file, db ? sqlite3_errmsg(db) : "out of memory"));
}

Database::Statement Database::Prepare(std::string_view sql, const std::vector<SqlValue>& values) {
    sqlite3_stmt* raw = nullptr;
    const int result = sqlite3_prepare_v2(db_.get(), sql.data(), static_cast<int>(sql.size()), &raw, nullptr);
    Statement statement(raw, sqlite3_finalize);
    // An empty text or a mere comment compiles without error but gives no statement.
    if (result != SQLITE_OK || !raw)
        throw DatabaseError(fmt::format("{}: {}", sqlite3_errmsg(db_.get()), sql));
    // SQLite would take a parameter without a value for NULL and say nothing.
    if (sqlite3_bind_parameter_count(raw) != static_cast<int>(values.size()))
        throw DatabaseError(fmt::format("{} values given: {}", values.size(), sql));
    int index = 0;
    for (const SqlValue& value : values) {
        // Parameters count from 1. An empty SqlValue matches no branch and stays unbound, which
        // means NULL. Text is copied by SQLite, so the statement doesn't depend on how long values
        // lives.
        ++index;
        if (auto* whole = std::get_if<std::int64_t>(&value))
            sqlite3_bind_int64(raw, index, *whole);
        else if (auto* real = std::get_if<double>(&value))
            sqlite3_bind_double(raw, index, *real);
        else if (auto* text = std::get_if<std::string>(&value))
            sqlite3_bind_text64(raw, index, text->data(), text->size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    return statement;
}

bool Database::Step(sqlite3_stmt* statement) {
    const int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE)
        throw DatabaseError(fmt::format("{}: {}", sqlite3_errmsg(db_.get()), sqlite3_sql(statement)));
    return result == SQLITE_ROW;
}

void Database::Execute(std::string_view sql, const std::vector<SqlValue>& values) {
    const Statement statement = Prepare(sql, values);
    while (Step(statement.get())) {
    }
}

std::int64_t Database::Insert(const Record& record, const void* row) {
    std::vector<SqlValue> values;
    std::string marks;
    ForColumns(record, [&](const Field& field, const char*, const FieldRule& rule) {
        // A description's accessors serve reading and writing alike.
        SqlValue value = ValueOf(field.kind(), field.at(const_cast<void*>(row)));
        // A key of 0 goes in as NULL, for which SQLite picks an id if the column is an INTEGER
        // PRIMARY KEY.
        const bool chosen = rule.primaryKey && value == SqlValue(std::int64_t{0});
        values.push_back(chosen ? SqlValue() : std::move(value));
        marks += marks.empty() ? "?" : ", ?";
    });
    Execute(fmt::format("INSERT INTO {} ({}) VALUES ({})", Quoted(record.name), ColumnsOf(record), marks),
            values);
    return sqlite3_last_insert_rowid(db_.get());
}

void Database::Select(const Record& record, std::string_view rest, const std::vector<SqlValue>& values,
                      const std::function<void*()>& newRow) {
    Query(record, fmt::format("SELECT {} FROM {} {}", ColumnsOf(record), Quoted(record.name), rest), values,
          newRow);
}

void Database::Query(const Record& record, std::string_view sql, const std::vector<SqlValue>& values,
                     const std::function<void*()>& newRow) {
    const Statement statement = Prepare(sql, values);
    while (Step(statement.get())) {
        // Each row is filled before the next is asked for, since the vector behind newRow may move
        // its rows as it grows.
        void* row = newRow();
        int column = 0;
        ForColumns(record, [&](const Field& field, const char*, const FieldRule&) {
            ReadColumn(statement.get(), column++, field.kind(), field.at(row));
        });
    }
}

bool Database::InTransaction() const {
    return !sqlite3_get_autocommit(db_.get());
}

Transaction::Transaction(Database& database) : database_(database) {
    // IMMEDIATE takes the write lock now instead of at the first write. Within an open transaction
    // BEGIN fails and this throws; the destructor then doesn't run, and the outer transaction
    // stays open.
    database.Execute("BEGIN IMMEDIATE");
}

Transaction::~Transaction() {
    // Not by Execute, which could throw out of a destructor. When SQLite has already rolled back
    // by itself, this merely fails, and the result is ignored.
    if (open_)
        sqlite3_exec(database_.db_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

void Transaction::Commit() {
    database_.Execute("COMMIT"); // when it fails, the end undoes all
    open_ = false;
}

} // namespace rt
