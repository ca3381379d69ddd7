// The tracked store and the values it has no type for.
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/saving.hpp"
#include "device.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/codec.hpp"

using namespace game;
using Keys = std::vector<std::string>;

namespace {
struct PlayerPrefs : testing::Test {
    Device device;
};
} // namespace

TEST_F(PlayerPrefs, KeysAreNotedByType) {
    // A read that finds nothing returns the given default and notes no key.
    EXPECT_EQ(PlayerPrefsExtend::GetInt("Missing", 7), 7);
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), Keys{});
    PlayerPrefsExtend::SetInt("Points", 3);
    PlayerPrefsExtend::SetInt("Points", 4);
    // Reading a key that exists notes it as well, under the type asked for. "Points" now stands in
    // two lists, and DeleteKey has to clear both.
    PlayerPrefsExtend::GetFloat("Points");
    PlayerPrefsExtend::SetString("Name", "Ann");
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), Keys{"Points"});
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyFloat(), Keys{"Points"});
    PlayerPrefsExtend::DeleteKey("Points");
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), Keys{});
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyFloat(), Keys{});
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("Points"));
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyString(), Keys{"Name"});
}

TEST_F(PlayerPrefs, KillRightAfterSaveLosesNeitherValuesNorKeys) {
    PlayerPrefsExtend::SetInt("First", 1);
    PlayerPrefsExtend::SetInt("Gone", 1);
    Device::Save();
    device.Restart();
    Device::Save(); // before any other use: must not store empty lists
    // This goes past the tracked store, so nobody takes the key out of its list. After the next
    // start the list may hold only keys that still have a value.
    rt::ValueStore::Delete("Gone");
    PlayerPrefsExtend::SetInt("Newest", 2);
    Device::Save();
    // Not saved before the restart, so neither the value nor its key may come back.
    PlayerPrefsExtend::SetInt("TooLate", 3);
    device.Restart();
    // Without the parentheses around it, the macro would split the braced list at its comma.
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), (Keys{"First", "Newest"}));
    EXPECT_EQ(PlayerPrefsExtend::GetInt("Newest"), 2);
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("TooLate"));
}

TEST_F(PlayerPrefs, ADamagedListTakesNoKeyFromTheCopies) {
    PlayerPrefsExtend::SetInt("Gold", 1);
    PlayerPrefsExtend::SetInt("Level", 1);
    Device::Save();
    std::string list = rt::ValueStore::GetString("_listOfKeyInt");
    // Turns the first "</" into "(/", so that the stored list is no longer well-formed.
    rt::ValueStore::SetString("_listOfKeyInt", list.replace(list.find("</"), 1, "("));
    // Device::Save stores the key lists too, which could put a good list over the damaged one.
    rt::ValueStore::Flush();
    device.Restart();
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt().size(), 2u);
}

// Rewrite replaces everything by what its callback sets. When the callback throws, the old keys
// and values are back and the exception goes on to the caller.
TEST_F(PlayerPrefs, RewriteIsAllOrNothing) {
    PlayerPrefsExtend::SetInt("Old", 1);
    EXPECT_THROW(PlayerPrefsExtend::Rewrite([] {
                     PlayerPrefsExtend::SetInt("New", 2);
                     throw std::runtime_error("half way");
                 }),
                 std::runtime_error);
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), Keys{"Old"});
    EXPECT_EQ(PlayerPrefsExtend::GetInt("Old"), 1);
    PlayerPrefsExtend::Rewrite([] { PlayerPrefsExtend::SetInt("New", 2); });
    // Nothing is saved by hand before this restart, so Rewrite has to store its result itself.
    device.Restart();
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), Keys{"New"});
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("Old"));
}

TEST_F(PlayerPrefs, TruthIsExactlyOne) {
    // The default counts only while the key is missing; below, a stored 0, 2 or -1 gives false
    // although the default is true.
    EXPECT_TRUE(PlayerPrefsX::GetBool("b", true));
    for (const auto& [stored, truth] : {std::pair{0, false}, {1, true}, {2, false}, {-1, false}}) {
        PlayerPrefsExtend::SetInt("b", stored);
        EXPECT_EQ(PlayerPrefsX::GetBool("b", true), truth) << stored;
    }
}

// Both halves are stored as signed ints. 0xFFFFFFFF has the low word -1 and the high word 0; if
// the sign of the low word spread when they are joined, it would come back as -1.
TEST_F(PlayerPrefs, LongNumbersAreTwoWords) {
    struct Case {
        std::int64_t value;
        int low, high;
    };
    for (const Case& c :
         {Case{-1, -1, -1}, Case{1LL << 32, 0, 1}, Case{0xFFFFFFFF, -1, 0}, Case{INT64_MIN, 0, INT32_MIN}}) {
        PlayerPrefsX::SetLong("n", c.value);
        EXPECT_EQ(PlayerPrefsExtend::GetInt("n_lowBits"), c.low);
        EXPECT_EQ(PlayerPrefsExtend::GetInt("n_highBits"), c.high);
        EXPECT_EQ(PlayerPrefsX::GetLong("n"), c.value);
    }
    EXPECT_EQ(PlayerPrefsX::GetLong("missing", -5), -5);
}

TEST_F(PlayerPrefs, ListsOfNumbersAreBlocksOfBytes) {
    using namespace std::string_literals;
    PlayerPrefsX::SetVector3("v", {1, 2, 3});
    // One byte for the type, 0 here, then three little-endian floats: 1 is 00 00 80 3F, 2 is 00 00
    // 00 40, 3 is 00 00 40 40. The suffix s keeps the zero bytes, at which a plain literal would
    // end.
    EXPECT_EQ(rt::FromBase64(PlayerPrefsExtend::GetString("v")), "\0\0\0\x80\x3F\0\0\0\x40\0\0\x40\x40"s);
    EXPECT_EQ(PlayerPrefsX::GetVector3("v"), rt::Vec3(1, 2, 3));

    for (const std::vector<int>& list : {std::vector<int>{}, {0, -1, INT32_MAX, INT32_MIN}}) {
        PlayerPrefsX::SetIntArray("a", list);
        EXPECT_EQ(PlayerPrefsX::GetIntArray("a"), list);
    }
    PlayerPrefsX::SetIntArray("a", {});
    // An empty list is just its type byte, so it can be told from a damaged text.
    EXPECT_EQ(PlayerPrefsExtend::GetString("a"), rt::ToBase64("\1"));

    // "v" begins with the type byte of vectors, so reading it as ints gives an empty list and a
    // line in the log.
    EXPECT_EQ(PlayerPrefsX::GetIntArray("v"), std::vector<int>{});
    EXPECT_TRUE(device.Logged("v is not a Int32 array"));
    // The last text has the right type byte, but the five bytes after it are no whole number of
    // four-byte ints.
    for (const std::string& damaged : {""s, "no Base64!"s, rt::ToBase64("\1abcde")}) {
        // Cleared so that each damaged text has to be reported by itself.
        device.log.clear();
        PlayerPrefsExtend::SetString("a", damaged);
        EXPECT_EQ(PlayerPrefsX::GetIntArray("a"), std::vector<int>{});
        EXPECT_TRUE(device.Logged("Corrupt preference file for a")) << damaged;
    }
}
