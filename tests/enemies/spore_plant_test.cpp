// The plant that spits spores at whoever comes near.
#include "enemies/fight.hpp"

#include "core/device.hpp"
#include "enemies/saver_loader_zombie.hpp"
#include "enemies/spore_plant_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/render/environment.hpp"

using namespace game;

namespace {

struct SporePlant : Fight {
    Device device;
    SporePlantController& Plant(float away) {
        return *Instantiate(*rt::LoadTemplate("Enemy/SporePlant"), {away, 0, 0}, rt::FromYaw(0))
                    .Get<SporePlantController>();
    }
};

} // namespace

TEST_F(SporePlant, ReachesHimAnywhereOnceItHasSwollen) {
    auto& plant = Plant(9);
    Play(3);
    EXPECT_TRUE(hero->blows.empty()) << "too far away";
    MoveHero({4, 0, 0});
    // Waits for the Puff state for at most 100 frames, so that a plant that does not swell fails
    // the ASSERT below instead of hanging the test.
    for (int i = 0; i < 100 && plant.object->Get<rt::Animator>()->State() != "Puff"; ++i)
        Play(kFrame);
    // From x = 4 to x = -12 takes him from 5 to 21 units away, yet the shot already begun must
    // still land.
    MoveHero({-12, 0, 0});
    Play(plant.delayTimeShoot + 0.1f);
    ASSERT_EQ(hero->blows.size(), 1u);
    EXPECT_EQ(hero->blows[0].type, DamageType::SporeHit);
    EXPECT_EQ(hero->blows[0].damage, 6);
    // Long enough for one more cycle, which must add nothing at that distance.
    Play(plant.maxPeriod + plant.delayTimeShoot + 1);
    EXPECT_EQ(hero->blows.size(), 1u) << "out of reach by then";
    MoveHero({4, 0, 0});
    Play(2 * (plant.maxPeriod + plant.delayTimeShoot) + 2);
    EXPECT_GE(hero->blows.size(), 3u);
}

TEST_F(SporePlant, DiesOnceAndStaysDead) {
    auto& plant = Plant(4);
    Play(kFrame);
    int deaths = 0;
    plant.OnDeath.Add([&] { ++deaths; });
    const DamageInfo blow{40, DamageType::Hit, "Player", hero->object};
    // Each blow reports its full 40, whether or not the plant has died by then, while OnDeath
    // fires just once.
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(plant.TakeDamage(blow), 40);
    EXPECT_EQ(deaths, 1);
    Play(6);
    EXPECT_TRUE(hero->blows.empty());

    auto& later = Plant(-4);
    // The second plant was not struck, so being dead can only come from the data loaded into it.
    later.object->Get<SaverLoaderZombie>()->LoadData(plant.object->Get<SaverLoaderZombie>()->SavedDataJson());
    Play(6);
    EXPECT_TRUE(later.IsDead());
    EXPECT_TRUE(hero->blows.empty());
}
