// Noise calls the infected, wave by wave.
#include "enemies/noise/noise_controller.hpp"

#include "core/device.hpp"
#include "core/the_hero.hpp"
#include "enemies/fight.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/render/environment.hpp"

using namespace game;

namespace {

// Adds to the fight a noise controller from its template, with the hero registered and a saver
// marked as loaded before it is created.
struct Noise : Fight {
    QuietDevice device;
    NoiseController* noise = nullptr;

    void SetUp() override {
        Fight::SetUp();
        TheHero::object = hero->object;
        rt::Create("Saver").Add<LocationSaverLoader>().isLoaded = true;
        noise = Instantiate(*rt::LoadTemplate("Locations/Noise")).Get<NoiseController>();
        Play(0.1f);
    }
    static std::size_t Infected() { return rt::FindAll<EnemyCharacterController>().size(); }
};

} // namespace

// The level goes 20, 50, 55, 75 and then 135, which is held at 100. The steps show one mark above
// 20 and up to 50, and one more crossed by each later step.
TEST_F(Noise, EachMarkCallsItsWaveOnceAndThenItGrowsStill) {
    struct Step {
        int louder, level, waves;
    };
    for (const Step& step :
         {Step{20, 20, 0}, Step{30, 50, 1}, Step{5, 55, 2}, Step{20, 75, 3}, Step{60, 100, 4}}) {
        const auto before = Infected();
        const int waves = noise->activatedWaves;
        noise->IncreasedNoiseLevel(step.louder);
        EXPECT_EQ(noise->noiseLevel, step.level);
        EXPECT_EQ(noise->activatedWaves, step.waves);
        // New infected may appear only in a step that raises the number of waves.
        EXPECT_EQ(Infected() > before, step.waves > waves);
    }
    for (const auto* enemy : rt::FindAll<EnemyCharacterController>()) {
        EXPECT_TRUE(Hunts(*enemy));
        EXPECT_GT(Distance(*enemy, *hero), 4);
        // Switched off, they can't strike the hero during the long wait below.
        enemy->object->SetActive(false);
    }
    // Taken at level 100 with four waves, before the wait brings the level to 0. Loading it has to
    // bring back both numbers, and the upper limit of 50 must not cut the 100 down.
    const std::string kept = noise->SavedDataJson();
    Play(NoiseController::TIME_LOOP_WAVE + 1);
    EXPECT_EQ(noise->noiseLevel, 0);
    noise->IncreasedNoiseLevel(90);
    EXPECT_EQ(noise->noiseLevel, 50) << "less is needed from now on";
    noise->LoadData(kept);
    EXPECT_EQ(noise->noiseLevel, 100);
    EXPECT_EQ(noise->activatedWaves, 4);
}

TEST_F(Noise, WhoeverHeardItBringsNothing) {
    noise->IncreasedNoiseLevel(30);
    // The loot is looked at some frames later, so a container given to them on their first updates
    // would show too.
    Play(0.1f);
    for (const auto* enemy : rt::FindAll<EnemyCharacterController>())
        EXPECT_FALSE(enemy->LootContainer);
}
