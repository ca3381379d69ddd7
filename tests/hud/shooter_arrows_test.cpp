/*
 * Plays a level and checks what the player learns of armed enemies: real shots show a trail, a
 * shot from beyond the edge makes the second arrow point until the shooter has been quiet for a
 * while, and an armed arrival is told once as urgent news.
 */
#include "app/in_place.hpp"
#include "characters/hunted.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "enemies/bot_spawn.hpp"
#include "hero/shot_trail.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/render.hpp"
#include "worldmap/off_screen_indicator.hpp"

using namespace game;

namespace {

struct Shooters : InPlace {
    static rt::Object& SecondArrow() { return *rt::FindObject("Shooters")->FindPath("2"); }
};

} // namespace

TEST_F(Shooters, AreShownFromBeyondTheEdgeAndTheirShotsAreSeen) {
    Start("Level03", 2);
    const rt::Vec3 here = TheHero::object->transform.Position();
    int shots = 0;
    bool seen = false;
    const int counts = Hunted::ShotAt.Add([&](rt::Object&) { ++shots; });
    Instantiate(*rt::LoadTemplate("Enemy/Marauder_gun"), *rt::NearestWalkable(here + rt::Vec3(0, 0, -6), 3),
                rt::FromYaw(0));
    // Ends as soon as a trail was seen and two shots were counted, and after 300 steps, about ten
    // seconds, in any case.
    for (int i = 0; i < 300 && !(seen && shots > 1); ++i) {
        Play(1.0f / 30);
        for (const auto* trail : rt::FindAll<ShotTrail>())
            seen = seen || trail->object->Get<rt::LineRenderer>()->Enabled();
    }
    Hunted::ShotAt.Remove(counts);
    EXPECT_GT(shots, 0);
    EXPECT_TRUE(seen);
    rt::Object& far = rt::Create("Far");
    far.transform.SetPosition(here + rt::Vec3(0, 0, -12));
    Hunted::ShotAt(far);
    Play(0.1f);
    EXPECT_TRUE(SecondArrow().Get<OffScreenIndicator>()->Points());
    Play(6);
    EXPECT_FALSE(SecondArrow().Active()) << "he has held his fire";
}

TEST_F(Shooters, WhoComesArmedIsHeardInTime) {
    Start("Level03", 2);
    std::vector<std::string> told;
    const int listens = News::Urgent.Add([&](const std::string& news) { told.push_back(news); });
    rt::FindFirst<BotSpawn>()->Spawn(2);
    Play(1.5f);
    // The listener writes to a local list, so it is removed before the ASSERT below, which leaves
    // the test at once when it fails.
    News::Urgent.Remove(listens);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told.front().find("gun"), told.front().npos);
}
