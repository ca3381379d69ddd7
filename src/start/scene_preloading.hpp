#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Image;
class LocalisedText;
class Panel;
class Slider;
} // namespace rt

namespace game {

// One weapon card of the loading screen.
struct WeaponsTips {
    rt::Ref<rt::Object> weapon; // template of the model
    std::string TermItemName, TermItemDesc;
    DESCRIBE(WeaponsTips, (), weapon, TermItemName, TermItemDesc)
};

// The loading screen: shows one piece of help while the scene named by "NameNextScene" loads.
class ScenePreloading : public rt::Component {
public:
    std::string nameNextScene;
    rt::Ref<rt::Slider> LoadingSlider;

    rt::Ref<rt::Object> messageScreen, messageWithLadder, textTip, weaponCard;
    rt::Ref<rt::LocalisedText> localizeTextLoadingMessage, localizeTextMessageWithLadder;
    rt::Ref<rt::LocalisedText> localizeText;
    rt::Ref<rt::Image> TextImage;
    std::vector<rt::Asset<rt::Sprite>> Images; // of the text tips, in their order; there may be fewer

    rt::Ref<rt::LocalisedText> localizeWeaponName, localizeWeaponDesc;
    std::vector<WeaponsTips> VariationWeaponsTips;
    rt::Ref<rt::Object> WeaponParent, WeaponObject;

    rt::Ref<rt::Panel> failedPopUp;  // offers Retry and ReturnToStart
    float pauseBeforeActivation = 3; // seconds at 95 % for a scene from the archive

    std::shared_ptr<rt::SceneLoad> operation;
    float progress = 0;
    std::string tempPath; // of the scenes archive; "" while the scene comes from the app

    int TextNumber() const { return _TextNumber; }     // the next one of ShowNextText, from 1
    int WeaponNumber() const { return _WeaponNumber; } // the next one of ShowNextWeapon, from 0
    void ShowLoadingMessageScreen();
    void ShowMessageWithLadder();
    void ShowRandomWeapon();
    void ShowRandomText();
    void ShowNextText();
    void ShowNextWeapon();

    void Retry();
    void ReturnToStart(); // a new run from "Init" on, which fetches the archive anew

    void OnStart() override;
    DESCRIBE(ScenePreloading, (rt::Component), LoadingSlider, messageScreen, messageWithLadder, textTip,
             weaponCard, localizeTextLoadingMessage, localizeTextMessageWithLadder, localizeText, TextImage,
             Images, localizeWeaponName, localizeWeaponDesc, VariationWeaponsTips, WeaponParent, failedPopUp,
             pauseBeforeActivation, ShowRandomWeapon, ShowRandomText, ShowNextText, ShowNextWeapon, Retry,
             ReturnToStart)

private:
    void ShowHelp();
    void ShowOnly(const rt::Ref<rt::Object>& kind);
    void ShowText(int number);
    void ShowWeapon(std::size_t index);

    void Load();
    rt::Routine LoadFromApp();
    rt::Routine LoadFromBundle();
    void ShowProgress(float value);
    void Fail();

    int _TextNumber = 1, _WeaponNumber = 0;
};

} // namespace game
