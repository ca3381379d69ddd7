// The copy in the player's cloud: it must be whole whatever happens while it is written.
#include "core/cloud_save_controller.hpp"
#include "core/device.hpp"
#include "core/player_prefs_extend.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/cloud_values.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "start/config.hpp"
#include "start/ios_load_save_controller.hpp"
#include "start/saving_to_cloud.hpp"

#include <set>

using namespace game;
using namespace SaveToCloud;

namespace {

// Saves a game to the cloud's two slots, loads it back and checks that a whole game is found after
// kills, failures and damage. The number stored under Points marks each save, so the loaded value
// tells which one survived. Saves and loads go on over several frames, so tests call Run between
// asking and checking. The cloud's settings are global: the constructor resets them before the
// world starts, and the destructor clears them after it has ended. Start drops the world but
// leaves the cloud as it is, which is what a killed program would find.
struct CloudSave : testing::Test {
    Device device;
    std::optional<rt::World> world;

    CloudSave() {
        // Saves wait for this flag, so without it nearly every test here would see no save at all.
        InventoryManager::wasInventoryLoaded = true;
        // Clears the failures, delay and refused sign-in that another test may have left; the
        // folder has to be set again afterwards.
        rt::LocalSavedGames() = {};
        rt::LocalSavedGames().folder = device.folder + "/cloud";
        rt::SavedGames::Replace(nullptr);
        // The text copy is emptied too, because the last test expects its first load to find
        // nothing.
        rt::CloudValues::Service().Set(CloudSaveController::SaveNameIOS, "");
        Start();
    }
    ~CloudSave() override {
        world.reset();
        rt::LocalSavedGames() = {};
        rt::SavedGames::Replace(nullptr);
        InventoryManager::wasInventoryLoaded = false;
    }
    // The program starts, or starts again after it was killed.
    void Start() {
        world.reset();
        world.emplace();
        world->fillScene = [](rt::Scene&) {};
        rt::Create("Saver").Add<LocationSaverLoader>();
        world->Frame(0.05f);
    }
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            world->Frame(0.05f);
    }
    static GPG_LoadSaveController& cloud() { return GPG_LoadSaveController::Instance(); }
    static void Save(int points) {
        PlayerPrefsExtend::SetInt("Points", points);
        CloudSaveController::SaveGame(true);
    }
    // Each slot logs its own line, so one complete save counts as 2. The log keeps growing, which
    // makes this the total for the test and not the number since the last call.
    int CountSaves() const {
        int count = 0;
        for (auto at = device.log.find("Slot has Saved"); at != device.log.npos;
             at = device.log.find("Slot has Saved", at + 1))
            ++count;
        return count;
    }
    int LoadPoints() { // -1: there is no game
        cloud().Load();
        Run(0.7f);
        EXPECT_EQ(cloud().loadingStatus, LoadingStatus::Ok);
        // A cloud without a game still loads with status Ok and leaves LocalData empty, so -1 is
        // not a failed load.
        if (cloud().LocalData)
            for (const auto& pair : cloud().LocalData->listInt)
                if (pair.Key == "Points")
                    return pair.Value;
        return -1;
    }
    // Writes into one slot as another program, or a fault of the cloud, would.
    void Overwrite(const std::string& slot, const std::string& data) {
        // The result of the write is ignored; the controller's status is untouched because it
        // takes no part in this.
        rt::SavedGames::Service().Commit({slot, 0, ""}, data, [](auto...) {});
    }
};

const std::string kMain = CloudSaveController::SaveName, kAdded = kMain + "Added";

} // namespace

// The first save is under way when 2 and 3 are asked for. They merge into one further save that
// takes the newest points, so three requests write 2 x 2 = 4 slots, not 6.
TEST_F(CloudSave, SavesAskedForMeanwhileMakeOneMore) {
    EXPECT_EQ(LoadPoints(), -1);
    Save(1);
    Save(2);
    Save(3);
    EXPECT_TRUE(device.Logged("Save in procces"));
    EXPECT_EQ(cloud().GetSavingStatus(), SavingStatus::InProcessing);
    Run(1);
    EXPECT_EQ(cloud().GetSavingStatus(), SavingStatus::Ok);
    EXPECT_EQ(CountSaves(), 4); // two saves of two slots
    EXPECT_EQ(LoadPoints(), 3);
}

TEST_F(CloudSave, KilledAtAnyFrameLeavesAWholeGame) {
    // Puts a whole game into the cloud first, so that there is something to fall back on even when
    // the next save is cut off at once.
    Save(1);
    Run(1);
    // Round n saves n + 2 points and is killed after n frames of 0.05 seconds, from 0 up to 0.55
    // seconds into the save.
    for (int frames = 0; frames < 12; ++frames) {
        Save(frames + 2);
        for (int i = 0; i < frames; ++i)
            world->Frame(0.05f);
        Start();
        const int loaded = LoadPoints();
        // A cut may leave the new game or an older one. What must not happen is -1, no game at
        // all, or a number that was not saved yet.
        EXPECT_TRUE(loaded >= 1 && loaded <= frames + 2) << "after " << frames << " frames: " << loaded;
    }
    EXPECT_EQ(LoadPoints(), 13); // the last one had time enough
}

TEST_F(CloudSave, ReadsTheSecondSlotWhenTheMainOneIsNoGame) {
    Save(7);
    Run(1);
    for (const char* data : {"", "damaged"}) {
        Overwrite(kMain, data);
        EXPECT_EQ(LoadPoints(), 7) << data;
        // The copy counts as damaged when neither slot can be read, not when the second one still
        // makes up for the first.
        EXPECT_FALSE(cloud().copyIsDamaged);
    }
    Overwrite(kAdded, "damaged too");
    EXPECT_EQ(LoadPoints(), -1);
    EXPECT_TRUE(cloud().copyIsDamaged);
}

TEST_F(CloudSave, TheButtonSaysWhatBecameOfIt) {
    rt::Object& settings = rt::Instantiate(*rt::LoadTemplate("Interface/Settings"));
    settings.Get<rt::Panel>()->Show();
    Run(0.1f);
    // A reference to the live text, so each check below reads what the button says at that moment.
    const std::string& says = settings.FindPath("Frame/Cloud/Text")->Get<rt::Text>()->text;
    EXPECT_EQ(says, "Save to the cloud");
    for (const bool works : {false, true}) {
        using enum rt::SavedGamesStatus;
        rt::LocalSavedGames().fail = works ? Ok : NetworkError;
        settings.FindPath("Frame/Cloud")->Get<rt::Button>()->Click();
        if (works) {
            Run(0.05f);
            EXPECT_EQ(says, "Saving to the cloud");
        }
        Run(1);
        EXPECT_EQ(says, works ? "Saved to the cloud" : "Not saved to the cloud: tap to try again");
    }
    // Opening the panel again forgets the last result and offers the save anew.
    settings.Get<rt::Panel>()->Hide();
    settings.Get<rt::Panel>()->Show();
    Run(0.1f);
    EXPECT_EQ(says, "Save to the cloud");
}

TEST_F(CloudSave, FailuresEndAndTheNextSaveWorks) {
    rt::LocalSavedGames().fail = rt::SavedGamesStatus::NetworkError;
    Save(1);
    Save(2); // is remembered, and tried too
    Run(1);
    EXPECT_EQ(cloud().GetSavingStatus(), SavingStatus::Error);
    EXPECT_TRUE(device.Logged("### Added Error opening game: NetworkError"));
    EXPECT_TRUE(device.Logged("### Main Error opening game on removing: NetworkError"));
    cloud().Load();
    Run(0.7f);
    EXPECT_EQ(cloud().loadingStatus, LoadingStatus::Error);

    // Nothing is reset by hand: neither the Error status nor the save remembered meanwhile may
    // block the next one.
    rt::LocalSavedGames().fail = rt::SavedGamesStatus::Ok;
    Save(3);
    Run(1);
    EXPECT_EQ(cloud().GetSavingStatus(), SavingStatus::Ok);
    EXPECT_EQ(LoadPoints(), 3);
}

TEST_F(CloudSave, EachDataFolderHasItsOwnCloud) {
    const std::string home = rt::Files::DataDirectory();
    std::set<std::string> clouds;
    for (const char* player : {"/ann", "/bob"}) {
        rt::Files::SetDataDirectory(home + player);
        clouds.insert(Config::SavedGamesFolder());
        // The slash limits the check to folders inside the data directory; a neighbour such as
        // /ann_cloud would pass.
        EXPECT_FALSE(Config::SavedGamesFolder().starts_with(rt::Files::DataDirectory() + "/"));
    }
    rt::Files::SetDataDirectory(home);
    EXPECT_EQ(clouds.size(), 2u);
}

TEST_F(CloudSave, NothingWithoutSigningIn) {
    rt::LocalSavedGames().signInFails = true;
    cloud().SingIn();
    Run(0.1f);
    EXPECT_EQ(cloud().singStatus, AuthenticateStatus::singOut);
    // No frame runs between the request and the check: without a sign-in, saving and loading end
    // in Error at once.
    Save(1);
    EXPECT_EQ(cloud().GetSavingStatus(), SavingStatus::Error);
    cloud().Load();
    EXPECT_EQ(cloud().loadingStatus, LoadingStatus::Error);
}

TEST_F(CloudSave, AnUnreachableGameNeverReplacesTheCopy) {
    Save(7);
    Run(1);
    // A directory takes the place of the store's file, so opening it fails although something of
    // that name exists.
    std::filesystem::create_directories(device.folder + "/other/store.db"); // no file
    EXPECT_EQ(rt::ValueStore::Open(device.folder + "/other"), rt::ValueStoreState::OutOfReach);
    // If this save went through, a game with 0 points would replace the 7 in the cloud.
    Save(0);
    Run(1);
    EXPECT_EQ(cloud().GetSavingStatus(), SavingStatus::Error);
    EXPECT_EQ(LoadPoints(), 7);
}

TEST_F(CloudSave, WaitsForTheBagAndFollowsPlayableScenes) {
    InventoryManager::wasInventoryLoaded = false;
    Save(1);
    Run(3);
    EXPECT_EQ(CountSaves(), 0);
    InventoryManager::wasInventoryLoaded = true;
    // The request made before the bag was loaded is kept, not dropped: it runs now, without
    // another call to Save.
    Run(2);
    EXPECT_EQ(CountSaves(), 2);
    // The counts are totals: IntermediateScene adds nothing to the 2 so far, while entering
    // Level01 makes a save of its own and brings them to 4.
    for (const auto& [scene, saves] : {std::pair{"IntermediateScene", 2}, {"Level01", 4}}) {
        rt::LoadScene(scene);
        Run(1);
        EXPECT_EQ(CountSaves(), saves) << scene;
    }
}

TEST_F(CloudSave, TheSignShowsWhatGoesOn) {
    rt::Object& holder = rt::Create("Holder");
    rt::Object& sign = rt::Create("Sign", &holder);
    auto& animator = sign.Add<rt::Animator>();
    animator.SetController("saving_to_cloud");
    // The component sits on the parent, since the sign itself is switched off while there is
    // nothing to show.
    holder.Add<SavingToCloud>()._animator = animator;
    sign.SetActive(false);
    Run(1);
    EXPECT_FALSE(sign.ActiveSelf());

    rt::LocalSavedGames().delay = 1;
    Save(1);
    Run(1.5f);
    EXPECT_TRUE(sign.Active());
    EXPECT_EQ(animator.State(), "Saving");
    // Assigning the whole struct ends the delay as well as setting the failure, and so the folder
    // must be named again. The save that is under way then fails.
    rt::LocalSavedGames() = {.folder = device.folder + "/cloud", .fail = rt::SavedGamesStatus::NetworkError};
    Run(4);
    EXPECT_TRUE(sign.Active());
    EXPECT_EQ(animator.State(), "Failed");
    rt::LocalSavedGames().fail = rt::SavedGamesStatus::Ok;
    Save(2);
    Run(3);
    EXPECT_FALSE(sign.ActiveSelf());
}

TEST_F(CloudSave, GoesThroughTextsByKeyToo) {
    auto& cloudOfTexts = IOS_LoadSaveController::Instance();
    cloudOfTexts.Load();
    EXPECT_EQ(cloudOfTexts.loadingStatus, LoadingStatus::Error);
    PlayerPrefsExtend::SetString("PlayerName", "Ann");
    // Save is not called here: entering a playable scene makes the copy.
    rt::LoadScene("Level01");
    Run(0.5f);
    cloudOfTexts.Load();
    EXPECT_EQ(cloudOfTexts.loadingStatus, LoadingStatus::Ok);
    // LocalData is dereferenced next, so the test has to stop here if it is empty.
    ASSERT_TRUE(cloudOfTexts.LocalData);
    EXPECT_EQ(cloudOfTexts.LocalData->listSting.at(0).Value, "Ann");
}
