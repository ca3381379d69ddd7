// From the first tap to the main menu.
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/services/web_page.hpp"
#include "sound/audio_settings.hpp"
#include "start/license.hpp"
#include "start/start_scene.hpp"

using namespace game;

namespace {

// Plays the game's start on a simulated device, from the terms through the download to the main
// menu, and through the faults that stop it on the way. A test prepares preferences and the
// server's replies, then calls Start; a second Start in the same test plays the next launch on the
// same device. What the player sees is checked through Shown, and ReachesMainMenu or PlayUntil
// lets the game run until the awaited screen comes. The hook that records opened pages captures
// this, so the destructor has to clear it before the object is gone.
struct Beginning : StartScene {
    Beginning() {
        rt::webPageOpener = [this](const std::string& page) { opened = page; };
    }
    ~Beginning() override { rt::webPageOpener = nullptr; }
    // Someone who has played here before.
    void BeKnown() {
        PlayerPrefsExtend::SetString("PlayerName", "Ann");
        PlayerPrefsX::SetBool("LicenseAgree", true);
        Device::Save();
    }
    std::string opened; // in the browser
};

} // namespace

TEST_F(Beginning, NewPlayerAgreesAndComesToTheMainMenu) {
    // These values are the opposite of what a new player must end with. The checks after the main
    // menu therefore can't pass on defaults: the flag has to turn true and the three floors have
    // to vanish.
    PlayerPrefsX::SetBool("FlagTutorial", false);
    for (int floor = 1; floor <= 3; ++floor)
        PlayerPrefsExtend::SetString("LocationSavebunker_03_floor" + std::to_string(floor), "{}");
    Device::Save();
    Start();
    EXPECT_TRUE(Shown("PopUps/Terms"));
    // Nothing may be asked of the server while the terms are still unanswered.
    EXPECT_EQ(server.updates, 0);
    Tap("PopUps/Terms/Frame/Button");
    EXPECT_FALSE(Shown("PopUps/Terms"));
    ASSERT_TRUE(ReachesMainMenu()) << device->log;
    EXPECT_EQ(rt::Files::Read(rt::Files::DataDirectory() + "/AssetBundles/scenes"), kArchive);
    EXPECT_TRUE(PlayerPrefsX::GetBool("FlagTutorial"));
    EXPECT_TRUE(PlayerPrefsX::GetBool("MiaQuestsOn"));
    EXPECT_TRUE(PlayerPrefsX::GetBool("ItsMyFirstTime"));
    for (int floor = 1; floor <= 3; ++floor)
        EXPECT_FALSE(PlayerPrefsExtend::HasKey("LocationSavebunker_03_floor" + std::to_string(floor)));

    // One floor is put back so that the second launch shows the wiping belongs to the first time
    // alone.
    PlayerPrefsExtend::SetString("LocationSavebunker_03_floor1", "{}");
    BeKnown();
    Start(); // neither terms nor download a second time
    EXPECT_FALSE(Shown("PopUps/Terms"));
    ASSERT_TRUE(ReachesMainMenu());
    // Still one after two launches, so the second one used the archive already on the device.
    EXPECT_EQ(server.archives, 1);
    EXPECT_TRUE(PlayerPrefsExtend::HasKey("LocationSavebunker_03_floor1"));
    EXPECT_FALSE(PlayerPrefsX::GetBool("ItsMyFirstTime"));
}

TEST_F(Beginning, WhoHasSwitchedTheSoundsOffHearsNoneFromTheFirstScreenOn) {
    PlayerPrefsX::SetBool(AudioSettings::PARAM_IS_SOUND_ON, false);
    Device::Save();
    // The mixer starts loud, so MIN_Db can come from nothing but Start applying the saved
    // preference.
    rt::Mixer::SetDecibels(AudioSettings::PARAM_VOLUME_SOUND, 0);
    Start();
    EXPECT_EQ(rt::Mixer::Decibels(AudioSettings::PARAM_VOLUME_SOUND), AudioSettings::MIN_Db);
    // The settings are reached through a shared instance, so the sound is switched on again for
    // whatever runs next.
    AudioSettings::Instance().SoundTurnOn();
}

TEST_F(Beginning, AgreementOutlivesAKill) {
    Start();
    Tap("PopUps/Terms/Frame/Button");
    // There is no Device::Save between the tap and this launch: the tap itself must have stored
    // the agreement.
    Start();
    EXPECT_FALSE(Shown("PopUps/Terms"));
}

TEST_F(Beginning, WhoRejectsTheTermsLeaves) {
    Start();
    Tap("PopUps/Terms/Frame/Reject");
    EXPECT_TRUE(world->Quitting());
    Start();
    EXPECT_TRUE(Shown("PopUps/Terms"));
}

TEST_F(Beginning, EveryFaultOfTheServerHasItsPopUp) {
    // Left open inside the last value, so that a case completes it: adding 1.0.1"}]} gives a list
    // whose minimum version is 1.0.1.
    const std::string version = R"({"items": [{"key": "min_ver_android_vantrel", "value": ")";
    const struct {
        const char* what;
        std::function<void()> happens;
        const char* popUp; // none: the game goes on
    } cases[] = {
        {"nobody answers", [] { Config::SetCdnAddress("http://127.0.0.1:1/"); }, "NoConnection"},
        {"no configuration", [&] { server.updateStatus = 404; }, "NoConnection"},
        {"a page that asks for a login", [&] { server.update = "<html>"; }, "NoConnection"},
        {"no list", [&] { server.update = "{}"; }, "NoConnection"},
        {"a key twice",
         [&] { server.update = R"({"items": [{"key": "a", "value": ""}, {"key": "a", "value": ""}]})"; },
         "NoConnection"},
        {"a newer game is needed", [&] { server.update = version + "1.0.1\"}]}"; }, "NeedUpdate"},
        {"this game will do", [&] { server.update = version + "1.0.0\"}]}"; }, nullptr},
        {"no version at all", [&] { server.update = version + "soon\"}]}"; }, nullptr},
        {"no archive", [&] { server.archiveStatus = 404; }, "NoDownload"},
        {"a cut archive", [&] { server.promised = kArchive.size() + 10; }, "NoDownload"},
        {"another file", [&] { server.archive = "<html>"; }, "NoDownload"},
        {"a full disk", [] { rt::Files::SetDataDirectory("/proc"); }, "NoRoom"}, // has no free bytes, ever
        {"more than the disk holds", [&] { server.promised = std::size_t(1) << 60; }, "NoRoom"},
    };
    // The faults change a server shared by all cases, so each pass first restores good replies.
    // The fault itself must come after that; otherwise line by line the reset would undo it, as
    // SetCdnAddress would the dead address of the first case.
    for (const auto& c : cases) {
        server.update = R"({"items": []})";
        server.archive = kArchive;
        server.updateStatus = server.archiveStatus = 200;
        server.promised = 0;
        Config::SetCdnAddress(server.Address());
        TakeDevice("phone");
        BeKnown();
        opened = "none";
        rt::Files::Write(rt::Files::DataDirectory() + "/settings.json", R"({"storePage": "https://store/"})");
        c.happens();
        Start();
        // A case without a pop-up must end here, because building a string from a null pointer is
        // undefined.
        if (!c.popUp) {
            EXPECT_TRUE(ReachesMainMenu()) << c.what;
            continue;
        }
        const std::string popUp = std::string("PopUps/") + c.popUp;
        EXPECT_TRUE(PlayUntil([&] { return Shown(popUp); })) << c.what << "\n" << device->log;
        // A failed download may leave nothing under the final name, not even the part that came
        // with a cut archive.
        EXPECT_FALSE(std::filesystem::exists(rt::Files::DataDirectory() + "/AssetBundles/scenes")) << c.what;
        Run(0.3f);
        Tap(popUp + "/Frame/Button");
        EXPECT_TRUE(world->Quitting()) << c.what;
        // Compares two truths: the store page opens for NeedUpdate and stays closed for the other
        // pop-ups. The name is made a std::string because two char pointers would be compared by
        // address.
        EXPECT_EQ(opened == "https://store/", c.popUp == std::string("NeedUpdate")) << c.what;
    }
}

TEST_F(Beginning, WhoHasAllContentPlaysWithoutTheServer) {
    BeKnown();
    Start();
    ASSERT_TRUE(ReachesMainMenu());
    Config::SetCdnAddress("http://127.0.0.1:1/");
    Start();
    EXPECT_TRUE(ReachesMainMenu());

    Config::SetCdnAddress(server.Address());
    server.silent = true;
    // A server that keeps silent must not hold the player up for long. The steady clock measures
    // real time and ignores changes of the system's date.
    const auto begun = std::chrono::steady_clock::now();
    Start();
    EXPECT_TRUE(ReachesMainMenu());
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(10));
}

TEST_F(Beginning, AnotherVersionFetchesItsArchivesAnew) {
    BeKnown();
    const std::string folder = rt::Files::DataDirectory() + "/AssetBundles/";
    // Three fates are laid out: a stale file under a name still in use is replaced, a file no
    // longer wanted is removed, and one in a subfolder stays.
    rt::Files::Write(folder + "scenes", "of the old version");
    rt::Files::Write(folder + "old", "not used any more");
    rt::Files::Write(folder + "kept/file", "");
    Start();
    ASSERT_TRUE(ReachesMainMenu());
    EXPECT_EQ(rt::Files::List(folder), std::vector<std::string>{"scenes"});
    EXPECT_EQ(rt::Files::Read(folder + "scenes"), kArchive);
    EXPECT_TRUE(std::filesystem::exists(folder + "kept/file"));
}

// Versions are compared number by number, not as text: 1.10.0 is newer than 1.9.5 because 10
// exceeds 9. A missing part counts as zero, so 1.2 satisfies 1.2.0, and a difference in the fourth
// part asks for no update. A minimum that is empty, negative or too large for a number never locks
// the player out.
TEST(License, OldVersionsNeedAnUpdate) {
    const struct {
        const char *app, *least;
        bool needs;
    } cases[] = {
        {"1.2", "1.2.0", false},
        {"1.2", "1.2.3", true},
        {"1.10.0", "1.9.5", false},
        {"2.0.0", "1.5.0", false},
        {"1.5.0", "2.0.0", true},
        {"1.0.0.4f", "1.0.0.9", false},
        {"1.0.0", "1.0.99999999999", false},
        {"1.0.0", "", false},
        {"1.0.0", "1.-1", false},
    };
    for (const auto& c : cases)
        EXPECT_EQ(License::NeedUpdate(c.app, c.least), c.needs) << c.app << " for " << c.least;
}
