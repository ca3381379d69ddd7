// The whole store as one text, to another device and back.
#include "core/device.hpp"
#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/codec.hpp"
#include "runtime/text/format.hpp"
#include "start/data_player_perfs.hpp"
#include "start/save_game_to_file.hpp"

#include <cmath>
#include <filesystem>
#include <limits>

using namespace game;

namespace {

// A snapshot is XML, compressed and then written as Base64. Xml undoes both steps to look inside,
// and Packed repeats them for altered copies. Xml doesn't check its input, so it may be given only
// sound texts.
struct Snapshot : testing::Test {
    Device device;

    static std::string Take() { return DataPlayerPerfs::CreateCurrentState().SerializeToXML(false); }
    static std::string Xml(const std::string& text) { return *rt::Decompress(*rt::FromBase64(text)); }
    static std::string Packed(const std::string& xml) { return rt::ToBase64(rt::Compress(xml)); }
};

} // namespace

TEST_F(Snapshot, AwkwardValuesComeBackUnchanged) {
    // XML 1.0 has no way to hold the character 0x01, and its parsers turn \r\n into \n, so such
    // texts survive only with an encoding of their own.
    const std::string texts[] = {"",
                                 " ",
                                 "  blanks at the ends\t",
                                 "line\nbreaks\r\nof all\rsorts\n",
                                 "<?xml version=\"1.0\"?><a b=\"c\">&amp;]]></a>",
                                 "Привет, бункер",
                                 "\x01\x1F",
                                 "&#x41;&lol;",
                                 std::string(100000, 'x')};
    using Limits = std::numeric_limits<float>;
    // Limits, a value below the normal range, and fractions that need all their digits. 16777217
    // is one above 2^24 and already becomes 16777216 here, as a float can't hold it.
    const float floats[] = {0.1f,
                            -0.f,
                            Limits::max(),
                            Limits::lowest(),
                            Limits::min(),
                            1.4e-45f,
                            Limits::infinity(),
                            -Limits::infinity(),
                            16777217.f,
                            1.f / 3.f,
                            100000.f};
    const int ints[] = {0, -1, INT32_MAX, INT32_MIN};
    for (std::size_t i = 0; i < std::size(texts); ++i)
        PlayerPrefsExtend::SetString("text " + std::to_string(i), texts[i]);
    for (std::size_t i = 0; i < std::size(floats); ++i)
        PlayerPrefsExtend::SetFloat("float" + std::to_string(i), floats[i]);
    // The keys carry markup too, so they need the same care as the values.
    for (std::size_t i = 0; i < std::size(ints); ++i)
        PlayerPrefsExtend::SetInt("<int&" + std::to_string(i), ints[i]);
    // Kept apart from the table because NaN isn't equal to itself and EXPECT_EQ would fail.
    PlayerPrefsExtend::SetFloat("nan", Limits::quiet_NaN());
    const auto keys = PlayerPrefsExtend::ListOfKeyString();
    const std::string text = Take();

    PlayerPrefsExtend::DeleteAll();
    // Not in the snapshot, so it must vanish: the store is replaced, not merged.
    PlayerPrefsExtend::SetInt("OfThisDevice", 1);
    const auto data = DataPlayerPerfs::CreateFromXML(text);
    ASSERT_TRUE(data) << device.log;
    ASSERT_TRUE(data->RewritePlayerPerfs());
    // Nothing is saved by hand before this, so the rewriting itself must have put the values on
    // disk.
    device.Restart(); // killed right after

    EXPECT_FALSE(PlayerPrefsExtend::HasKey("OfThisDevice"));
    EXPECT_EQ(PlayerPrefsExtend::ListOfKeyString(), keys);
    // The fallbacks "?" and 5 are among none of the stored values, so a lost key can't pass for a
    // kept one.
    for (std::size_t i = 0; i < std::size(texts); ++i)
        EXPECT_EQ(PlayerPrefsExtend::GetString("text " + std::to_string(i), "?"), texts[i]);
    for (std::size_t i = 0; i < std::size(floats); ++i)
        EXPECT_EQ(PlayerPrefsExtend::GetFloat("float" + std::to_string(i), 5), floats[i]);
    for (std::size_t i = 0; i < std::size(ints); ++i)
        EXPECT_EQ(PlayerPrefsExtend::GetInt("<int&" + std::to_string(i), 5), ints[i]);
    EXPECT_TRUE(std::isnan(PlayerPrefsExtend::GetFloat("nan")));
}

TEST_F(Snapshot, KeyReadAsAnotherTypeKeepsItsValue) {
    PlayerPrefsExtend::SetFloat("Gold", 12.5f);
    PlayerPrefsExtend::SetString("Name", "Ann");
    // The results don't matter; the reading alone mustn't change how the key is listed or what the
    // snapshot holds for it.
    PlayerPrefsExtend::GetInt("Gold");
    PlayerPrefsExtend::GetInt("Name");
    const auto data = DataPlayerPerfs::CreateFromXML(Take());
    ASSERT_TRUE(data && data->RewritePlayerPerfs());
    EXPECT_EQ(PlayerPrefsExtend::GetFloat("Gold"), 12.5f);
    EXPECT_EQ(PlayerPrefsExtend::GetString("Name"), "Ann");
}

TEST_F(Snapshot, EmptyStoreHasTheKnownForm) {
    // The whole text is compared, so indents, line breaks and the order of the lists count as part
    // of the format.
    EXPECT_EQ(Xml(Take()), R"(<?xml version="1.0" encoding="utf-16"?>
<DataPlayerPerfs xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance" xmlns:xsd="http://www.w3.org/2001/XMLSchema">
  <timeOfSave>1903867200</timeOfSave>
  <buildingData />
  <listSting />
  <listFloat />
  <listInt />
</DataPlayerPerfs>)");
}

TEST_F(Snapshot, VersionStaysWithTheDevice) {
    GameManager::SetVersionApp("1.0.0.other");
    PlayerPrefsExtend::SetString("buildingCollection", "old");
    auto data = DataPlayerPerfs::CreateFromXML(Take());
    ASSERT_TRUE(data);
    // The snapshot was taken under the other version; rewriting must leave this later one alone.
    GameManager::SetVersionApp("1.0.0.mine");
    // The record holds the building as plain text while the store holds it packed, hence Xml in
    // the check below. It also has to replace "old".
    data->buildingData = "<walls/>";
    ASSERT_TRUE(data->RewritePlayerPerfs());
    EXPECT_EQ(GameManager::VersionApp(), "1.0.0.mine");
    EXPECT_EQ(Xml(PlayerPrefsExtend::GetString("buildingCollection")), "<walls/>");
}

TEST_F(Snapshot, DamagedAndHostileCopiesAreRefused) {
    PlayerPrefsExtend::SetString("Name", "Ann");
    PlayerPrefsExtend::SetInt("Points", 3);
    const std::string good = Take(), xml = Xml(good);
    ASSERT_TRUE(DataPlayerPerfs::CreateFromXML(good));
    // Makes a sound package around one altered spot. The check inside guards the test: if the text
    // sought were absent, the copy would be a good one.
    const auto with = [&](std::string_view what, std::string_view other) {
        const std::string changed = rt::Replace(xml, what, other);
        EXPECT_NE(changed, xml) << what;
        return Packed(changed);
    };
    // Each copy gets past some of the steps and fails at a later one: Base64, unpacking, XML, then
    // the record's own rules. The cut one keeps a multiple of four characters, so its Base64 stays
    // whole: 100 would give 100 / 8 * 4 = 48.
    const std::pair<const char*, std::string> copies[] = {
        {"cut", good.substr(0, good.size() / 8 * 4)},
        {"no Base64", "<" + good},
        {"flipped byte", rt::ToBase64([&] {
             std::string bytes = *rt::FromBase64(good);
             // XOR with a value other than zero is sure to change the byte.
             bytes[bytes.size() / 2] ^= 0x55;
             return bytes;
         }())},
        {"cut before packing", Packed(xml.substr(0, xml.size() - 30))},
        {"no XML", Packed("hello")},
        {"another record", Packed("<Other><a/></Other>")},
        {"a list is missing", with("listInt>", "listOther>")},
        {"a key is missing", with("<Key>Points</Key>", "")},
        {"an empty key", with("<Key>Points</Key>", "<Key />")},
        {"no number", with("<Value>3</Value>", "<Value>three</Value>")},
        {"a number too great", with("<Value>3</Value>", "<Value>3000000000</Value>")},
        {"the version", with("<Key>Name</Key>", "<Key>VersionApp</Key>")},
        {"a key list", with("<Key>Name</Key>", "<Key>_listOfKeyInt</Key>")},
        {"a bomb", Packed(with("Ann", "Bob") + std::string(64 << 20, ' '))},
    };
    for (const auto& [what, text] : copies) {
        // Emptied each time, or the message about an earlier copy would do for this one.
        device.log.clear();
        EXPECT_FALSE(DataPlayerPerfs::CreateFromXML(text)) << what;
        EXPECT_TRUE(device.Logged("### CreateFromXML() [ ")) << what;
    }
    EXPECT_FALSE(DataPlayerPerfs::CreateFromXML(""));
    // Refused copies must leave the store as it was.
    EXPECT_EQ(Take(), good);
}

TEST_F(Snapshot, FullDiskLeavesTheOldState) {
    PlayerPrefsExtend::SetInt("Points", 3);
    Device::Save();
    DataPlayerPerfs other;
    other.listInt.push_back({"Points", 9});
    {
        std::filesystem::remove_all(device.folder); // the store can't be opened there any more
        device.Restart();
        // With the folder gone this 4 lives in memory only. The failed rewriting has to leave it
        // there, and neither the 3 saved earlier nor the 9 of the other record may show.
        PlayerPrefsExtend::SetInt("Points", 4);
        EXPECT_FALSE(other.RewritePlayerPerfs());
        EXPECT_TRUE(device.Logged("### RewritePlayerPerfs() [ "));
        EXPECT_EQ(PlayerPrefsExtend::GetInt("Points"), 4);
        EXPECT_EQ(PlayerPrefsExtend::ListOfKeyInt(), std::vector<std::string>{"Points"});
    }
}

TEST_F(Snapshot, WaitsForTheLocation) {
    rt::World world;
    // Scenes stay empty, so the only saver is the one added below.
    world.fillScene = [](rt::Scene&) {};
    EXPECT_FALSE(DataPlayerPerfs::IsLocationLoaded());
    rt::Create("Saver").Add<LocationSaverLoader>();
    EXPECT_FALSE(DataPlayerPerfs::IsLocationLoaded());
    // Adding the saver isn't enough; it needs a frame before the location counts as loaded.
    world.Frame(0.01f);
    EXPECT_TRUE(DataPlayerPerfs::IsLocationLoaded());
    // The map comes without a saver and counts as loaded all the same.
    rt::LoadScene("Locations");
    world.Frame(0.01f);
    EXPECT_TRUE(DataPlayerPerfs::IsLocationLoaded());
}

TEST_F(Snapshot, GoesToAFile) {
    rt::World world;
    PlayerPrefsExtend::SetInt("Points", 3);
    auto& button = rt::Create("Button").Add<SaveGameToFile>();
    int saved = 0;
    button.saved.listeners.Add([&] { ++saved; });
    const std::string file = rt::Files::DataDirectory() + "/game.sav";
    // A folder of the same name makes the writing fail, and then the saved event must not be
    // raised.
    std::filesystem::create_directory(file); // in the way
    button.Save();
    EXPECT_EQ(saved, 0);
    std::filesystem::remove(file);
    button.Save();
    EXPECT_EQ(saved, 1);
    // The file begins with the UTF-8 byte order mark, followed by the same text as a snapshot.
    EXPECT_EQ(rt::Files::Read(file), "\xEF\xBB\xBF" + Take());
}
