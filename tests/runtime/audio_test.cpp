// Sounds as rules of the game feel them, with no sound card; and once the real mix.
#include "runtime/audio/audio_system.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

#include <cmath>

using namespace rt;

namespace {

// Volumes are set through static calls and outlast a test's world, so they go back to 0 dB both
// before and after each test.
struct AudioTest : testing::Test {
    World world;
    AudioTest() { ResetVolumes(); }
    ~AudioTest() override { ResetVolumes(); }
    static void ResetVolumes() {
        for (const char* parameter : {"VolumeMaster", "VolumeSound", "VolumeMusic"})
            Mixer::SetDecibels(parameter, 0);
    }
    static AudioSource& Put(const char* sound, Vec3 at = Vec3(0)) {
        Object& object = Create("Source");
        object.transform.SetPosition(at);
        auto& source = object.Add<AudioSource>();
        source.sound = sound;
        return source;
    }
    // Frames until the source is silent; -1 when it never is.
    int FramesOf(const AudioSource& source, float dt = 0.01f) {
        // Silence is checked before the frame runs, so a source that is not playing gives 0. At
        // the default step the limit is 1000 * 0.01 = 10 seconds, far beyond the longest finite
        // wait here, about 50 frames.
        for (int frame = 0; frame < 1000; ++frame) {
            if (!source.Playing())
                return frame;
            world.Frame(dt);
        }
        return -1;
    }
};

TEST_F(AudioTest, SoundLastsItsLengthInGameTimeWithoutASoundCard) {
    auto& source = Put("hit"); // 0.25 s
    const float length = SoundLength(source.sound.Get());
    ASSERT_EQ(length, 0.25f);
    source.Play();
    EXPECT_NEAR(FramesOf(source), 25, 1);
    // At double pitch 0.25 s takes 0.125 s, which is 12.5 frames.
    source.pitch = 2;
    source.Play();
    EXPECT_NEAR(FramesOf(source), 13, 1);
    source.pitch = 1;
    world.time.scale = 0.5f;
    source.Play();
    EXPECT_NEAR(FramesOf(source), 50, 1);
    world.time.scale = 0;
    source.Play();
    EXPECT_EQ(FramesOf(source), -1);
    // Play is not called again: the sound started above has stood still at its beginning, and once
    // it is not spatial it runs its 25 frames although the scale is still 0.
    source.spatial = 0; // the interface clicks while the game is paused
    EXPECT_NEAR(FramesOf(source), 25, 1);
    world.time.scale = 1;
    source.loop = true;
    source.Play();
    EXPECT_EQ(FramesOf(source), -1);
    source.Stop();
    EXPECT_FALSE(source.Playing());
}

TEST_F(AudioTest, SourcePlaysAtEachSwitchingOnAndFallsSilentWithItsObject) {
    auto& source = Put("fire");
    source.playOnStart = source.loop = true;
    EXPECT_FALSE(source.Playing());
    // playOnStart acts in a frame, not when the field is set. Switching the object on later starts
    // the sound at once, with no frame between.
    world.Frame(0.01f);
    EXPECT_TRUE(source.Playing());
    source.object->SetActive(false);
    EXPECT_FALSE(source.Playing());
    source.Play();
    EXPECT_FALSE(source.Playing()) << "nothing plays on an inactive object";
    source.object->SetActive(true);
    EXPECT_TRUE(source.Playing());
}

TEST_F(AudioTest, UnknownSoundIsSilence) {
    auto& source = Put("no such sound");
    source.Play();
    source.PlayOnce("neither");
    PlaySoundAt("nor this", {0, 0, 0});
    EXPECT_FALSE(source.Playing());
    EXPECT_EQ(SoundLength(nullptr), 0);
    world.Frame(0.1f);
}

TEST(SoundTest, EverySoundOfTheGameCanBeHeardAndLoopsWithoutAJolt) {
    const auto files = Content::List("sounds");
    ASSERT_GE(files.size(), 16u);
    for (const std::string& file : files) {
        SCOPED_TRACE(file);
        // Cuts the 7 characters of "sounds/" and the 5 of the ending: a path of 15 characters
        // keeps 15 - 12 = 3, as for "hit".
        const std::string name = file.substr(7, file.size() - 12);
        const Sound* sound = LoadAsset(static_cast<Sound*>(nullptr), name);
        ASSERT_TRUE(sound);
        const auto samples = MakeSamples(*sound);
        ASSERT_EQ(samples.size(), static_cast<std::size_t>(sound->length * kSampleRate));
        int loudest = 0, widest = 0;
        // widest is the largest step between neighbouring samples. A loop joins its last sample to
        // its first, so that step may be no larger than one the sound already has inside it.
        for (std::size_t i = 0; i < samples.size(); ++i) {
            loudest = std::max(loudest, std::abs(samples[i]));
            widest = std::max(widest, i ? std::abs(samples[i] - samples[i - 1]) : 0);
        }
        EXPECT_NEAR(loudest, sound->volume * 32767, 2);
        if (sound->loops)
            EXPECT_LE(std::abs(samples.front() - samples.back()), widest);
        else
            EXPECT_LT(std::abs(samples.back()), 600) << "it ends in silence";
    }
}

// A small speaker gives back little below 300 Hz and a phone is held far from the ear.
TEST(SoundTest, MusicIsEvenlyLoudAndNotDull) {
    for (const std::string& file : Content::List("sounds/Audio/Background")) {
        const auto samples =
            MakeSamples(*LoadAsset(static_cast<Sound*>(nullptr), file.substr(7, file.size() - 12)));
        double all = 0, high = 0, low = 0;
        for (const double sample : samples) {
            // low follows the signal by 0.325 of the gap at each sample: at a steady 1000 it goes
            // 325, then 544. What it has not followed counts as high.
            low += (sample - low) * 0.325; // up to 2 kHz
            all += sample * sample;
            high += (sample - low) * (sample - low);
        }
        const auto decibels = [&](double sum) {
            // Mean power against full scale, so -13 dB is an effective value of about 7300 out of
            // 32767.
            return 10 * std::log10(sum / static_cast<double>(samples.size())) - 20 * std::log10(32767);
        };
        EXPECT_NEAR(decibels(all), -13, 1.5) << file;
        // Less than 14 dB below the whole means that the high part holds more than about 4 % of
        // the power.
        EXPECT_GT(decibels(high), decibels(all) - 14) << file;
    }
}

// The mix as a card would get it: sides, distance, curve, groups, pause and end.
constexpr double kSilence = 1; // the mix dithers

struct MixTest : AudioTest {
    MixTest() {
        // Opened for reading, the device hands its mix to the test through Read. The sound is
        // prepared here, before any test listens, so that the first reading does not depend on how
        // long that takes.
        AudioSystem::Get().Use(AudioDevice::OpenForReading());
        Prepare(*Asset<Sound>("radio_noise").Get()); // a long one
        FinishPreparing();
    }
    struct Sides {
        double left, right;
    };
    Sides Listen(float frame = 0.1f) { // loudness of the next tenth of a second
        world.Frame(frame);
        std::vector<std::int16_t> samples(kSampleRate / 10 * 2);
        AudioSystem::Get().Device()->Read(samples);
        Sides sum{0, 0};
        // Only the last quarter is summed. Of 9600 values these are 7200 to 9599, or 1200 pairs,
        // the 9600 / 8 divided by below. The start must be even, or the sides would change places.
        for (std::size_t i = samples.size() / 4 * 3; i < samples.size(); i += 2) { // volumes have settled
            sum.left += std::abs(samples[i]);
            sum.right += std::abs(samples[i + 1]);
        }
        const double count = static_cast<double>(samples.size()) / 8;
        return {sum.left / count, sum.right / count};
    }
    double Loudness() {
        const Sides s = Listen();
        return s.left + s.right;
    }
};

TEST_F(MixTest, IsHeardFromItsSideAndAtItsDistance) {
    ASSERT_TRUE(AudioSystem::Get().Device());
    auto& source = Put("radio_noise", {5, 0, 0});
    source.loop = true;
    source.Play();
    const Sides right = Listen();
    EXPECT_GT(right.right, 100);
    EXPECT_LT(right.left, right.right / 2);
    EXPECT_GT(right.left, right.right / 6) << "on headphones, in both ears";
    Object& ears = Create("Ears");
    ears.transform.SetPosition({10, 0, 0});
    Audio::SetListener(&ears);
    const Sides left = Listen();
    EXPECT_LT(left.right, left.left / 2);

    // The message fits a straight fall over 25 units: 5 away leaves 0.8 and 20 away leaves 0.2, a
    // ratio of 0.25.
    ears.transform.SetPosition({5, 0, -20});
    EXPECT_NEAR(Loudness() / (left.left + left.right), 0.25, 0.15)
        << "a fifth instead of four fifths of the way in";
    // 20 of 25 units is 0.8 of the way, past the point at 0.6 where this curve reaches zero.
    source.rollOff = {{0, 1}, {0.5f, 1}, {0.6f, 0}};
    EXPECT_LT(Loudness(), kSilence);
    source.spatial = 0;
    const Sides everywhere = Listen();
    EXPECT_GT(everywhere.left, 100);
    EXPECT_NEAR(everywhere.left, everywhere.right, everywhere.left * 0.1);
}

TEST_F(MixTest, MinimisedNothingIsHeardAndAllGoesOnAfterwards) {
    ASSERT_TRUE(AudioSystem::Get().Device());
    for (const float spatial : {1.f, 0.f}) { // a fire; music
        auto& source = Put("radio_noise");
        source.loop = true;
        source.spatial = spatial;
        source.Play();
        const double full = Loudness();
        ASSERT_GT(full, 100);
        // The first reading takes the fade, the second is judged.
        Listen(0); // the frames of a minimised game take no time
        const Sides minimised = Listen(0);
        EXPECT_LT(minimised.left + minimised.right, kSilence) << spatial;
        EXPECT_GT(Loudness(), full / 2) << spatial;
        DestroyNow(source.object);
    }
}

TEST_F(MixTest, GroupsPauseAndEndAreHeard) {
    ASSERT_TRUE(AudioSystem::Get().Device());
    auto& source = Put("radio_noise");
    source.loop = true;
    source.group = "sound";
    source.Play();
    const double full = Loudness();
    ASSERT_GT(full, 100);
    // -20 dB is a tenth of the amplitude; -80 dB is a ten-thousandth, which brings even 5000 below
    // kSilence.
    Mixer::SetDecibels("VolumeSound", -20);
    EXPECT_NEAR(Loudness() / full, 0.1, 0.05);
    Mixer::SetDecibels("VolumeSound", -80);
    EXPECT_LT(Loudness(), kSilence);
    // VolumeSound is still at -80 here, so hearing the source again shows that music does not pass
    // through it.
    source.group = "music";
    EXPECT_GT(Loudness(), full / 2);
    Mixer::SetDecibels("VolumeMaster", -80);
    EXPECT_LT(Loudness(), kSilence);
    Mixer::SetDecibels("VolumeMaster", 0);
    source.group = "";
    EXPECT_LT(Loudness(), kSilence) << "without a group it is a sound";
    Mixer::SetDecibels("VolumeSound", 0);

    world.time.scale = 0;
    Listen();
    EXPECT_LT(Loudness(), kSilence);
    world.time.scale = 1;
    EXPECT_GT(Loudness(), full / 2);
    DestroyNow(source.object);
    Listen();
    EXPECT_LT(Loudness(), kSilence);

    Object& caller = Create("Caller");
    PlaySoundAt("door_close", caller.transform.Position());
    DestroyNow(&caller);
    Listen();
    EXPECT_GT(Loudness(), 50) << "outlives its caller";
    Mixer::SetDecibels("VolumeSound", -80);
    Listen();
    EXPECT_LT(Loudness(), 5) << "obeys the player's switch";
    Mixer::SetDecibels("VolumeSound", 0);
    // These six frames are 0.6 s of game time for the door to finish. The volume is back at 0 dB,
    // so silence can only come from the sound's end.
    for (int i = 0; i < 6; ++i)
        Listen();
    EXPECT_LT(Loudness(), kSilence);
}

// Cut off within a sample it would jump there.
TEST_F(MixTest, AHumEndsAndPausesWithoutATick) {
    ASSERT_TRUE(AudioSystem::Get().Device());
    auto& source = Put("lazer_hum");
    source.loop = true;
    int last = 0;
    // last lives outside the lambda, so the step from one reading to the next is measured too.
    // Only the left channel is looked at.
    const auto steepest = [&](int frames) {
        int steep = 0;
        for (; frames > 0; --frames) {
            world.Frame(1 / 60.f);
            std::vector<std::int16_t> samples(kSampleRate / 60 * 2);
            AudioSystem::Get().Device()->Read(samples);
            for (std::size_t i = 0; i < samples.size(); i += 2)
                steep = std::max(steep, std::abs(samples[i] - std::exchange(last, samples[i])));
        }
        return steep;
    };
    source.Play();
    // Leaves the start out of the measure; the next 60 frames, a second, give the hum's own
    // steepest step.
    steepest(10);
    const int hum = steepest(60);
    ASSERT_GT(hum, 10);
    for (int i = 0; i < 10; ++i) { // each time elsewhere in its wave
        world.time.scale = 0;
        EXPECT_LE(steepest(12), hum * 1.2);
        world.time.scale = 1;
        EXPECT_LE(steepest(10), hum * 1.2);
        source.Stop();
        EXPECT_LE(steepest(12), hum * 1.2);
        EXPECT_LE(std::abs(last), kSilence) << "and it does end";
        source.Play();
        steepest(10 + i);
    }
}

} // namespace
