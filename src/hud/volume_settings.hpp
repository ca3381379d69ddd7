#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
class LocalisedText;
class Slider;
} // namespace rt

namespace game {

// The window in which the player sets up the game.
class SettingsPopup : public rt::Component {
public:
    static inline rt::Ref<SettingsPopup> Instance;
    static inline rt::Signal<bool> Closed;   // whether he has changed something
    rt::Ref<rt::LocalisedText> locationName; // where the player is
    bool settingsChanging = false;           // something was switched, by the switches' own set-up too

    void OnClickButtonSave(); // to the cloud
    void OnCreate() override;
    DESCRIBE(SettingsPopup, (rt::Component), locationName, OnClickButtonSave)

private:
    void ShowPlace() const;
};

// A switch made of a slider with two places, 0 and 1.
class VolumeSettings : public rt::Component {
public:
    rt::Ref<rt::Slider> slider;
    rt::Ref<rt::Image> handle;
    rt::Asset<rt::Sprite> offImage, onImage; // of the handle
    rt::Ref<rt::LocalisedText> LocalizeOnOFFText;

    void OnCreate() override;
    DESCRIBE(VolumeSettings, (rt::Component), slider, handle, offImage, onImage, LocalizeOnOFFText)

protected:
    virtual float Current() const = 0;
    virtual void Turn(bool on) = 0;

private:
    void Check();
};

class SoundVolumeSettings : public VolumeSettings {
public:
    DESCRIBE(SoundVolumeSettings, (VolumeSettings))
protected:
    float Current() const override;
    void Turn(bool on) override;
};

class MusicVolumeSettings : public VolumeSettings {
public:
    DESCRIBE(MusicVolumeSettings, (VolumeSettings))
protected:
    float Current() const override;
    void Turn(bool on) override;
};

} // namespace game
