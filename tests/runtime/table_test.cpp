// Records as rows of a database.
#include "runtime/storage/files.hpp"
#include "runtime/storage/table.hpp"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

// Goes into an INTEGER column, so it is stored by number and not by name.
enum class Cause { Hunger, Zombie };
BOOST_DESCRIBE_ENUM(Cause, Hunger, Zombie)

struct Death {
    // Zero leaves the choice of the key to the database.
    int id = 0;
    std::string place;
    Cause cause{};
    unsigned day = 0;
    float hours = 0;
    std::vector<std::string> carried{};
    // The name is an SQL keyword, so statements have to quote it.
    rt::Vec3 where{0};
    bool operator==(const Death&) const = default;
    static std::span<const rt::FieldRule> FieldRules() {
        // Static because the span returned refers to it and outlives the call.
        static const rt::FieldRule rules[] = {{.field = "id", .primaryKey = true},
                                              {.field = "day", .storedAs = "Day \"n\""}};
        return rules;
    }
    DESCRIBE(Death, (), id, place, cause, day, hours, carried, where)
};

// Can be called again on a file that has its rows. The column names must match the rules above,
// with quotes inside a name doubled.
void CreateTable(rt::Database& database) {
    database.Execute("CREATE TABLE IF NOT EXISTS Death (id INTEGER PRIMARY KEY, place TEXT, cause INTEGER, "
                     "\"Day \"\"n\"\"\" INTEGER, hours REAL, carried TEXT, \"where\" TEXT)");
}

} // namespace

TEST(Table, RowsComeBackAfterReopening) {
    const std::string file = rt::Files::DataDirectory() + "/rows.db";
    // Chosen to break careless storing: SQL in a text, a day above the signed 32-bit range, a
    // fraction that is not exact.
    const Death death{4,        "'); DROP TABLE Death; --", Cause::Zombie, 4000000000u, 0.1f, {"Axe", " "},
                      {1, 2, 3}};
    {
        // The block closes this connection, so the rows below come from the file.
        rt::Database database(file);
        CreateTable(database);
        EXPECT_EQ(database.Insert(death), 4);
        EXPECT_EQ(database.Insert(Death{}), 5);
    }
    rt::Database database(file);
    CreateTable(database);
    EXPECT_EQ(database.Select<Death>("WHERE place = ?", {death.place}), std::vector{death});
    EXPECT_EQ(database.Select<Death>("ORDER BY id DESC")[0].id, 5);

    // The key 4 is taken, and the failed insert must add no row.
    EXPECT_THROW(database.Insert(death), rt::DatabaseError);
    EXPECT_EQ(database.Select<Death>().size(), 2u);
    std::filesystem::remove(file);
}

TEST(Table, UnfinishedTransactionLeavesNothing) {
    rt::Database database(":memory:");
    CreateTable(database);
    {
        // Left without Commit, it undoes the insert at the end of the block. The second one is
        // refused and leaves the first running.
        rt::Transaction transaction(database);
        database.Insert(Death{});
        EXPECT_THROW(rt::Transaction{database}, rt::DatabaseError);
        EXPECT_TRUE(database.InTransaction());
    }
    EXPECT_TRUE(database.Select<Death>().empty());
    rt::Transaction transaction(database);
    database.Insert(Death{});
    // The object still lives during the checks below, but the transaction is over.
    transaction.Commit();
    EXPECT_FALSE(database.InTransaction());
    EXPECT_EQ(database.Select<Death>().size(), 1u);
}

TEST(Table, RefusalsAreErrors) {
    EXPECT_THROW(rt::Database("/nowhere/at/all.db"), rt::DatabaseError);
    rt::Database database(":memory:");
    // Has to come before CreateTable, as the missing table is the point.
    EXPECT_THROW(database.Select<Death>(), rt::DatabaseError);
    CreateTable(database);
    // A placeholder without a value is refused.
    EXPECT_THROW(database.Select<Death>("WHERE id = ?"), rt::DatabaseError);
    EXPECT_THROW(database.Execute(""), rt::DatabaseError);
}
