#include "runtime/storage/store.hpp"

#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace rt;

namespace {

class StoreTest : public testing::Test {
protected:
    StoreTest() {
        std::filesystem::remove_all(directory);
        std::filesystem::create_directories(directory);
        Store::Open(directory);
    }
    ~StoreTest() override { Store::Close(); }
    void Reopen() { Store::Open(directory); }

    const std::string directory = Files::DataDirectory() + "/store";
    const std::string file = directory + "/store.db";
};

} // namespace

TEST_F(StoreTest, ValuesKeepTheirTypeAndLiveFromFlushToFlush) {
    const std::string key = "ключ\n\"'; DROP TABLE prefs;--", text = "<xml>\n  строка\r\n</xml> ";
    Store::SetString(key, text);
    Store::SetString("", std::string("a\0b", 3));
    Store::SetString("empty", "");
    Store::SetInt("int", -5);
    Store::SetFloat("float", 5);
    Store::SetInt("retyped", 1);
    Store::SetFloat("retyped", 1);
    Store::SetInt("gone", 1);
    ASSERT_TRUE(Store::Flush());
    Store::Delete("gone");
    ASSERT_TRUE(Store::Flush());
    Store::SetInt("int", 6); // never flushed
    Reopen();

    EXPECT_EQ(Store::GetString(key), text);
    EXPECT_EQ(Store::GetString(""), std::string("a\0b", 3));
    EXPECT_EQ(Store::GetString("empty", "x"), "");
    EXPECT_EQ(Store::GetInt("int"), -5);
    EXPECT_EQ(Store::GetFloat("float"), 5);
    EXPECT_EQ(Store::GetInt("float", 9), 9); // another type
    EXPECT_EQ(Store::GetFloat("retyped"), 1);
    EXPECT_FALSE(Store::Has("gone"));

    Store::DeleteAll();
    Store::SetInt("new", 1);
    ASSERT_TRUE(Store::Flush());
    Reopen();
    EXPECT_FALSE(Store::Has("int"));
    EXPECT_EQ(Store::GetInt("new"), 1);
}

TEST_F(StoreTest, ARefusedFlushIsMadeUpByTheNext) {
    Store::SetInt("a", 1);
    sqlite3* other = nullptr;
    sqlite3_open(file.c_str(), &other);
    ASSERT_EQ(sqlite3_exec(other, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr), SQLITE_OK);
    EXPECT_FALSE(Store::Flush());
    sqlite3_close(other);
    EXPECT_TRUE(Store::Flush());
    Reopen();
    EXPECT_EQ(Store::GetInt("a"), 1);
}

TEST_F(StoreTest, ADamagedFileIsSetAside) {
    for (int i = 0; i < 2000; ++i)
        Store::SetInt("key" + std::to_string(i), i);
    Store::Flush();
    Store::Close();
    const std::string good = Files::Read(file).value();
    std::string torn = good;
    torn.replace(8192, 4096, 4096, 'x');
    const std::string damages[] = {"not a database, but long enough to be asked for its header ...", torn,
                                   good.substr(0, good.size() / 2)};
    for (const std::string& damaged : damages) {
        std::filesystem::remove_all(directory);
        ASSERT_TRUE(Files::Write(file, damaged));
        Reopen();
        EXPECT_FALSE(Store::Has("key1"));
        Store::SetInt("anew", 1);
        EXPECT_TRUE(Store::Flush());
        Reopen();
        EXPECT_EQ(Store::GetInt("anew"), 1);
        EXPECT_EQ(Files::Read(file + ".damaged1"), damaged);
        Store::Close();
    }
}

// A child flushes one number under many keys, over and over, and is killed somewhere in it.
TEST_F(StoreTest, AKillLeavesTheLastFlush) {
    Store::Close();
    constexpr int kKeys = 300;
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
                if (!Store::Flush() || write(pipes[1], &n, sizeof n) != sizeof n)
                    _exit(1);
            }
        }
        close(pipes[1]);
        int flushed = 0;
        for (int i = 0; i <= round % 4; ++i)
            ASSERT_EQ(read(pipes[0], &flushed, sizeof flushed), ssize_t(sizeof flushed));
        for (std::atomic<int> spin = round * 40000; spin > 0; --spin) // each round hits another moment
            ;
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(pipes[0], &flushed, sizeof flushed) > 0) // told before the kill
            ;
        close(pipes[0]);

        Reopen();
        last = Store::GetInt("key0");
        ASSERT_GE(last, flushed);
        for (int i = 0; i < kKeys; ++i)
            ASSERT_EQ(Store::GetInt("key" + std::to_string(i)), last) << "half a flush";
        Store::Close();
        ASSERT_FALSE(std::filesystem::exists(file + ".damaged1"));
    }
}
