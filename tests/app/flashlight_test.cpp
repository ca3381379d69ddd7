// What the hero sees by where it is dark.
#include "app/in_place.hpp"
#include "core/first_steps.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "core/world_clock.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/text/locale.hpp"

using namespace game;

// Goes through places and hours in one session, so the remark has several chances to come twice.
// Beam and hero are looked up after each load, as every scene may bring new ones.
TEST_F(InPlace, TheFlashlightBurnsInTheDarkAndIsRemarkedOnOnce) {
    const struct {
        const char* scene;
        float hour;
        bool burns;
    } cases[] = {{"Level02", 12, false},   {"Level02", 23, true},   {"bunker_01_floor1", 12, true},
                 {"Locations", 23, false}, {"Halloween", 12, true}, {"Level02", 9, false}};
    Start("Level02");
    // Set before the first dark scene, so that the cases run with the tutorial flag off.
    kFlagTutorial.Set(false);
    int remarks = 0;
    const std::string remark = rt::Locale::TextOr("EventShowMessage/Message_FlashlightWithGlasses", "");
    const int told = News::Urgent.Add([&](const std::string& text) { remarks += text == remark; });
    for (const auto& [scene, hour, burns] : cases) {
        rt::LoadScene(scene);
        WorldClock::Instance->SetCurrentTimeOfDay(hour / 24);
        Play(0.2f);
        const rt::Object& hero = *TheHero::object;
        const rt::Object& beam = *hero.FindPath("Flashlight");
        EXPECT_EQ(beam.Get<rt::Light>()->Enabled(), burns) << scene << " " << hour;
        EXPECT_EQ(hero.FindPath("OnChest")->ActiveSelf(), burns) << scene << " " << hour;
        // Within about 26 degrees of where he looks, burning or not.
        EXPECT_GT(glm::dot(beam.transform.Forward(), hero.transform.Forward()), 0.9f);
    }
    // Three of the six cases are dark, but he speaks only at the first.
    EXPECT_EQ(remarks, 1);
    News::Urgent.Remove(told);
}
