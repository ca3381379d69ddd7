// Records as rows of a database.
#include "runtime/storage/files.hpp"
#include "runtime/storage/table.hpp"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

enum class Cause { Hunger, Zombie };
BOOST_DESCRIBE_ENUM(Cause, Hunger, Zombie)

struct Death {
    int id = 0;
    std::string place;
    Cause cause{};
    unsigned day = 0;
    float hours = 0;
    std::vector<std::string> carried{};
    rt::Vec3 where{0};
    bool operator==(const Death&) const = default;
    static std::span<const rt::FieldRule> FieldRules() {
        static const rt::FieldRule rules[] = {{.field = "id", .primaryKey = true},
                                              {.field = "day", .storedAs = "Day \"n\""}};
        return rules;
    }
    DESCRIBE(Death, (), id, place, cause, day, hours, carried, where)
};

} // namespace

TEST(Table, RowsComeBackAfterReopening) {
    const std::string file = rt::Files::DataDirectory() + "/rows.db";
    const Death death{4,        "'); DROP TABLE Death; --", Cause::Zombie, 4000000000u, 0.1f, {"Axe", " "},
                      {1, 2, 3}};
    {
        rt::Database database(file);
        database.CreateTable<Death>();
        EXPECT_EQ(database.Insert(death), 4);
        EXPECT_EQ(database.Insert(Death{}), 5);
    }
    rt::Database database(file);
    database.CreateTable<Death>();
    EXPECT_EQ(database.Select<Death>("WHERE place = ?", {death.place}), std::vector{death});
    EXPECT_EQ(database.Select<Death>("ORDER BY id DESC")[0].id, 5);

    EXPECT_THROW(database.Insert(death), rt::DatabaseError);
    database.Replace(Death{.id = 4, .place = "Forest"});
    EXPECT_EQ(database.Select<Death>("WHERE id = ?", {4})[0].place, "Forest");
    EXPECT_EQ(database.Select<Death>().size(), 2u);
    std::filesystem::remove(file);
}

TEST(Table, UnfinishedTransactionLeavesNothing) {
    rt::Database database(":memory:");
    database.CreateTable<Death>();
    {
        rt::Transaction transaction(database);
        database.Insert(Death{});
        EXPECT_THROW(rt::Transaction{database}, rt::DatabaseError);
        EXPECT_TRUE(database.InTransaction());
    }
    EXPECT_TRUE(database.Select<Death>().empty());
    rt::Transaction transaction(database);
    database.Insert(Death{});
    transaction.Commit();
    EXPECT_FALSE(database.InTransaction());
    EXPECT_EQ(database.Select<Death>().size(), 1u);
}

TEST(Table, OlderTableGetsItsNewColumns) {
    rt::Database database(":memory:");
    database.Execute("CREATE TABLE Death (place TEXT, gone INTEGER)");
    database.Execute("INSERT INTO Death VALUES (?, ?)", {"Bunker", 1});
    database.CreateTable<Death>();
    const auto rows = database.Select<Death>();
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0], (Death{.place = "Bunker"}));
}

TEST(Table, RefusalsAreErrors) {
    EXPECT_THROW(rt::Database("/nowhere/at/all.db"), rt::DatabaseError);
    rt::Database database(":memory:");
    EXPECT_THROW(database.Select<Death>(), rt::DatabaseError);
    database.CreateTable<Death>();
    EXPECT_THROW(database.Select<Death>("WHERE id = ?"), rt::DatabaseError);
    EXPECT_THROW(database.Execute(""), rt::DatabaseError);
}
