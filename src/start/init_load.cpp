/*
 * Runs two things side by side: the fetching of the archives, and the question whether the
 * device's game or the cloud's is played. The cloud side goes from SingIn to Check to UploadData,
 * which either settles for the device by itself or shows the choice. Each result is kept in a flag
 * whose setter calls LoadNextScene, and that one leaves for the main menu only when the archives
 * are there, a game is chosen and the notice of damage is closed. The order in which these come
 * about doesn't matter.
 */
#include "start/init_load.hpp"

#include "building/building_collection.hpp"
#include "core/first_steps.hpp"
#include "core/game_dates.hpp"
#include "core/player_name.hpp"
#include "core/stored_value.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/log.hpp"
#include "start/gpg_load_save_controller.hpp"
#include "start/my_disk_utils.hpp"

#include <boost/algorithm/string/trim.hpp>

namespace game {
using namespace rt;
using namespace SaveToCloud;

REGISTER_COMPONENT(InitLoad)

namespace {

constexpr StoredValue<bool> kItsMyFirstTime{"ItsMyFirstTime"};

GPG_LoadSaveController& Cloud() {
    return GPG_LoadSaveController::Instance();
}

std::string InfoCode(const char* code) {
    return std::string("<color=#22BBC2FF><b>") + code + "</b></color>";
}

} // namespace

bool InitLoad::IsGameNew() {
    return !kPlayerName.Exists();
}

// With less than 15 megabytes free it stops at the pop-up: no archive is fetched, the cloud is not
// asked and the buttons stay without handlers.
void InitLoad::OnStart() {
    root->Hide();
    if (MyDiskUtils::GetFreeSpace() < 15 * MyDiskUtils::MEGA_BYTE) {
        errorMemoryPopUp->Show();
        return;
    }
    // The start goes on behind the notice, but LoadNextScene holds back until MendedSeen has
    // hidden it. The stored flag keeps the cloud's copies from being overwritten meanwhile.
    if (ValueStore::State() == ValueStoreState::Mended || !BuildingCollection::IsSound()) {
        kDamagedHere.Set(true);
        mendedPopUp->Show();
    }
    const bool isNew = IsGameNew();
    devicePanel_LoadButton->object->GetInChildren<LocalisedText>(true)->SetTerm(
        isNew ? "InitLoad/CreateNewGame_Button" : "InitLoad/Continue_Button");
    devicePanel_MainDescription->SetTerm(isNew ? "InitLoad/CreateNewGame_Desc_Label"
                                               : "InitLoad/ContinueFromDevice_Desc_Label");
    cloudPanelDescLabel->SetTerm("InitLoad/LoadFromGPG_Desc_Label");
    devicePanel_InfoCode->text = InfoCode(codeForDevice);
    cloudPanel_InfoCode->text = InfoCode(codeForCloude);

    StartRoutine(LoadAssetBundles());
    cloudProgress->Show();
    const auto bind = [this](Button& button, void (InitLoad::*handler)()) {
        button.onClick.listeners.Add(*this, [this, handler] { (this->*handler)(); });
    };
    bind(*devicePanel_LoadButton, &InitLoad::OnClickLoadDataSaveFromDevice);
    bind(*cloudPanel_LoadButton, &InitLoad::OnClickLoadDataSaveFromCloud);
    bind(*authPanel_AuthButton, &InitLoad::SingInCloud);
    bind(*checkPanel_CheckButton, &InitLoad::CheckCloudSave);
    SingInCloud();
}

// --- the cloud

void InitLoad::Ask(Routine question) {
    // One question at a time: without the stop, an older routine could still switch panels or
    // choose a game while the newer one waits.
    askingCloud.Stop();
    askingCloud = StartRoutine(std::move(question));
}
void InitLoad::SingInCloud() {
    Ask(SingIn());
}
void InitLoad::CheckCloudSave() {
    // A player who isn't signed in is taken through SingIn, which goes on to Check by itself.
    Ask(Cloud().Authenticated() ? Check() : SingIn());
}

Routine InitLoad::SingIn() {
    SetActiveCloudPanels(CloudPanels::loaderAuthorization);
    Cloud().SingIn();
    while (Cloud().singStatus == AuthenticateStatus::none)
        co_await NextFrame{};
    if (Cloud().singStatus == AuthenticateStatus::singIn)
        co_await Check();
    else
        ShowCloudError(*authPanelProcess);
}

Routine InitLoad::Check() {
    SetActiveCloudPanels(CloudPanels::loaderCheck);
    Cloud().Load();
    while (Cloud().loadingStatus == LoadingStatus::none)
        co_await NextFrame{};
    // A damaged copy can come with a loadingStatus of Ok, so it is asked for separately; otherwise
    // it would pass for no copy at all and the device's game would be chosen unasked.
    if (Cloud().loadingStatus == LoadingStatus::Error || Cloud().copyIsDamaged)
        ShowCloudError(*checkCloudPanelProcess);
    else
        UploadData();
}

void InitLoad::ShowCloudError(ProcessAnimaionController& process) {
    ActivateRoot();
    process.ShowError();
}

void InitLoad::UploadData() {
    const auto& copy = Cloud().LocalData;
    if (!copy) {
        root->Hide();
        cloudProgress->Hide();
        Log::Info("### Choose local save");
        return SetChosenSaveDevice(true);
    }
    SetActiveCloudPanels(CloudPanels::download);
    // A sound game on the device wins unasked when it is at least as new. Saved at 1000, it beats
    // a copy of 900 or 1000, while a copy of 1200 brings up the choice. A copy without a positive
    // time never counts as newer. On a device with a new or damaged game the player is always
    // asked.
    const bool isWhole = !IsGameNew() && !kDamagedHere.Get();
    if (isWhole && (GameDates::TimeRodaSaveOnDevice() >= copy->timeOfSave || copy->timeOfSave <= 0)) {
        Log::Info("### Loading from Device");
        return SetChosenSaveDevice(true);
    }
    ActivateRoot();
    cloudPanel_DataText->text = DateToString(copy->timeOfSave);
}

void InitLoad::ActivateRoot() {
    root->Show();
    cloudProgress->Hide();
    devicePanel_DataText->text = DateToString(GameDates::TimeRodaSaveOnDevice());
}

// The panels exclude each other. For the two loaders the parent object is switched, as the process
// component sits on a child of it.
void InitLoad::SetActiveCloudPanels(CloudPanels panel) {
    cloudPanel->SetActive(panel == CloudPanels::download);
    authPanel->SetActive(panel == CloudPanels::authorization);
    checkCloudPanel->SetActive(panel == CloudPanels::check);
    authPanelProcess->object->Parent()->SetActive(panel == CloudPanels::loaderAuthorization);
    checkCloudPanelProcess->object->Parent()->SetActive(panel == CloudPanels::loaderCheck);
}

std::string InitLoad::DateToString(std::int64_t seconds) {
    if (seconds == 0)
        return "";
    // Shifts the time by the present difference between local time and CurrentDate, also for older
    // dates. With local time two hours ahead, 7200 is added, and 86400 becomes "1970.01.02
    // 02:00:00".
    seconds += std::int64_t{GameDates::CurrentDateLocal()} - GameDates::CurrentDate();
    const DateTime::Parts p = DateTime::FromUnix(seconds).Split();
    return fmt::format("{}.{:02}.{:02}  {:02}:{:02}:{:02}", p.year, p.month, p.day, p.hour, p.minute,
                       p.second);
}

void InitLoad::OnClickLoadDataSaveFromDevice() {
    askingCloud.Stop(); // its answer no longer matters
    SetChosenSaveDevice(true);
}

void InitLoad::OnClickLoadDataSaveFromCloud() {
    // Blanks around the code are forgiven; with any other text the button does nothing.
    if (boost::trim_copy(cloudPanel_InputField->Value()) == codeForCloude)
        SetUseSaveCloud(true);
}

// --- on to the main menu

void InitLoad::SetAssetBundelWasLoaded(bool value) {
    _assetBundelWasLoaded = value;
    LoadNextScene();
}
void InitLoad::SetChosenSaveDevice(bool value) {
    _chosenSaveLocal = value;
    LoadNextScene();
}
void InitLoad::SetUseSaveCloud(bool value) {
    _useSaveCloud = value;
    LoadNextScene();
}

void InitLoad::MendedSeen() {
    mendedPopUp->Hide();
    LoadNextScene();
}

void InitLoad::LoadNextScene() {
    const auto& copy = Cloud().LocalData;
    // All four are checked anew at each call, because a later question to the cloud may have reset
    // the status since the player chose.
    const bool takesCloud =
        _useSaveCloud && Cloud().Authenticated() && Cloud().loadingStatus == LoadingStatus::Ok && copy;
    // The choice disappears as soon as it is made, even if the archives are still on their way.
    if (_chosenSaveLocal || takesCloud) {
        cloudProgress->Hide();
        root->Hide();
    }
    // isLeaving keeps a late call from loading the menu a second time.
    if (!_assetBundelWasLoaded || isLeaving || mendedPopUp->shown)
        return;
    if (_chosenSaveLocal)
        return LoadMainMenu();
    if (!takesCloud)
        return;
    // The device's state is replaced only here, as the last step before leaving, so nothing is
    // overwritten while the archives are incomplete.
    if (copy->RewritePlayerPerfs())
        return LoadMainMenu();
    _useSaveCloud = false; // the device's game is as it was: the player chooses again
    SetActiveCloudPanels(CloudPanels::loaderCheck);
    ShowCloudError(*checkCloudPanelProcess);
}

void InitLoad::LoadMainMenu() {
    isLeaving = true;
    // Without a successful load the player has not seen the cloud's copy, so the flag stays and
    // saves to the cloud remain held back.
    if (Cloud().loadingStatus == LoadingStatus::Ok && kDamagedHere.Exists())
        kDamagedHere.Forget();      // he has chosen
    const bool isNew = IsGameNew(); // a game from the cloud is not
    if (isNew)
        kMiaQuestsOn.Set(true);
    kItsMyFirstTime.Set(isNew);
    LoadScene("MainMenu");
}

} // namespace game
