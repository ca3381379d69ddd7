/*
 * Checks which parts of a spring are shown for each graphics quality and camera distance. Springs
 * are made from the real template and given a frame to begin. One test sends the quality around as
 * a message, the other sets it on the spring directly and moves the camera. The quality is shared
 * by the whole program, so the fixture puts it back at the end.
 */
#include "locations/change_water_quality.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"

#include <gtest/gtest.h>

using namespace game;
using namespace rt;

class Water : public testing::Test {
protected:
    ~Water() override { Screen::SetQuality(Screen::kBest); }
    Object& Spring() {
        Object& spring = Instantiate(*LoadTemplate("Locations/Spring"), Vec3(0), FromYaw(0));
        world.Frame(0.1f);
        return spring;
    }
    // At 0 the plain mesh is shown and the mirror is off. At 1 and 2 it is the other way round,
    // and only 1 has the mirror change its layers.
    static void ExpectQuality(const Object& spring, int quality) {
        const auto* mirror = spring.FindPath("Water")->Get<WaterSurface>();
        EXPECT_EQ(spring.FindPath("Plain")->Get<MeshRenderer>()->Enabled(), quality == 0);
        EXPECT_EQ(mirror->Enabled(), quality > 0);
        EXPECT_EQ(mirror->changeLayers, quality == 1);
    }
    World world;
};

TEST_F(Water, FollowsTheQualityFromTheStartAndWhileItIsAway) {
    auto& graphics = Create("Settings").Add(*ComponentType::Find("SetQualityGraphics"));
    Object &near = Spring(), &away = Spring();
    ExpectQuality(near, Screen::kBest);
    for (const int quality : {0, 1, 2, 0}) {
        // An inactive spring misses the message, so it has to catch up when it wakes. No frame is
        // played before it is checked.
        away.SetActive(false);
        graphics.object->SendMessage("SetQuality", quality);
        away.SetActive(true);
        Object& later = Spring();
        for (const Object* spring : {&near, &away, &later})
            ExpectQuality(*spring, quality);
        DestroyNow(&later);
    }
}

TEST_F(Water, ShowsSimplerPlantsFromFarAwayUnlessItLiesPlain) {
    Object& camera = Create("Eye");
    camera.SetTag("MainCamera");
    camera.Add<Camera>();
    Object& spring = Spring();
    // The camera hangs straight above, so its height is the distance. Between 10 and 30 the simple
    // plants take over, but at quality 0 they are shown even at 10.
    const struct {
        float distance;
        int quality;
        bool simple;
    } cases[] = {{10, 2, false}, {30, 2, true}, {300, 2, true}, {10, 0, true}, {10, 1, false}};
    for (const auto& c : cases) {
        spring.Get<ChangeWaterQuality>()->ChangeWaterQualityGraphics(c.quality);
        camera.transform.SetPosition({0, c.distance, 0});
        world.Frame(0.1f);
        EXPECT_EQ(spring.FindPath("FarPlants")->Active(), c.simple) << c.distance << " " << c.quality;
        EXPECT_EQ(spring.FindPath("Plants")->Active(), !c.simple) << c.distance << " " << c.quality;
    }
}
