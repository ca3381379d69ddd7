/*
 * Drives the process-wide Store through its static calls: values are set, flushed to store.db in a
 * test folder, and read back after the folder is opened anew. A value counts as saved once Flush
 * has returned true, and opening again drops what was set later. The harder tests work on the
 * files behind the store: they overwrite bytes of the database or its log while the store is
 * closed, then look at State and at the values left. Others fork, so that a second process meets
 * the same folder, is killed while it writes, or races others to mend it.
 */
#include "runtime/storage/store.hpp"

#include "full_disk.hpp"
#include "runtime/math/random.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace rt;

namespace {

// Gives each test an empty folder with an open store. The state of Store is static and so shared
// by the tests, and the destructor closes it even when an ASSERT has ended a test halfway.
class StoreTest : public testing::Test {
protected:
    // Both path members are initialised before this body runs, although they stand further down.
    // The old folder goes first, or files of an earlier test would be opened.
    StoreTest() {
        std::filesystem::remove_all(directory);
        std::filesystem::create_directories(directory);
        Store::Open(directory);
    }
    // Some tests have closed the store by the time this runs, so a second Close in a row has to be
    // harmless.
    ~StoreTest() override { Store::Close(); }
    // Opens on top of a store that may still be open. Values not yet flushed are lost by it, so
    // what is read afterwards comes from the files.
    void Reopen() { Store::Open(directory); }

    const std::string directory = Files::DataDirectory() + "/store";
    // Must stay below directory, since members are initialised in the order of their declaration.
    // The log, the mended copy and the kept damaged one are this path with a suffix.
    const std::string file = directory + "/store.db";
};

} // namespace

TEST_F(StoreTest, ValuesKeepTheirTypeAndLiveFromFlushToFlush) {
    // Quotes, SQL, line ends and a trailing space have to come back unchanged, as data and not as
    // part of a statement.
    const std::string key = "ключ\n\"'; DROP TABLE prefs;--", text = "<xml>\n  строка\r\n</xml> ";
    Store::SetString(key, text);
    // The length is given because a plain literal would end at the zero byte and store one byte
    // instead of three.
    Store::SetString("", std::string("a\0b", 3));
    Store::SetString("empty", "");
    Store::SetInt("int", -5);
    Store::SetFloat("float", 5);
    Store::SetInt("retyped", 1);
    Store::SetFloat("retyped", 1);
    // Flushed once before it is deleted, so the second flush has to remove a record that is
    // already stored.
    Store::SetInt("gone", 1);
    ASSERT_TRUE(Store::Flush());
    Store::Delete("gone");
    ASSERT_TRUE(Store::Flush());
    Store::SetInt("int", 6); // never flushed
    Reopen();

    EXPECT_EQ(Store::GetString(key), text);
    EXPECT_EQ(Store::GetString(""), std::string("a\0b", 3));
    // The fallback tells a stored empty string from a missing one, which would give "x".
    EXPECT_EQ(Store::GetString("empty", "x"), "");
    EXPECT_EQ(Store::GetInt("int"), -5);
    EXPECT_EQ(Store::GetFloat("float"), 5);
    EXPECT_EQ(Store::GetInt("float", 9), 9); // another type
    EXPECT_EQ(Store::GetFloat("retyped"), 1);
    EXPECT_FALSE(Store::Has("gone"));

    // Deleting and setting go into the same flush, and their order counts: what is set after
    // DeleteAll stays.
    Store::DeleteAll();
    Store::SetInt("new", 1);
    ASSERT_TRUE(Store::Flush());
    Reopen();
    EXPECT_FALSE(Store::Has("int"));
    EXPECT_EQ(Store::GetInt("new"), 1);
}

TEST_F(StoreTest, AFullDiskIsToldOnceAndLosesNothing) {
    std::string told;
    // Writes down each notice in order, so a repeated or missing one shows in the final string.
    const int listener = Store::refused.Add([&](bool refused) { told += refused ? "full " : "again "; });
    {
        // Flushes fail while this object lives. The block ends it before the flush that has to
        // succeed.
        const FullDisk disk;
        for (int i = 0; i < 3; ++i) {
            Store::SetInt("a", i);
            EXPECT_FALSE(Store::Flush());
        }
        EXPECT_TRUE(Store::Refused());
    }
    // Nothing was set since the last refusal, so this flush has to write the value kept from the
    // refused ones.
    EXPECT_TRUE(Store::Flush());
    Store::SetInt("b", 1);
    EXPECT_TRUE(Store::Flush());
    EXPECT_EQ(told, "full again ");
    // The listener refers to the local string, so it has to go before the string does.
    Store::refused.Remove(listener);
    Reopen();
    // The loop set 0, 1 and 2, and the last of them is what counts.
    EXPECT_EQ(Store::GetInt("a"), 2);
}

TEST_F(StoreTest, OneGameAtATime) {
    Store::SetInt("a", 1);
    Store::Flush();
    // The parent keeps the store open while the child, as a second game, tries the same folder.
    const pid_t child = fork();
    if (child == 0) {
        const bool refused = Store::Open(directory) == StoreState::InUse && !Store::Usable();
        Store::SetInt("a", 2);
        // _exit skips the destructors and the test runner copied by fork. The exit code is how the
        // child reports: 0 when it was refused and could not flush.
        _exit(refused && !Store::Flush() ? 0 : 1);
    }
    // Starts as a failure, so a waitpid that fails can't pass for success.
    int result = 1;
    waitpid(child, &result, 0);
    EXPECT_EQ(result, 0);
    Reopen();
    EXPECT_EQ(Store::State(), StoreState::Sound);
    EXPECT_EQ(Store::GetInt("a"), 1);
}

TEST_F(StoreTest, WhatCantBeReadOrWrittenIsLeftAlone) {
    Store::SetInt("a", 1);
    Store::Flush();
    Store::Close();
    const std::string before = Files::Read(file).value();
    const pid_t child = fork();
    if (child == 0) { // root may write everywhere
        // The folder above has to stay passable for the other user, or the store would be out of
        // reach for another reason than the one tested.
        std::filesystem::permissions(Files::DataDirectory(), std::filesystem::perms(0755));
        std::filesystem::permissions(directory, std::filesystem::perms(0555));
        std::filesystem::permissions(file, std::filesystem::perms(0444));
        // Comes after the permissions are set, because the new user owns none of these files and
        // could not change them. Code 2 tells a failed switch from a failed check.
        if (getuid() == 0 && setuid(65534) != 0)
            _exit(2);
        const bool refused = Store::Open(directory) == StoreState::OutOfReach;
        Store::SetInt("a", 2);
        _exit(refused && !Store::Flush() ? 0 : 1);
    }
    int result = 1;
    waitpid(child, &result, 0);
    // Without write permission on the folder, remove_all below could not delete what is in it.
    std::filesystem::permissions(directory, std::filesystem::perms(0755));
    std::filesystem::permissions(file, std::filesystem::perms(0644));
    EXPECT_EQ(result, 0);
    EXPECT_EQ(Files::Read(file), before);
    std::filesystem::remove_all(directory);
    std::filesystem::create_directories(file); // no file at all
    Reopen();
    EXPECT_EQ(Store::State(), StoreState::OutOfReach);
}

// Each page in turn is lost. What lies on the others goes on: short values, long ones, numbers of all sizes.
TEST_F(StoreTest, ALostPageCostsOnlyItsRecords) {
    constexpr int kShort = 900, kLong = 12;
    // Even i give small numbers from -100 to 98. Odd ones give zero or large ones of either sign:
    // 3 gives -4500, 5 gives 12500, 7 gives 0. The largest, 404100500 for 899, still fits an int.
    const auto number = [](int i) { return i % 2 ? i * i * (i % 3 - 1) * 500 : i % 200 - 100; };
    // Lengths run from 0 to 18700 bytes, so the longer texts can't fit into one page of 4096.
    const auto text = [](int i) { return std::string(static_cast<std::size_t>(i) * 1700, char('a' + i)); };
    for (int i = 0; i < kShort; ++i)
        Store::SetInt("key" + std::to_string(i), number(i));
    for (int i = 0; i < kLong; ++i) {
        Store::SetString("text" + std::to_string(i), text(i));
        Store::SetFloat("part" + std::to_string(i), float(i) / 7);
    }
    // Stored first and deleted in a later flush, so that mending is also tested against bringing
    // back a deleted record.
    Store::SetInt("gone", 1);
    Store::Flush();
    Store::Delete("gone");
    Store::Flush();
    Store::Close();
    const std::string good = Files::Read(file).value();
    int mended = 0;
    for (std::size_t page = 0; page < good.size(); page += 4096) {
        std::string damaged = good;
        damaged.replace(page, 4096, 4096, 'x');
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged));
        Reopen();
        ASSERT_TRUE(Store::Usable());
        if (Store::State() == StoreState::Sound) // a long text has no sum to tell that it is damaged
            continue;
        ++mended;
        int left = 0;
        // A missing key is allowed here, but one that is still there must have its right value.
        for (int i = 0; i < kShort; ++i)
            if (const std::string key = "key" + std::to_string(i); Store::Has(key)) {
                ++left;
                ASSERT_EQ(Store::GetInt(key), number(i));
            }
        // One lost page may cost fewer than 300 of the 900 short values.
        EXPECT_GT(left, kShort - 300) << page / 4096;
        int texts = 0;
        for (int i = 0; i < kLong; ++i) {
            texts += Store::GetString("text" + std::to_string(i), "?") == text(i);
            // The fallback is the expected number itself, so a lost record passes and a wrong one
            // fails.
            const float part = Store::GetFloat("part" + std::to_string(i), float(i) / 7);
            ASSERT_EQ(part, float(i) / 7);
        }
        EXPECT_GE(texts, kLong / 3) << page / 4096;
        EXPECT_FALSE(Store::Has("gone"));
        // Mending keeps the damaged file beside the new one, byte for byte.
        EXPECT_EQ(Files::Read(file + ".damaged1"), damaged);
        Store::SetInt("anew", 1);
        EXPECT_TRUE(Store::Flush());
        Reopen();
        EXPECT_EQ(Store::State(), StoreState::Sound);
        EXPECT_EQ(Store::GetInt("anew"), 1);
    }
    // Guards the loop above: if damage were hardly ever noticed, the continue would skip the
    // checks and the test would pass.
    EXPECT_GT(mended, 5);
}

// Bytes as they come from failing disks, also in the log that a kill leaves.
TEST_F(StoreTest, NoDamageEndsTheGame) {
    Random::Seed(3);
    // The lengths run through 0 to 299, for example 1 for key43, as 301 % 300 is 1.
    for (int i = 0; i < 500; ++i)
        Store::SetString("key" + std::to_string(i), std::string(static_cast<std::size_t>(i * 7 % 300), 'k'));
    Store::Flush();
    Store::Close();
    Store::Open(directory);
    Store::SetInt("last", 1);
    Store::Flush();
    // Both are read while the store is open, because SQLite normally folds the log into the file
    // and removes it on the last close.
    const std::string good = Files::Read(file).value(), log = Files::Read(file + "-wal").value();
    Store::Close();
    for (int round = 0; round < 50; ++round) {
        std::string damaged = good, damagedLog = log;
        // Each of the two gets its own number of random bytes, possibly none. The index fits only
        // because the upper bound of Int is left out.
        for (std::string* bytes : {&damaged, &damagedLog})
            for (int i = Random::Int(0, 40); i > 0; --i)
                (*bytes)[static_cast<std::size_t>(Random::Int(0, static_cast<int>(bytes->size())))] =
                    static_cast<char>(Random::Int(0, 256));
        // Every third round also cuts the file short, to a whole number of hundredths of its size.
        if (round % 3 == 0)
            damaged.resize(damaged.size() / 100 * static_cast<std::size_t>(Random::Int(0, 100)));
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged) && Files::Write(file + "-wal", damagedLog));
        Reopen();
        // What survives is left open here. The store has to open and take a new flush.
        ASSERT_TRUE(Store::Usable());
        Store::SetInt("anew", 1);
        ASSERT_TRUE(Store::Flush());
    }
    std::filesystem::remove_all(directory); // the header is lost, and the log still holds the last flush
    ASSERT_TRUE(Files::Write(file, std::string(4096, 'x') + good.substr(4096)) &&
                Files::Write(file + "-wal", log));
    Reopen();
    EXPECT_EQ(Store::GetInt("last"), 1);
    EXPECT_TRUE(Store::Has("key499"));
}

// A child flushes one number under many keys, over and over, and is killed somewhere in it.
TEST_F(StoreTest, AKillLeavesTheLastFlush) {
    // The child must be the one to open the store, which it can't while the parent holds it.
    Store::Close();
    constexpr int kKeys = 300;
    // Carried from round to round, so the numbers grow and an old value can't be mistaken for a
    // new one.
    int last = 0;
    for (int round = 0; round < 20; ++round) {
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        const pid_t child = fork();
        if (child == 0) {
            Store::Open(directory);
            for (int n = last + 1;; ++n) {
                for (int i = 0; i < kKeys; ++i)
                    Store::SetInt("key" + std::to_string(i), n);
                // The number is told after Flush has returned, so whatever the parent reads from
                // the pipe must be in the store.
                if (!Store::Flush() || write(pipes[1], &n, sizeof n) != sizeof n)
                    _exit(1);
            }
        }
        // With this end left open in the parent, the reading after the kill would wait forever
        // instead of finding the end.
        close(pipes[1]);
        int flushed = 0;
        // Waits for one to four flushes, depending on the round.
        for (int i = 0; i <= round % 4; ++i)
            ASSERT_EQ(read(pipes[0], &flushed, sizeof flushed), ssize_t(sizeof flushed));
        for (std::atomic<int> spin = round * 40000; spin > 0; --spin) // each round hits another moment
            ;
        kill(child, SIGKILL);
        // Waits until the child is really gone, and with it its hold on the files.
        waitpid(child, nullptr, 0);
        while (read(pipes[0], &flushed, sizeof flushed) > 0) // told before the kill
            ;
        close(pipes[0]);

        Reopen();
        last = Store::GetInt("key0");
        // May be greater than the number told, when the kill fell between the flush and the write
        // to the pipe.
        ASSERT_GE(last, flushed);
        for (int i = 0; i < kKeys; ++i)
            ASSERT_EQ(Store::GetInt("key" + std::to_string(i)), last) << "half a flush";
        Store::Close();
        ASSERT_FALSE(std::filesystem::exists(file + ".damaged1"));
    }
}

// Both games find the damage at the same time. One mends it; the others wait, or are told that it is in use.
TEST_F(StoreTest, TwoStartsAtOnceMendADamagedStoreOnce) {
    for (int i = 0; i < 400; ++i)
        Store::SetInt("key" + std::to_string(i), i);
    Store::Flush();
    Store::Close();
    std::string damaged = Files::Read(file).value();
    damaged.replace(0, 4096, 4096, 'x');
    for (int round = 0; round < 5; ++round) {
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged));
        // The starting signal: the children wait in read until the last writing end is closed.
        int go[2];
        ASSERT_EQ(pipe(go), 0);
        std::vector<pid_t> games;
        for (int i = 0; i < 3; ++i)
            if (games.push_back(fork()); games.back() == 0) {
                // A child that kept its own copy open would wait for itself.
                close(go[1]);
                char none;
                [[maybe_unused]] const auto begun = read(go[0], &none, 1);
                const StoreState state = Store::Open(directory);
                const bool whole = Store::GetInt("key399") == 399;
                // Codes are added up by the parent: 1 for having mended, 0 for a proper refusal or
                // a whole store, 50 for anything else. One failure beside one mending gives 51,
                // not 1.
                _exit(state == StoreState::Mended && whole                       ? 1
                      : state == StoreState::InUse || (Store::Usable() && whole) ? 0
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
        EXPECT_EQ(Store::GetInt("key399"), 399);
        Store::Close();
    }
}

// What a kill leaves at each step of putting the mended store in the damaged one's place.
TEST_F(StoreTest, AKillWhileMendingLosesNothing) {
    Store::SetInt("a", 1);
    Store::Flush();
    const std::string log = Files::Read(file + "-wal").value();
    Store::Close();
    const std::string mended = Files::Read(file).value();
    // Goes through the four combinations of damaged file and damaged log left beside the finished
    // copy.
    for (const bool fileLeft : {true, false})
        for (const bool logLeft : {true, false}) {
            std::filesystem::remove_all(directory);
            ASSERT_TRUE(Files::Write(file + ".mended", mended));
            if (fileLeft)
                Files::Write(file, std::string(8192, 'x'));
            // The first 60 bytes stay, so the log still has its header, and the 4000 bytes after
            // them are spoilt.
            if (logLeft)
                Files::Write(file + "-wal", std::string(log).replace(60, 4000, 4000, 'x'));
            Reopen();
            EXPECT_EQ(Store::State(), StoreState::Mended);
            EXPECT_EQ(Store::GetInt("a"), 1);
        }
    Store::Close();
    std::filesystem::remove_all(directory);
    ASSERT_TRUE(Files::Write(file + "-wal", log)); // the file itself is gone
    Reopen();
    EXPECT_EQ(Store::State(), StoreState::Mended);
    EXPECT_EQ(Store::GetInt("a"), 1);
}
