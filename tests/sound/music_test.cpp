// Every place has its music, and night has its own.
#include "core/hub.hpp"
#include "core/world_clock.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/scene/content.hpp"
#include "sound/background_music.hpp"

#include <set>

using namespace game;

namespace {

// Moves the clock and the scene, lets the world run, and then reads from the music manager which
// track is current and how loud its source is. The tests that call Music() create the manager
// first, because it dereferences Instance. The last test does without the manager and listens to
// the sources of a template instead. Times of day are fractions of 24 hours, so 0.5 is noon and
// 0.9 is 21:36.
struct MusicTest : WithHub {
    BackgroundMusicManager& Music() { return *BackgroundMusicManager::Instance; }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            world->Frame(0.05f);
    }
    std::string Track() {
        return Music().currentMusic() ? Music().currentMusic()->Source()->sound.name : "none";
    }
};

} // namespace

TEST_F(MusicTest, ChangesWithPlaceAndHour) {
    rt::Create("Music").Add<BackgroundMusicManager>();
    const std::string folder = "Audio/Background/";
    // Level01 pins the edges of the night: 6.5 still has the night track, while 7 and 19 both have
    // the day track.
    struct {
        const char* scene;
        float hour;
        std::string track;
    } cases[] = {{"Taun_City", 20, "Bg_night_cementry"}, {"Taun_City", 12, "Bg_bunkerMusic"},
                 {"Level01", 6.5f, "Bg_night_cementry"}, {"Level01", 7, "bg_nature"},
                 {"Level01", 19, "bg_nature"},           {"Locations", 23, "bg_map"},
                 {"Adventurer", 1, "Bg_country"},        {"bunker_01", 12, "Bg_sandMusic"}};
    for (const auto& c : cases) {
        WorldClock::Instance->SetCurrentTimeOfDay(c.hour / 24);
        rt::LoadScene(c.scene);
        // Frames of zero length let the new scene and the choice of music take effect while no
        // time passes for the clock or the fades.
        world->Frame(0);
        world->Frame(0);
        EXPECT_EQ(Track(), folder + c.track) << c.scene << " " << c.hour;
    }
    rt::LoadScene("MainMenu");
    Play(0.1f);
    EXPECT_EQ(Track(), "none");
    // The current music is gone by now, but the old sources remain children of the manager's
    // object while they fade; 5.3 seconds after leaving, none may be left.
    Play(5.2f);
    EXPECT_TRUE(Music().object->Children().empty()) << "all tracks have faded out";
}

TEST_F(MusicTest, CrossFadesAtNightfallFromWhereverItWas) {
    rt::Create("Music").Add<BackgroundMusicManager>();
    WorldClock::Instance->SetCurrentTimeOfDay(0.5f);
    rt::LoadScene("Level01");
    Play(3.5f);
    // A Ref can outlive its source and then reads as false, which is how the end of the day track
    // is seen below.
    const rt::Ref<rt::AudioSource> day = *Music().currentMusic()->Source();
    EXPECT_NEAR(day->volume, 0.5f, 0.05f);
    WorldClock::Instance->SetCurrentTimeOfDay(0.9f);
    Play(2.1f);
    EXPECT_EQ(Track(), "Audio/Background/Bg_night_cementry");
    // Nightfall came at about 0.5, halfway through the fade in. The bound leaves room for a little
    // more rise, but the day track must not reach full volume.
    EXPECT_LT(day->volume, 0.85f);
    Play(5.1f);
    EXPECT_FALSE(day);
    Play(2.5f);
    EXPECT_EQ(Music().currentMusic()->Source()->volume, 1);
}

TEST_F(MusicTest, GoesOnAtNightfallWhereTheNightSharesItsTrack) {
    rt::Create("Music").Add<BackgroundMusicManager>();
    WorldClock::Instance->SetCurrentTimeOfDay(0.5f);
    rt::LoadScene("Graveyard");
    Play(8);
    const rt::Ref<rt::AudioSource> day = *Music().currentMusic()->Source();
    WorldClock::Instance->SetCurrentTimeOfDay(0.9f);
    Play(8);
    ASSERT_TRUE(day);
    EXPECT_EQ(day->volume, 1);
    // One child means that no second source was started for the night; the Ref above shows that
    // the first one was kept.
    EXPECT_EQ(Music().object->Children().size(), 1u);
}

TEST_F(MusicTest, MakesRoomForTheHordesAndForDeathAndComesBackSoftly) {
    rt::Create("Music").Add<BackgroundMusicManager>();
    rt::LoadScene("Level01");
    Play(8);
    auto& drums = rt::Create("Drums").Add<rt::AudioSource>();
    drums.sound = "horde";
    drums.loop = true;
    BackgroundMusicManager::instead = drums;
    const auto volume = [&] { return Music().currentMusic()->Source()->volume; };
    for (const bool dead : {false, true}) {
        SCOPED_TRACE(dead);
        EXPECT_EQ(volume(), 1);
        // Both branches of ?: must be void, as Play() is, hence the cast of the assignment.
        dead ? void(BackgroundMusicManager::isSilent = true) : drums.Play();
        Play(2.1f);
        EXPECT_EQ(volume(), 0);
        dead ? void(BackgroundMusicManager::isSilent = false) : drums.Stop();
        Play(0.5f);
        // From 0 to 0.25 in half a second is 0.5 per second, so the 2 seconds that follow bring
        // the volume back to the 1 that the next round expects.
        EXPECT_NEAR(volume(), 0.25f, 0.05f);
        Play(2);
    }
}

TEST_F(MusicTest, APlaceSoundsOtherwiseByNight) {
    WorldClock::Instance->SetCurrentTimeOfDay(0.5f);
    rt::Object& air = rt::Instantiate(*rt::LoadTemplate("Locations/ForestAir"));
    const auto heard = [&] {
        std::set<std::string> beds;
        // A bed may be playing at volume 0, so the volume is checked as well; the set makes order
        // and repeats irrelevant.
        for (const rt::AudioSource* source : air.GetAllInChildren<rt::AudioSource>())
            if (source->loop && source->Playing() && source->volume > 0)
                beds.insert(source->sound.name);
        return beds;
    };
    Play(5);
    EXPECT_EQ(heard(), (std::set<std::string>{"air/wind", "air/birds"}));
    WorldClock::Instance->SetCurrentTimeOfDay(0.95f);
    Play(5);
    EXPECT_EQ(heard(), (std::set<std::string>{"air/wind", "air/crickets"}));
}
