// Which of an enemy's sounds silences which.
#include "enemies/enemy_audio_controller.hpp"
#include "runtime/audio/audio.hpp"

#include <gtest/gtest.h>

using namespace game;
using namespace rt;

namespace {

// Builds one enemy with four named clips. The tests call the Play methods directly and judge the
// result by which sources are playing, never by listening to output.
struct EnemySounds : testing::Test {
    World world;
    Object& enemy = Create("Enemy");
    EnemyAudioController* voice = nullptr;

    void SetUp() override {
        // The enemy is switched off while the component gets its clip names, so that they are
        // already in place when it becomes active.
        enemy.SetActive(false);
        voice = &enemy.Add<EnemyAudioController>();
        // This name has a blank at each end and the run sound is still expected to play, so
        // loading has to cope with them.
        voice->runSound._clipResource = " bloodless_run ";
        voice->atackSound._clipResource = "bloodless_attack";
        voice->takeDamageSound._clipResource = "bloodless_hurt";
        voice->dieSound._clipResource = "bloodless_death";
        enemy.SetActive(true);
    }
    void Wait(float seconds) {
        for (; seconds > 0; seconds -= 0.05f)
            world.Frame(0.05f);
    }
    // Joins the names of all the sounds now playing. A comparison with "attack " therefore also
    // proves that the other three are silent.
    std::string Heard() const {
        std::string all;
        for (auto [name, sound] : {std::pair("run ", &voice->runSound),
                                   {"attack ", &voice->atackSound},
                                   {"hurt ", &voice->takeDamageSound},
                                   {"death ", &voice->dieSound}})
            all += sound->isPlaying() ? name : "";
        return all;
    }
};

} // namespace

TEST_F(EnemySounds, AreSilentUntilLoadedAndThenGiveWayToEachOther) {
    voice->PlayRun();
    voice->PlayDie();
    EXPECT_EQ(Heard(), "");
    Wait(0.4f);
    EXPECT_EQ(Heard(), "") << "nothing is kept for later";

    voice->PlayRun();
    EXPECT_EQ(Heard(), "run ");
    voice->PlayAtack();
    EXPECT_EQ(Heard(), "attack ");
    // Being hurt doesn't break into an attack, while death silences whatever plays and then lets
    // nothing else start.
    voice->PlayTakeDamage();
    EXPECT_EQ(Heard(), "attack ");
    voice->PlayDie();
    EXPECT_EQ(Heard(), "death ");
    voice->PlayAtack();
    voice->PlayRun();
    voice->PlayTakeDamage();
    EXPECT_EQ(Heard(), "death ");
    Wait(SoundLength(voice->dieSound.clip) + 1.2f);
    EXPECT_TRUE(enemy.GetAll<AudioSource>().empty()) << "a dead body keeps no sources";
}

TEST_F(EnemySounds, OfOneWithoutResourcesAreNone) {
    Object& mute = Create("Mute");
    auto& none = mute.Add<EnemyAudioController>();
    Wait(0.4f);
    none.PlayRun();
    none.PlayAtack();
    none.PlayTakeDamage();
    none.PlayDie();
    EXPECT_TRUE(mute.GetAll<AudioSource>().empty());
}
