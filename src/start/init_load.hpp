// The start scene after the terms: fetches the content archives that are missing, and meanwhile settles
// whether the game goes on from this device or from the player's copy in the cloud. Then comes "MainMenu".
#pragma once

#include "runtime/services/http.hpp"
#include "start/process_animaion_controller.hpp"

namespace rt {
class Button;
class InputField;
class LocalisedText;
class Panel;
class Slider;
class Text;
} // namespace rt

namespace game {

class InitLoad : public rt::Component {
public:
    // Content archives, in the order of their download.
    std::vector<std::string> nameAssetArray;
    rt::Ref<rt::Text> currentDownload;
    rt::Ref<rt::Slider> progress;
    rt::Ref<rt::Panel> errorPopUp, errorMemoryPopUp;
    rt::Ref<rt::Panel> mendedPopUp; // the saved game was damaged

    // The player types the code shown beside the cloud's copy: no slip of the finger replaces a game.
    static constexpr const char *codeForDevice = "692", *codeForCloude = "7968";
    rt::Ref<rt::Panel> root;          // the choice: device or cloud
    rt::Ref<rt::Panel> cloudProgress; // shown while the cloud is asked for the first time

    rt::Ref<rt::LocalisedText> devicePanel_MainDescription;
    rt::Ref<rt::Text> devicePanel_DataText, devicePanel_InfoCode;
    rt::Ref<rt::Button> devicePanel_LoadButton;

    rt::Ref<rt::Object> authPanel;
    rt::Ref<ProcessAnimaionController> authPanelProcess;
    rt::Ref<rt::Button> authPanel_AuthButton;

    rt::Ref<rt::Object> checkCloudPanel;
    rt::Ref<ProcessAnimaionController> checkCloudPanelProcess;
    rt::Ref<rt::Button> checkPanel_CheckButton;

    rt::Ref<rt::Object> cloudPanel;
    rt::Ref<rt::LocalisedText> cloudPanelDescLabel;
    rt::Ref<rt::Text> cloudPanel_DataText, cloudPanel_InfoCode;
    rt::Ref<rt::Button> cloudPanel_LoadButton;
    rt::Ref<rt::InputField> cloudPanel_InputField;

    bool AssetBundelWasLoaded() const { return _assetBundelWasLoaded; }
    bool ChosenSaveDevice() const { return _chosenSaveLocal; }
    bool UseSaveCloud() const { return _useSaveCloud; }
    void SetAssetBundelWasLoaded(bool value); // each of the three may lead on to the main menu
    void SetChosenSaveDevice(bool value);
    void SetUseSaveCloud(bool value);

    static bool IsGameNew();
    bool HasArchives() const; // those of this version: nothing has to be fetched
    void SetActiveCloudPanels(CloudPanels panel);
    static std::string DateToString(std::int64_t seconds); // since 1970; "" for 0

    void OnClickLoadDataSaveFromDevice();
    void OnClickLoadDataSaveFromCloud();
    void SingInCloud();
    void CheckCloudSave();
    void MendedSeen();

    void OnStart() override;
    void OnDestroy() override;
    DESCRIBE(InitLoad, (rt::Component), nameAssetArray, currentDownload, progress, errorPopUp,
             errorMemoryPopUp, mendedPopUp, root, cloudProgress, devicePanel_MainDescription,
             devicePanel_DataText, devicePanel_InfoCode, devicePanel_LoadButton, authPanel, authPanelProcess,
             authPanel_AuthButton, checkCloudPanel, checkCloudPanelProcess, checkPanel_CheckButton,
             cloudPanel, cloudPanelDescLabel, cloudPanel_DataText, cloudPanel_InfoCode, cloudPanel_LoadButton,
             cloudPanel_InputField, MendedSeen)

private:
    // The archives, in init_load_archives.cpp.
    void PrepareFolder();
    rt::Routine LoadAssetBundles();
    rt::Routine DownloadAsset(std::string name); // the file is there afterwards, or a pop-up is shown
    void StopArchives(rt::Panel& popUp);

    // The cloud.
    void Ask(rt::Routine question);
    rt::Routine SingIn();
    rt::Routine Check();
    void UploadData();
    void ActivateRoot();
    void ShowCloudError(ProcessAnimaionController& process);

    void LoadNextScene();
    void LoadMainMenu();

    bool _assetBundelWasLoaded = false, _chosenSaveLocal = false, _useSaveCloud = false;
    bool isLeaving = false;
    std::string pathFolder;
    std::size_t index = 0;     // of the archive being handled
    rt::Http::Request request; // the one under way
    rt::RoutineHandle askingCloud;
};

} // namespace game
