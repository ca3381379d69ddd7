// Which game goes on: the one on this device, or the player's copy in the cloud.
#include "building/building_collection.hpp"
#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/value_store.hpp"
#include "start/gpg_load_save_controller.hpp"
#include "start/start_scene.hpp"

using namespace game;

namespace {

// Sets up a game on the device and a copy in the cloud, starts the program and follows it to the
// choice between them or straight to the main menu. Each test begins with Ann's game, saved at
// time 100, which is far older than a copy made at the clock's time. A test then makes the copy,
// changes the device or damages either side before it calls Start. What the player would see is
// checked by object paths, and what was kept by the stored values.
struct DeviceOrCloud : StartScene {
    DeviceOrCloud() { PlayHere("Ann", 100); }
    // Device::Save comes last, so that the name and the time are on the disk when the program
    // starts.
    void PlayHere(const std::string& name, int savedAt) {
        PlayerPrefsX::SetBool("LicenseAgree", true);
        PlayerPrefsExtend::SetString("PlayerName", name);
        GameDates::SetTimeRodaSaveOnDevice(savedAt);
        Device::Save();
    }
    // The cloud gets a copy of this device's game.
    void SaveToCloud() {
        // Saving needs frames, so a world exists just for this second and is removed before the
        // real start.
        world.emplace();
        SaveToCloud::GPG_LoadSaveController::Instance().Save(false);
        Run(1);
        world.reset();
    }
    void Spoil(const std::string& data, const std::string& slot) {
        rt::SavedGames::Service().Commit({slot, 0, ""}, data, [](auto...) {});
    }
    // The cloud stays as it was while the device changes. The licence is agreed to in advance so
    // that the new device's start can go on to the choice.
    void NewDevice() {
        TakeDevice("tablet");
        PlayerPrefsX::SetBool("LicenseAgree", true);
        Device::Save();
    }
    bool ChoiceComes() {
        return PlayUntil([] { return Shown("CanvasGP/Root"); });
    }
};

} // namespace

TEST_F(DeviceOrCloud, NewDeviceTakesTheGameByTypingTheCode) {
    SaveToCloud();
    NewDevice();
    Start();
    ASSERT_TRUE(ChoiceComes()) << device->log;
    Run(0.5f);
    Tap("CanvasGP/Root/Cloud/Copy/Load");
    Type("692");
    Tap("CanvasGP/Root/Cloud/Copy/Load");
    Run(1);
    EXPECT_EQ(rt::ActiveSceneName(), "Init") << "a wrong code does nothing";
    Tap("CanvasGP/Root/Cloud/Copy/Input");
    // Removes the three digits of the wrong code. Key down and key up get a frame each, so that
    // every press counts.
    for (int i = 0; i < 3; ++i) {
        rt::Input::FeedKey("Backspace", true);
        world->Frame(0.05f);
        rt::Input::FeedKey("Backspace", false);
        world->Frame(0.05f);
    }
    // The spaces around the code must not matter.
    Type(" 7968 ");
    Tap("CanvasGP/Root/Cloud/Copy/Load");
    ASSERT_TRUE(ReachesMainMenu());
    EXPECT_FALSE(PlayerPrefsX::GetBool("ItsMyFirstTime", true));
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("MiaQuestsOn"));
    // Reads the name after a restart, which shows that the restored game had been written to the
    // disk before the menu came.
    device->Restart(); // killed right after
    EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Ann");
}

TEST_F(DeviceOrCloud, NewDeviceMayStartANewGame) {
    SaveToCloud();
    NewDevice();
    Start();
    ASSERT_TRUE(ChoiceComes());
    Run(0.5f);
    const std::string told = At("CanvasGP/Root/Device/Game/Description").Get<rt::Text>()->text;
    EXPECT_NE(told.find("replaces the copy"), told.npos) << "his only game is gone soon after: " << told;
    Tap("CanvasGP/Root/Device/Game/Load");
    ASSERT_TRUE(ReachesMainMenu());
    // No name means that nothing of the cloud's game slipped into the new one.
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("PlayerName"));
}

TEST_F(DeviceOrCloud, OnlyANewerCopyIsOffered) {
    SaveToCloud(); // at the clock's time
    // Read after the copy was made, so it equals the copy's time as long as the clock has not
    // moved on. One second less on the device brings the choice; the same time or one second more
    // goes straight to the menu.
    const int cloudTime = GameDates::CurrentDate();
    for (const auto& [deviceTime, asks] :
         {std::pair{cloudTime - 1, true}, {cloudTime, false}, {cloudTime + 1, false}}) {
        PlayHere("Ann", deviceTime);
        Start();
        if (asks)
            EXPECT_TRUE(ChoiceComes());
        else
            EXPECT_TRUE(ReachesMainMenu()) << deviceTime - cloudTime;
    }
}

TEST_F(DeviceOrCloud, NothingIsAskedAfterAKillRightAfterTheCopy) {
    GameDates::SetTimeRodaSaveOnDevice(GameDates::CurrentDate()); // in the frame before
    // The copy is made one second later than the device's time. Were that earlier time kept on the
    // device, the copy would count as newer and the choice would come.
    rt::TrustedClock::Advance(1);
    SaveToCloud();
    Start();
    EXPECT_TRUE(ReachesMainMenu());
}

TEST_F(DeviceOrCloud, ADamagedGameIsToldAndTheCopyOffered) {
    // The device's game is 100 seconds ahead of the clock, so a choice that comes later is due to
    // the damage and not to a newer copy.
    PlayHere("Ann", GameDates::CurrentDate() + 100);
    const auto damage = [&] {
        // The store is closed before its file is changed, so that it neither holds the old
        // contents nor writes over the damage.
        rt::ValueStore::Close();
        std::string bytes = *rt::Files::Read(device->folder + "/store.db");
        // The first 4096 bytes are overwritten with the same number, so the rest of the file stays
        // where it was.
        ASSERT_TRUE(rt::Files::Write(device->folder + "/store.db", bytes.replace(0, 4096, 4096, 'x')));
    };
    damage();
    Start();
    Run(0.5f);
    ASSERT_TRUE(PlayUntil([] { return Shown("PopUps/Mended"); }));
    Run(3);
    EXPECT_EQ(rt::ActiveSceneName(), "Init") << "the player has not read it yet";
    Tap("PopUps/Mended/Frame/Button");
    // There is no copy in the cloud yet, so the start goes on with what could be rescued, and the
    // name is still there.
    ASSERT_TRUE(ReachesMainMenu());
    EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Ann");

    SaveToCloud();
    damage();
    Start();
    ASSERT_TRUE(ChoiceComes());
    Run(0.5f);
    // The message is answered first, and then the choice that came with it.
    Tap("PopUps/Mended/Frame/Button");
    Run(0.5f);
    Tap("CanvasGP/Root/Device/Game/Load");
    ASSERT_TRUE(ReachesMainMenu());
}

TEST_F(DeviceOrCloud, AWrongByteInAPlaceIsToldAndTheCopyOffered) {
    PlayerPrefsExtend::SetString("LocationSaveWood", "all that the hero left there");
    Device::Save();
    SaveToCloud();
    PlayHere("Ann", GameDates::CurrentDate() + 100);
    rt::ValueStore::Close();
    std::string bytes = *rt::Files::Read(device->folder + "/store.db");
    // Turns the t of "the" into T, so the length stays the same and the text still reads well. The
    // store has to notice a single changed letter. This relies on the text lying in the file as it
    // was written.
    bytes[bytes.find("the hero left")] = 'T';
    ASSERT_TRUE(rt::Files::Write(device->folder + "/store.db", bytes));
    Start();
    ASSERT_TRUE(ChoiceComes());
    EXPECT_TRUE(Shown("PopUps/Mended"));
}

TEST_F(DeviceOrCloud, ADamagedBaseNeverCoversTheSoundCopy) {
    BuildingCollection base;
    // The names run from Floor0 to Floor3481, 59 x 59, so the items differ in length.
    for (int i = 0; i < 60; ++i)
        base.buildingItems.emplace_back().blueprintName = "Floor" + std::to_string(i * i);
    base.Save();
    Device::Save();
    SaveToCloud();
    std::string text = BuildingCollection::kStored.Get();
    // Spoils one character two thirds of the way in: in a text of 3000 characters, the one at
    // 2000. Part of the base can still be read, which the bounds of 15 and 60 below allow for.
    text[text.size() * 2 / 3] = '?';
    BuildingCollection::kStored.Set(text);
    PlayHere("Ann", GameDates::CurrentDate() + 100);

    rt::LocalSavedGames().signInFails = true; // nobody can tell him of the copy yet
    Start();
    ASSERT_TRUE(PlayUntil([] { return Shown("PopUps/Mended"); }));
    Run(0.5f);
    Tap("PopUps/Mended/Frame/Button");
    Run(0.5f);
    Tap("CanvasGP/Root/Device/Game/Load");
    ASSERT_TRUE(ReachesMainMenu());
    const std::size_t rest = BuildingCollection::Load().buildingItems.size();
    EXPECT_GT(rest, 15u);
    EXPECT_LT(rest, 60u);
    Device::Save();
    rt::LocalSavedGames().signInFails = false;
    SaveToCloud::GPG_LoadSaveController::Instance().SingIn();
    Run(0.5f);
    // This save comes from a game that has lost part of its base. The 60 items at the end show
    // that it did not replace the whole copy.
    SaveToCloud::GPG_LoadSaveController::Instance().Save(false);
    Run(1);

    Start(); // now he can be asked
    ASSERT_TRUE(ChoiceComes());
    Run(0.5f);
    Type("7968");
    Tap("CanvasGP/Root/Cloud/Copy/Load");
    ASSERT_TRUE(ReachesMainMenu());
    EXPECT_EQ(BuildingCollection::Load().buildingItems.size(), 60u);
}

TEST_F(DeviceOrCloud, DamagedCopyIsToldAndLeavesTheDeviceAsItWas) {
    SaveToCloud();
    // Both slots have to be spoiled, since a sound second slot would be read in place of the
    // first.
    Spoil("damaged", "VellacordSaveSlot");
    Spoil("damaged", "VellacordSaveSlotAdded");
    Start();
    ASSERT_TRUE(ChoiceComes());
    Run(0.5f);
    EXPECT_TRUE(At("CanvasGP/Root/Cloud/Checking/Process/Failed").Active());
    // The failure is shown for a while, and then the button for another look returns.
    Run(4);
    EXPECT_TRUE(At("CanvasGP/Root/Cloud/Check").Active()); // may look again
    Tap("CanvasGP/Root/Device/Game/Load");
    ASSERT_TRUE(ReachesMainMenu());
    EXPECT_EQ(PlayerPrefsExtend::GetString("PlayerName"), "Ann");
}

TEST_F(DeviceOrCloud, FailingCloudCanBeAskedAgain) {
    SaveToCloud();
    NewDevice();
    rt::LocalSavedGames().signInFails = true;
    Start();
    ASSERT_TRUE(ChoiceComes());
    EXPECT_TRUE(PlayUntil([] { return At("CanvasGP/Root/Cloud/SignIn").Active(); }));
    rt::LocalSavedGames().signInFails = false;
    // Set before the tap, so that signing in works this time and reading the copy fails. Each
    // failure leads back to the button for its own step: SignIn, then Check, and Copy once both
    // work.
    rt::LocalSavedGames().fail = rt::SavedGamesStatus::Timeout;
    Tap("CanvasGP/Root/Cloud/SignIn/Load");
    EXPECT_TRUE(PlayUntil([] { return At("CanvasGP/Root/Cloud/Check").Active(); }));
    rt::LocalSavedGames().fail = rt::SavedGamesStatus::Ok;
    Tap("CanvasGP/Root/Cloud/Check/Load");
    EXPECT_TRUE(PlayUntil([] { return At("CanvasGP/Root/Cloud/Copy").Active(); }));
}

TEST_F(DeviceOrCloud, FailedRestoreShowsTheChoiceAgain) {
    SaveToCloud();
    NewDevice();
    Start();
    ASSERT_TRUE(ChoiceComes());
    Run(0.5f);
    Type("7968");
    // The code is typed while all is well, and the folder goes before the tap, so it is the
    // writing of the restored game that fails.
    std::filesystem::remove_all(device->folder); // the disk refuses from now on
    device->Restart();
    Tap("CanvasGP/Root/Cloud/Copy/Load");
    EXPECT_TRUE(PlayUntil([] { return At("CanvasGP/Root/Cloud/Checking/Process/Failed").Active(); }));
    EXPECT_TRUE(Shown("CanvasGP/Root"));
    EXPECT_EQ(rt::ActiveSceneName(), "Init");
    // A failed restore must leave no part of the cloud's game behind.
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("PlayerName"));
}

TEST_F(DeviceOrCloud, TimesReadAsTheDeviceShowsThem) {
    rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 1, 12, 0, 0, rt::DateTime::Kind::Utc));
    // The expected text is built from local time, so the test does not depend on the zone: two
    // hours ahead of UTC, noon reads as 14:00:00. Minutes and seconds are fixed at 00:00, which
    // fits zones that are whole hours from UTC.
    const auto local = rt::TrustedClock::LocalNow().Split();
    // Zero stands for no save and gives an empty text, not the first day of the calendar.
    EXPECT_EQ(InitLoad::DateToString(0), "");
    EXPECT_EQ(InitLoad::DateToString(rt::TrustedClock::Seconds()),
              fmt::format("2030.{:02}.{:02}  {:02}:00:00", local.month, local.day, local.hour));
}
