// What the player's switches and clicks do to sounds.
#include "core/player_prefs_x.hpp"
#include "crafting/audio_crafting_effect.hpp"
#include "hero/follow_target.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/set_audio_sourse.hpp"
#include "hud/settings_popup.hpp"
#include "inventory/bag_window.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"
#include "sound/audio_settings.hpp"
#include "sound/data_sound.hpp"
#include "sound/sound_on_click.hpp"

using namespace rt;
using game::AudioSettings;

// Presses the player's switches and buttons through touches and widget calls, then checks the
// mixer's decibels, the labels in the settings and the number of sources playing. The settings are
// reached through the hud, so a test opens them with a tap before it touches a switch. Other tests
// build a few objects by hand and look at what a sound component does to its sources. Mixer levels
// and the language reach beyond the window, so tests that change them put them back.
class SoundSwitches : public BagWindow {
protected:
    std::string State(const char* row) {
        return hud->FindPath(std::string("Settings/Frame/") + row + "/State")->Get<Text>()->text;
    }
    // The place runs from 0 at the left edge to 1 at the right: on a switch from x = 100 to 200,
    // 0.1 touches 110 and turns it off, 0.9 touches 190 and turns it on. Press and release are
    // given separate runs so that the interface sees both.
    void TapSwitch(const char* row, float place) {
        const Area area =
            hud->FindPath(std::string("Settings/Frame/") + row + "/Switch")->Get<UiRect>()->OnScreen();
        const Vec2 at(glm::mix(area.min.x, area.max.x, place), area.Centre().y);
        Input::FeedTouch(0, Input::Phase::Began, at);
        Run(0.02f);
        Input::FeedTouch(0, Input::Phase::Ended, at);
        Run(0.02f);
    }
    // Counts the sources on the audio manager's own object, so a sound played by a source
    // elsewhere does not show here.
    static std::size_t Playing() {
        std::size_t playing = 0;
        for (const AudioSource* source : game::AudioManager::instance()->object->GetAll<AudioSource>())
            playing += source->Playing();
        return playing;
    }
};

TEST_F(SoundSwitches, SilenceTheirGroupAndAreKept) {
    EXPECT_EQ(Mixer::Decibels("VolumeSound"), 0);
    EXPECT_EQ(Mixer::Decibels("VolumeMusic"), -10);
    Tap(*hud->FindPath("OpenSettings"));
    EXPECT_EQ(State("Sound") + State("Music"), "OnOn");
    TapSwitch("Sound", 0.1f);
    TapSwitch("Music", 0.1f);
    EXPECT_EQ(State("Sound") + State("Music"), "OffOff");
    EXPECT_EQ(Mixer::Decibels("VolumeMusic"), -80);
    TapSwitch("Music", 0.9f);
    EXPECT_EQ(Mixer::Decibels("VolumeMusic"), -10) << "music stays below the other sounds";
    EXPECT_TRUE(game::SettingsPopup::Instance->settingsChanging);

    Device::Save();
    // The level is raised by hand after saving, so the -80 found after the restart must come from
    // the stored switch and not from what the mixer still held.
    Mixer::SetDecibels("VolumeSound", 0);
    Restart();
    EXPECT_EQ(Mixer::Decibels("VolumeSound"), -80);
    EXPECT_EQ(AudioSettings::GetCurrentSoundVolume(), 0);
    EXPECT_EQ(AudioSettings::GetCurrentMusicVolume(), 1);
    EXPECT_EQ(State("Sound") + State("Music"), "OffOn");
    // Turns the sound on again, the state that the first check of this test relies on.
    AudioSettings::Instance().SoundTurnOn();
}

TEST_F(SoundSwitches, AnotherLanguageCountsAsAChange) {
    std::vector<bool> changed;
    // The listener writes into a local vector, so it has to be removed before the test ends.
    const int told = game::SettingsPopup::Closed.Add([&](bool any) { changed.push_back(any); });
    for (const bool taps : {true, false}) {
        Tap(*hud->FindPath("OpenSettings"));
        if (taps)
            Tap(*hud->FindPath("Settings/Frame/Language"), 2); // a double tap doesn't bring back the first
        // Holds in both rounds: the second one changes nothing, finds the language still switched,
        // and must therefore report false.
        EXPECT_EQ(Locale::Language(), "ru");
        hud->FindPath("Settings")->Get<Panel>()->Hide();
        Run(0.5f);
    }
    game::SettingsPopup::Closed.Remove(told);
    Locale::SetLanguage("en");
    EXPECT_EQ(changed, (std::vector{true, false}));
}

TEST_F(SoundSwitches, ACharactersSoundHasASourceOnceItIsPlayed) {
    game::DataSound sound;
    sound.parent = Create("Infected");
    sound._clipResource = "  hit ";
    EXPECT_EQ(sound.clipResource(), "hit");
    EXPECT_FALSE(sound.isPlaying());
    // Asked after isPlaying() and before source(): a mere question must not create the source,
    // while the first call of source() does and later calls return the same one.
    EXPECT_FALSE(sound.WasSourceCreated());
    EXPECT_EQ(&sound.source(), &sound.source());
    EXPECT_EQ(sound.source().group, "sound");
    EXPECT_EQ(sound.source().maxDistance, AudioSettings::Instance().sourceEnemy->maxDistance);
}

TEST_F(SoundSwitches, SoundsOfAnObjectComeToTheEars) {
    Object& camera = Create("Camera");
    camera.Add<game::FollowTarget>().offset = {0, 10, -5};
    Object& alarm = Create("Alarm");
    alarm.transform.SetPosition({1, 0, 1});
    auto& inner = Create("Siren", &alarm).Add<AudioSource>();
    inner.group = "";
    alarm.Add<game::SetAudioSourse>();
    Run(0.02f);
    // The alarm is moved by the camera's offset: (1, 0, 1) + (0, 10, -5) = (1, 10, -4).
    EXPECT_EQ(alarm.transform.Position(), Vec3(1, 10, -4));
    // The group was emptied above, so the name found here was filled in by the component, even for
    // a source on a child.
    EXPECT_EQ(inner.group, "sound");
}

TEST_F(SoundSwitches, AButtonAndAToggleSwitchedOnAreHeard) {
    Object& widget = Create("Widget");
    auto& button = widget.Add<Button>();
    auto& toggle = widget.Add<Toggle>();
    auto& sound = widget.Add<game::SoundOnClick>();
    const auto heard = [&](auto press) {
        // Three seconds let the sound of the press before run out, so that the count belongs to
        // this press alone.
        Run(3);
        press();
        Run(0.02f);
        return Playing();
    };
    EXPECT_EQ(heard([&] { button.Click(); }), 0u) << "none was chosen";
    sound.pathClip = "click";
    EXPECT_EQ(heard([&] { button.Click(); }), 1u);
    EXPECT_EQ(heard([&] { toggle.Set(true); }), 1u);
    EXPECT_EQ(heard([&] { toggle.Set(false); }), 0u);
    sound.SetEnabled(false);
    EXPECT_EQ(heard([&] { button.Click(); }), 0u);
}

TEST_F(SoundSwitches, AStationIsHeardNearbyWhileItWorks) {
    Object& hero = Create("Hero");
    hero.Add<game::PlayerMainCharacterController>();
    Object& station = Create("Station");
    auto& effect = station.Add<game::AudioCraftingEffect>();
    effect.clipResource = "fire";
    // Looks the source up anew each time, because it comes and goes with the sound; null means
    // there is none.
    const auto source = [&] { return station.GetInChildren<AudioSource>(); };
    // The camera is about 12.4 from the station and the hero 10. The sound starts at 10 and is
    // gone at 10.1, so distance measured from the camera would fail the first check.
    Create("Camera").Add<Camera>().object->transform.SetPosition({0, 12, -3});
    hero.transform.SetPosition({0, 0, 10});
    effect.SetActiveSound(true);
    ASSERT_TRUE(source());
    EXPECT_EQ(source()->object->transform.Position(), Vec3(0)) << "the ears are the hero's";
    EXPECT_TRUE(source()->Playing());
    EXPECT_EQ(source()->maxDistance, 20);
    const AudioSource* first = source();
    // Asking again while the station is heard must keep the running source and not start another.
    effect.SetActiveSound(true);
    EXPECT_EQ(source(), first);
    hero.transform.SetPosition({0, 0, 10.1f});
    // The distance is looked at again in this call, which is why it is repeated after the hero has
    // moved.
    effect.SetActiveSound(true);
    Run(0.02f);
    EXPECT_FALSE(source());
}
