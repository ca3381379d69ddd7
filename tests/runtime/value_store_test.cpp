/*
 * Tests ValueStore, a static key-value store over an SQLite file, by what is left after its folder
 * is opened again. Set and Delete take effect in the files with Flush, and Open answers with a
 * state: Sound, Mended, InUse or OutOfReach. The tests bring about these states by spoiling the
 * file or its log, by taking away permissions, and by forking processes that hold, kill or race
 * for the store. Damage has to be noticed, mended once and followed by a Sound open, with the
 * spoilt file kept aside.
 */
#include "runtime/storage/value_store.hpp"

#include "full_disk.hpp"
#include "runtime/math/random.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <atomic>
#include <cmath>
#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace rt;

namespace {

// Clears the folder and opens a new store for each test. Since the store is static, whatever a
// test leaves open is closed by the destructor.
class StoreTest : public testing::Test {
protected:
    // The folder is emptied before Open, so leftover logs, locks or mended copies can't influence
    // the state.
    StoreTest() {
        std::filesystem::remove_all(directory);
        std::filesystem::create_directories(directory);
        ValueStore::Open(directory);
    }
    // Also runs after tests that end with the store closed, so Close must bear being called twice.
    ~StoreTest() override { ValueStore::Close(); }
    // Has no Close of its own: Open has to let go of the store at hand first, without flushing
    // what is pending.
    void Reopen() { ValueStore::Open(directory); }

    const std::string directory = Files::DataDirectory() + "/store";
    // Built from directory and therefore declared after it. Suffixes on this path give the
    // neighbours: "-wal", ".lock", ".mended" and ".damaged1".
    const std::string file = directory + "/store.db";
};

} // namespace

TEST_F(StoreTest, ValuesKeepTheirTypeAndLiveFromFlushToFlush) {
    const std::string key = "ключ\n\"'; DROP TABLE prefs;--", text = "<xml>\n  строка\r\n</xml> ";
    ValueStore::SetString(key, text);
    // An empty key is a key like others, and the explicit length carries the zero byte into the
    // value.
    ValueStore::SetString("", std::string("a\0b", 3));
    ValueStore::SetString("empty", "");
    ValueStore::SetInt("int", -5);
    ValueStore::SetFloat("float", 5);
    ValueStore::SetInt("retyped", 1);
    // Replaces the int under the same key. Afterwards the key has one value, of the new type.
    ValueStore::SetFloat("retyped", 1);
    ValueStore::SetInt("gone", 1);
    ASSERT_TRUE(ValueStore::Flush());
    ValueStore::Delete("gone");
    ASSERT_TRUE(ValueStore::Flush());
    ValueStore::SetInt("int", 6); // never flushed
    Reopen();

    EXPECT_EQ(ValueStore::GetString(key), text);
    EXPECT_EQ(ValueStore::GetString(""), std::string("a\0b", 3));
    // An empty string that was stored must win over the fallback.
    EXPECT_EQ(ValueStore::GetString("empty", "x"), "");
    EXPECT_EQ(ValueStore::GetInt("int"), -5);
    EXPECT_EQ(ValueStore::GetFloat("float"), 5);
    // The 5 would fit an int, but values are not converted, so the fallback comes back.
    EXPECT_EQ(ValueStore::GetInt("float", 9), 9); // another type
    EXPECT_EQ(ValueStore::GetFloat("retyped"), 1);
    EXPECT_FALSE(ValueStore::Has("gone"));

    ValueStore::DeleteAll();
    ValueStore::SetInt("new", 1);
    ASSERT_TRUE(ValueStore::Flush());
    Reopen();
    EXPECT_FALSE(ValueStore::Has("int"));
    EXPECT_EQ(ValueStore::GetInt("new"), 1);
}

TEST_F(StoreTest, AFullDiskIsToldOnceAndLosesNothing) {
    std::string told;
    // Gathers the notices in one string: true adds "full ", false adds "again ".
    const int listener = ValueStore::refused.Add([&](bool refused) { told += refused ? "full " : "again "; });
    {
        const FullDisk disk;
        // Three refusals in a row may give one notice. The value of the last round is the one to
        // keep.
        for (int i = 0; i < 3; ++i) {
            ValueStore::SetInt("a", i);
            EXPECT_FALSE(ValueStore::Flush());
        }
        EXPECT_TRUE(ValueStore::Refused());
    }
    // Succeeds without a new Set, so refused values must have stayed pending.
    EXPECT_TRUE(ValueStore::Flush());
    // A second success must not be announced again.
    ValueStore::SetInt("b", 1);
    EXPECT_TRUE(ValueStore::Flush());
    EXPECT_EQ(told, "full again ");
    ValueStore::refused.Remove(listener);
    Reopen();
    // Refused flushes must not leave anything that the next open takes for damage.
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Sound);
    EXPECT_EQ(ValueStore::GetInt("a"), 2);
}

TEST_F(StoreTest, OneGameAtATime) {
    ValueStore::SetInt("a", 1);
    ValueStore::Flush();
    const pid_t child = fork();
    if (child == 0) {
        // The child has copied the parent's open store, but the folder is held by the parent, so
        // its own Open is turned away and leaves the store unusable.
        const bool refused = ValueStore::Open(directory) == ValueStoreState::InUse && !ValueStore::Usable();
        ValueStore::SetInt("a", 2);
        // Leaves at once, without the fixture's destructor, which belongs to the parent.
        _exit(refused && !ValueStore::Flush() ? 0 : 1);
    }
    int result = 1;
    waitpid(child, &result, 0);
    EXPECT_EQ(result, 0);
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Sound);
    // Had the child's value got through, this would be 2.
    EXPECT_EQ(ValueStore::GetInt("a"), 1);
}

TEST_F(StoreTest, WhatCantBeReadOrWrittenIsLeftAlone) {
    ValueStore::SetInt("a", 1);
    ValueStore::Flush();
    ValueStore::Close();
    // Taken after Close, to be compared byte for byte once the child has tried to write.
    const std::string before = Files::Read(file).value();
    const pid_t child = fork();
    if (child == 0) { // root may write everywhere
        std::filesystem::permissions(Files::DataDirectory(), std::filesystem::perms(0755));
        // Without write permission on the folder no log or lock can be created in it, and the file
        // below is read-only too.
        std::filesystem::permissions(directory, std::filesystem::perms(0555));
        std::filesystem::permissions(file, std::filesystem::perms(0444));
        // Root ignores permission bits, so the child gives up that user, and does it last, while
        // it still may change the permissions.
        if (getuid() == 0 && setuid(65534) != 0)
            _exit(2);
        const bool refused = ValueStore::Open(directory) == ValueStoreState::OutOfReach;
        ValueStore::SetInt("a", 2);
        _exit(refused && !ValueStore::Flush() ? 0 : 1);
    }
    int result = 1;
    waitpid(child, &result, 0);
    // Makes the folder writable again, or it could not be emptied below.
    std::filesystem::permissions(directory, std::filesystem::perms(0755));
    std::filesystem::permissions(file, std::filesystem::perms(0644));
    EXPECT_EQ(result, 0);
    EXPECT_EQ(Files::Read(file), before);
    std::filesystem::remove_all(directory);
    // A folder with the name of the file: it can't be opened as a database and must not be
    // replaced by one.
    std::filesystem::create_directories(file); // no file at all
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::OutOfReach);
}

// Each page in turn is lost. What lies on the others goes on: short values, long ones, numbers of all sizes.
TEST_F(StoreTest, ALostPageCostsOnlyItsRecords) {
    constexpr int kShort = 900, kLong = 12;
    // Mixes sizes and signs: 0 gives -100, 3 gives -4500, 5 gives 12500, and 899 gives 404100500,
    // still within an int.
    const auto number = [](int i) { return i % 2 ? i * i * (i % 3 - 1) * 500 : i % 200 - 100; };
    // The first text is empty and the last has 18700 letters, so the long ones spread over several
    // pages.
    const auto text = [](int i) { return std::string(static_cast<std::size_t>(i) * 1700, char('a' + i)); };
    for (int i = 0; i < kShort; ++i)
        ValueStore::SetInt("key" + std::to_string(i), number(i));
    for (int i = 0; i < kLong; ++i) {
        ValueStore::SetString("text" + std::to_string(i), text(i));
        ValueStore::SetFloat("part" + std::to_string(i), float(i) / 7);
    }
    ValueStore::SetInt("gone", 1);
    ValueStore::Flush();
    // Deleted after a flush of its own. Remains of it in the file must not come back by mending.
    ValueStore::Delete("gone");
    ValueStore::Flush();
    ValueStore::Close();
    const std::string good = Files::Read(file).value();
    for (std::size_t page = 0; page < good.size(); page += 4096) {
        std::string damaged = good;
        // Overwrites one page and keeps the size of the file, so the other pages stay where they
        // were.
        damaged.replace(page, 4096, 4096, 'x');
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged));
        Reopen();
        ASSERT_TRUE(ValueStore::Usable());
        // Holds for every page of the file, including those with nothing but a piece of a long
        // text.
        ASSERT_EQ(ValueStore::State(), ValueStoreState::Mended);
        int left = 0;
        for (int i = 0; i < kShort; ++i)
            if (const std::string key = "key" + std::to_string(i); ValueStore::Has(key)) {
                ++left;
                ASSERT_EQ(ValueStore::GetInt(key), number(i));
            }
        // With 900 keys, at least 601 have to be left.
        EXPECT_GT(left, kShort - 300) << page / 4096;
        int texts = 0;
        for (int i = 0; i < kLong; ++i) {
            texts += ValueStore::GetString("text" + std::to_string(i), "?") == text(i);
            // A lost number gives the fallback, which equals the expected one, so this fails on a
            // wrong value and not on a missing one.
            const float part = ValueStore::GetFloat("part" + std::to_string(i), float(i) / 7);
            ASSERT_EQ(part, float(i) / 7);
        }
        // At least 4 of the 12 texts have to come through whole.
        EXPECT_GE(texts, kLong / 3) << page / 4096;
        EXPECT_FALSE(ValueStore::Has("gone"));
        EXPECT_EQ(Files::Read(file + ".damaged1"), damaged);
        ValueStore::SetInt("anew", 1);
        EXPECT_TRUE(ValueStore::Flush());
        // The mended store must be in order by itself, so the next open has nothing to mend.
        Reopen();
        EXPECT_EQ(ValueStore::State(), ValueStoreState::Sound);
        EXPECT_EQ(ValueStore::GetInt("anew"), 1);
    }
}

// SQLite itself notices none of it: the file is in order, only a text reads otherwise.
TEST_F(StoreTest, OneWrongByteInAnyRecordIsNoticed) {
    // Longer than two pages of 4096, so much of it lies apart from its record.
    const std::string text(9000, 't');
    for (int i = 0; i < 30; ++i)
        ValueStore::SetInt("key" + std::to_string(i), i);
    // NaN is not equal to itself, and minus zero equals zero with other bits. Neither may make an
    // undamaged store look damaged.
    ValueStore::SetFloat("none", std::nanf(""));
    ValueStore::SetFloat("zero", -0.f);
    ValueStore::SetString("place", text);
    ValueStore::Flush();
    // An overwritten and a deleted record must not upset the check either: the open below has to
    // find the store Sound.
    ValueStore::SetString("place", text + "end");
    ValueStore::Delete("key7");
    ValueStore::Flush();
    Reopen();
    ASSERT_EQ(ValueStore::State(), ValueStoreState::Sound);
    ValueStore::Close();
    std::string bytes = Files::Read(file).value();
    // A run of 900 equal letters can come only from the long text. One letter in its middle
    // changes, and nothing of the file's structure does.
    bytes[bytes.find(std::string(900, 't')) + 500] = 'T';
    ASSERT_TRUE(Files::Write(file, bytes));
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Mended);
    // The text is kept, with its 9003 letters. Its content is not compared, because one letter may
    // be wrong.
    EXPECT_EQ(ValueStore::GetString("place").size(), text.size() + 3);
    EXPECT_EQ(ValueStore::GetInt("key29"), 29);
    EXPECT_FALSE(ValueStore::Has("key7"));
    // Compared inside EXPECT_TRUE, so a failure doesn't print the whole file.
    EXPECT_TRUE(Files::Read(file + ".damaged1") == bytes);
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Sound);
}

// What was saved last lies in the log. Without it SQLite goes on from an older game.
TEST_F(StoreTest, ALostLogIsNoticed) {
    ValueStore::SetInt("day", 1);
    ValueStore::Flush();
    // Brings day 1 into the file itself. The days 2 to 5 that follow stay in the log, as the
    // checks below show.
    Reopen();
    for (int day = 2; day < 6; ++day) {
        ValueStore::SetInt("day", day);
        ValueStore::Flush();
    }
    const auto bytes = [&](const char* part) { return Files::Read(file + part).value(); };
    // The three are read while the store is open and belong to the same moment, as a kill would
    // leave them.
    const std::string store = bytes(""), log = bytes("-wal"), lock = bytes(".lock");
    // Puts the folder into the state after a kill, with the given log or, for an empty string,
    // with none, and returns what Open says. Close comes first, so that it can't write into the
    // files put back.
    const auto killedThen = [&](const std::string& logLeft) {
        ValueStore::Close();
        std::filesystem::remove_all(directory);
        Files::Write(file, store);
        Files::Write(file + ".lock", lock);
        if (!logLeft.empty())
            Files::Write(file + "-wal", logLeft);
        return ValueStore::Open(directory);
    };
    EXPECT_EQ(killedThen(log), ValueStoreState::Sound);
    EXPECT_EQ(ValueStore::GetInt("day"), 5);
    // The file alone is a valid but older database. It opens with day 1, and the state has to tell
    // that something is missing.
    EXPECT_EQ(killedThen(""), ValueStoreState::Mended);
    EXPECT_EQ(ValueStore::GetInt("day"), 1);
    // One flipped bit each in the log's header, in the header of its first frame and in the page
    // after it. SQLite would quietly ignore a log from the first wrong checksum on.
    for (const std::size_t at : {std::size_t(20), std::size_t(40), std::size_t(2000)}) {
        std::string damaged = log;
        damaged[at] = static_cast<char>(damaged[at] ^ 4);
        EXPECT_EQ(killedThen(damaged), ValueStoreState::Mended) << at;
    }
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Sound);
    ValueStore::Close();
    std::filesystem::remove(file);
    // A lock file alone, with no store beside it, counts as a new start and not as a loss.
    Files::Write(file + ".lock", lock);
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Sound) << "he has thrown his game away";
}

// Bytes as they come from failing disks, also in the log that a kill leaves.
TEST_F(StoreTest, NoDamageEndsTheGame) {
    // A fixed seed, so that a failing round can be repeated.
    Random::Seed(3);
    for (int i = 0; i < 500; ++i)
        ValueStore::SetString("key" + std::to_string(i),
                              std::string(static_cast<std::size_t>(i * 7 % 300), 'k'));
    ValueStore::Flush();
    // Closing and opening again puts the 500 texts into the file and starts a new log for "last".
    ValueStore::Close();
    ValueStore::Open(directory);
    ValueStore::SetInt("last", 1);
    ValueStore::Flush();
    // The log has to be read before Close, which normally folds it into the file and removes it.
    const std::string good = Files::Read(file).value(), log = Files::Read(file + "-wal").value();
    ValueStore::Close();
    for (int round = 0; round < 50; ++round) {
        std::string damaged = good, damagedLog = log;
        // Up to 39 bytes in each are replaced, since the upper bound is left out. The same rule
        // keeps the index inside the string.
        for (std::string* bytes : {&damaged, &damagedLog})
            for (int i = Random::Int(0, 40); i > 0; --i)
                (*bytes)[static_cast<std::size_t>(Random::Int(0, static_cast<int>(bytes->size())))] =
                    static_cast<char>(Random::Int(0, 256));
        // Cuts the file at a random hundredth of its length, in the extreme down to nothing.
        if (round % 3 == 0)
            damaged.resize(damaged.size() / 100 * static_cast<std::size_t>(Random::Int(0, 100)));
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged) && Files::Write(file + "-wal", damagedLog));
        Reopen();
        // No value is expected to survive such damage. The store must open and be able to save.
        ASSERT_TRUE(ValueStore::Usable());
        ValueStore::SetInt("anew", 1);
        ASSERT_TRUE(ValueStore::Flush());
    }
    std::filesystem::remove_all(directory); // the header is lost, and the log still holds the last flush
    ASSERT_TRUE(Files::Write(file, std::string(4096, 'x') + good.substr(4096)) &&
                Files::Write(file + "-wal", log));
    Reopen();
    // "last" was saved after the file was closed once, so it is the log that has to bring it back.
    EXPECT_EQ(ValueStore::GetInt("last"), 1);
    EXPECT_TRUE(ValueStore::Has("key499"));
}

// A child flushes one number under many keys, over and over, and is killed somewhere in it.
TEST_F(StoreTest, AKillLeavesTheLastFlush) {
    // Frees the store for the child, which would otherwise be refused.
    ValueStore::Close();
    constexpr int kKeys = 300;
    int last = 0;
    for (int round = 0; round < 20; ++round) {
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        const pid_t child = fork();
        if (child == 0) {
            ValueStore::Open(directory);
            // Runs until the kill. Starting above the last number seen keeps the rounds apart.
            for (int n = last + 1;; ++n) {
                for (int i = 0; i < kKeys; ++i)
                    ValueStore::SetInt("key" + std::to_string(i), n);
                // Tells the number once it is saved, not before, so the parent may demand it
                // afterwards.
                if (!ValueStore::Flush() || write(pipes[1], &n, sizeof n) != sizeof n)
                    _exit(1);
            }
        }
        // The child must hold the last writing end, so that its death ends the reading below.
        close(pipes[1]);
        int flushed = 0;
        // Lets one to four flushes go by before the kill, so that it meets logs of different
        // lengths.
        for (int i = 0; i <= round % 4; ++i)
            ASSERT_EQ(read(pipes[0], &flushed, sizeof flushed), ssize_t(sizeof flushed));
        for (std::atomic<int> spin = round * 40000; spin > 0; --spin) // each round hits another moment
            ;
        kill(child, SIGKILL);
        // The store can be opened here once the child is gone and has let go of it.
        waitpid(child, nullptr, 0);
        while (read(pipes[0], &flushed, sizeof flushed) > 0) // told before the kill
            ;
        close(pipes[0]);

        Reopen();
        ASSERT_EQ(ValueStore::State(), ValueStoreState::Sound) << "a kill does no damage";
        last = ValueStore::GetInt("key0");
        // One more than told is fine: the child may have died after the flush and before telling.
        ASSERT_GE(last, flushed);
        for (int i = 0; i < kKeys; ++i)
            ASSERT_EQ(ValueStore::GetInt("key" + std::to_string(i)), last) << "half a flush";
        ValueStore::Close();
        ASSERT_FALSE(std::filesystem::exists(file + ".damaged1"));
    }
}

// Both games find the damage at the same time. One mends it; the others wait, or are told that it is in use.
TEST_F(StoreTest, TwoStartsAtOnceMendADamagedStoreOnce) {
    for (int i = 0; i < 400; ++i)
        ValueStore::SetInt("key" + std::to_string(i), i);
    ValueStore::Flush();
    ValueStore::Close();
    std::string damaged = Files::Read(file).value();
    // Spoils the first page, which holds the header of the database.
    damaged.replace(0, 4096, 4096, 'x');
    for (int round = 0; round < 5; ++round) {
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged));
        // Closing the writing end in the parent releases the three children together. Nothing is
        // ever written to the pipe.
        int go[2];
        ASSERT_EQ(pipe(go), 0);
        std::vector<pid_t> games;
        for (int i = 0; i < 3; ++i)
            if (games.push_back(fork()); games.back() == 0) {
                // Its own copy of the writing end would keep the read below from ending.
                close(go[1]);
                char none;
                [[maybe_unused]] const auto begun = read(go[0], &none, 1);
                const ValueStoreState state = ValueStore::Open(directory);
                const bool whole = ValueStore::GetInt("key399") == 399;
                // The parent adds the codes: 1 means mended and whole, 0 refused or whole without
                // mending. A failure counts 50, so it can't hide in a sum of 1.
                _exit(state == ValueStoreState::Mended && whole                            ? 1
                      : state == ValueStoreState::InUse || (ValueStore::Usable() && whole) ? 0
                                                                                           : 50);
            }
        close(go[0]);
        close(go[1]);
        int mended = 0;
        for (const pid_t game : games) {
            int result = 0;
            waitpid(game, &result, 0);
            mended += WEXITSTATUS(result);
        }
        EXPECT_EQ(mended, 1);
        Reopen();
        EXPECT_EQ(ValueStore::GetInt("key399"), 399);
        // The children of the next round need the store free.
        ValueStore::Close();
    }
}

// What a kill leaves at each step of putting the mended store in the damaged one's place.
TEST_F(StoreTest, AKillWhileMendingLosesNothing) {
    ValueStore::SetInt("a", 1);
    ValueStore::Flush();
    // Taken before Close for the log and after it for the file, so that each holds the value.
    const std::string log = Files::Read(file + "-wal").value();
    ValueStore::Close();
    const std::string mended = Files::Read(file).value();
    // Four states, with the mended copy finished in each: the damaged file and its log both there,
    // one of them gone, or both.
    for (const bool fileLeft : {true, false})
        for (const bool logLeft : {true, false}) {
            std::filesystem::remove_all(directory);
            ASSERT_TRUE(Files::Write(file + ".mended", mended));
            if (fileLeft)
                Files::Write(file, std::string(8192, 'x'));
            // Keeps the header of the log and spoils what follows, so the log can't supply the
            // value. It has to come from the mended copy.
            if (logLeft)
                Files::Write(file + "-wal", std::string(log).replace(60, 4000, 4000, 'x'));
            Reopen();
            EXPECT_EQ(ValueStore::State(), ValueStoreState::Mended);
            EXPECT_EQ(ValueStore::GetInt("a"), 1);
        }
    ValueStore::Close();
    std::filesystem::remove_all(directory);
    // Now there is no mended copy either, and the log is the single source of the value.
    ASSERT_TRUE(Files::Write(file + "-wal", log)); // the file itself is gone
    Reopen();
    EXPECT_EQ(ValueStore::State(), ValueStoreState::Mended);
    EXPECT_EQ(ValueStore::GetInt("a"), 1);
}
