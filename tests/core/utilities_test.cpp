/*
 * Tests small helpers by sending values there and back and by feeding them damaged input: names of
 * enumerations, JSON and XML, places written as text, and the settings. The fixture gives each
 * test a new device, whose log shows what was reported, and a world for frames and objects. The
 * tests of settings write settings.json into the data directory, ask Config, and remove the file
 * again so that later tests don't read it.
 */
#include "core/exception_extention.hpp"
#include "core/json_helper.hpp"
#include "core/transform_convert.hpp"
#include "core/xml_helper.hpp"
#include "device.hpp"
#include "runtime/storage/files.hpp"
#include "start/config.hpp"

using namespace game;

namespace {

enum class Weapon { Axe, Bow };
BOOST_DESCRIBE_ENUM(Weapon, Axe, Bow)

struct Stack {
    int item = 0;
    DESCRIBE(Stack, (), item)
};

struct Utilities : testing::Test {
    Device device;
    // Declared after the device, so it is built after it and destroyed before it.
    rt::World world;
};

} // namespace

TEST_F(Utilities, UnknownNamesAreReportedInTheNextFrame) {
    EXPECT_EQ(EnumUtil::ToEnum<Weapon>("bow"), Weapon::Bow);
    // An unknown name gives Axe, the first of the enumeration, instead of throwing. The line above
    // shows that upper and lower case don't matter.
    EXPECT_EQ(EnumUtil::ToEnum<Weapon>("spoon"), Weapon::Axe);
    EXPECT_FALSE(device.Logged("Error convert to Enum"));
    // The report waits for a frame of the world; until then the log says nothing of it.
    world.Frame(0.01f);
    EXPECT_TRUE(device.Logged("_______________________________\nError convert to Enum\n")) << device.log;
}

TEST_F(Utilities, ListsBecomeTextsAndComeBack) {
    // A list is wrapped in an object under "Items", and FromJson expects the same wrapping.
    EXPECT_EQ(JsonHelper::ToJson(std::vector<Stack>{}), R"({"Items":[]})");
    EXPECT_EQ(JsonHelper::FromJson<Stack>(R"({"Items":[{"item":1},{"item":2}]})")[1].item, 2);
    EXPECT_THROW(JsonHelper::FromJson<Stack>("[1"), std::runtime_error);
    // The second name has blanks at its ends and markup inside: XML must escape the one and not
    // trim the other.
    const std::vector<std::string> names{"a", " <b> "};
    EXPECT_EQ(XMLHelper::Deserialize<std::vector<std::string>>(XMLHelper::Serialize(names)), names);
    EXPECT_THROW(XMLHelper::Deserialize<Stack>("<Stack>"), std::runtime_error);
}

TEST_F(Utilities, PlacesBecomeTextsAndComeBack) {
    rt::Transform& place = rt::Create("Stone").transform;
    // Positions are compared exactly below, so the text has to keep enough digits even for a
    // number as small as 3e-5.
    place.SetPosition({1.5f, -2, 3e-5f});
    place.SetEuler({10, 20, 30});
    place.SetScale({1, 2, 3});
    const std::string text = TransformConvert::TransformToString(place);
    EXPECT_TRUE(text.starts_with("T_1.5_-2_")) << text;
    // The text is a T and ten numbers: three of position, four of rotation, three of scale.
    // Whatever follows them is ignored.
    const rt::Object* copy = TransformConvert::StringToTransform(text + "_more");
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->transform.Position(), place.Position());
    EXPECT_EQ(copy->transform.Rotation(), place.Rotation());
    EXPECT_EQ(copy->transform.Scale(), place.Scale());
    // Too few parts, a wrong first letter, nine numbers instead of ten, and a last part that is no
    // number: each gives null.
    for (const char* wrong :
         {"", "T", "X_1_2_3_4_5_6_7_8_9_10", "T_1_2_3_4_5_6_7_8_9", "T_1_2_3_4_5_6_7_8_9_x"})
        EXPECT_EQ(TransformConvert::StringToTransform(wrong), nullptr) << wrong;
}

TEST_F(Utilities, AWrongSettingSpoilsNoOther) {
    const std::string file = rt::Files::DataDirectory() + "/settings.json";
    // Good and bad settings are mixed. The number 1 doesn't count as true for reminders, and the
    // bad name in the profile leaves its picture readable.
    rt::Files::Write(file,
                     R"({"reminders": 1, "savedGames": "/cloud", "profile": {"name": ["Ann"], "picture": "p"},
                               "customTransport": "Tank", "fbpage": "https://page", "videos": false, "storePage": "https://store"})");
    EXPECT_EQ(Config::SavedGamesFolder(), "/cloud");
    EXPECT_EQ(Config::StorePage(), "https://store");
    EXPECT_EQ(Config::PlayerProfile().picture, "p");
    EXPECT_FALSE(Config::Reminders());
    for (const char* wrong : {"reminders: ", "profile.name: ", "customTransport: ", "fbpage: ", "videos: "}) {
        const auto first = device.log.find(wrong);
        ASSERT_NE(first, device.log.npos) << wrong;
        // Several settings have been asked for by now, yet each mistake may stand in the log only
        // once.
        EXPECT_EQ(device.log.find(wrong, first + 1), device.log.npos) << "once is enough";
    }
    rt::Files::Remove(file);
}

TEST_F(Utilities, ContentServerIsASetting) {
    const std::string file = rt::Files::DataDirectory() + "/settings.json";
    const auto address = [&](const char* settings) {
        rt::Files::Write(file, settings);
        // The address is shared by the whole program, so it is set back before each question; one
        // set earlier would answer in place of the new file.
        Config::SetCdnAddress("");
        return Config::CdnUpdateFileAddress();
    };
    EXPECT_EQ(address(R"({"contentServer": "https://content.example"})"),
              "https://content.example/AssetBundles/update");
    EXPECT_EQ(Config::CdnBundleAddress(), "https://content.example/AssetBundles/0_1_4");
    // A file that can't be parsed is logged, and the address falls back to a folder on this
    // machine.
    const std::string own = address("{damaged");
    EXPECT_TRUE(own.starts_with("file://") && own.ends_with("/server/AssetBundles/update")) << own;
    EXPECT_TRUE(device.Logged("settings.json: "));
    rt::Files::Remove(file);
    Config::SetCdnAddress("");
}
