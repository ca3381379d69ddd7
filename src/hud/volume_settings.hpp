/*
 * Declares a two-place switch and its versions for sound and music. The base class owns the slider
 * and decides when an end is reached; a subclass only tells the present volume and turns its own
 * channel on or off.
 */
#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"

namespace rt {
class Image;
class LocalisedText;
class Slider;
} // namespace rt

namespace game {

// A switch made of a slider with two places, 0 and 1.
class VolumeSettings : public rt::Component {
public:
    // Without a slider OnCreate does nothing at all, while the handle and the label may each be
    // left out.
    rt::Ref<rt::Slider> slider;
    rt::Ref<rt::Image> handle;
    rt::Asset<rt::Sprite> offImage, onImage; // of the handle
    rt::Ref<rt::LocalisedText> LocalizeOnOFFText;

    void OnCreate() override;
    DESCRIBE(VolumeSettings, (rt::Component), slider, handle, offImage, onImage, LocalizeOnOFFText)

protected:
    virtual float Current() const = 0;
    // Also called during OnCreate when the slider starts at 0 or 1, so it must bear being told the
    // state it already has.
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
