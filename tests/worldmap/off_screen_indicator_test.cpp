/*
 * Sets up a camera, a canvas and an arrow by hand and checks where the arrow goes when its target
 * leaves the picture. The indicator works during the frame, so each change needs another frame
 * before it can be checked. The last part depends on the place the arrow took in the loop.
 */
#include "worldmap/off_screen_indicator.hpp"

#include "hero/mark_over.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/world.hpp"

#include <gtest/gtest.h>

using namespace game;
using namespace rt;

// The camera looks down on the hero from behind: what is far behind him is behind the camera too.
TEST(OffScreenIndicator, PointsDownAtWhatLiesBehindTheHeroHoweverFar) {
    World world;
    Object& eye = Create("Camera");
    eye.SetTag("MainCamera");
    eye.transform.SetPosition({0, 10, -8});
    eye.transform.SetEuler({50, 0, 0});
    eye.Add<Camera>();
    Object& screen = Create("Screen");
    screen.Add<Canvas>();
    Object& sheet = Create("Sheet", &screen);
    sheet.Add<UiRect>().size = {960, 540};
    Object& arrow = Create("Arrow", &sheet);
    arrow.Add<UiRect>();
    arrow.Add<Image>();
    auto& indicator = arrow.Add<OffScreenIndicator>();
    indicator.arrow = {"edge_arrow"};
    Object& icon = Create("Icon", &arrow);
    indicator.icon = &icon;
    Object& target = Create("Target");
    indicator.target = &target;
    world.Frame(0);
    EXPECT_FALSE(indicator.Points());
    EXPECT_FALSE(icon.Active()) << "nothing is left of it in the middle of the picture";
    // At -15 the target is still about 3.2 in front of the camera (10 sin 50 - 7 cos 50). At -25
    // it is 3.3 behind it and at -60 almost 26, where plain projection would turn the direction
    // round.
    for (const float behind : {-15.f, -25.f, -60.f}) {
        SCOPED_TRACE(behind);
        target.transform.SetPosition({1, 0, behind});
        world.Frame(0.02f);
        EXPECT_TRUE(indicator.Points());
        EXPECT_TRUE(icon.Active());
        EXPECT_GT(icon.transform.Up().y, 0.99f) << "upright";
        EXPECT_LT(arrow.Get<UiRect>()->position.y, -100);
    }
    Object& sign = Create("To the map", &sheet);
    sign.Add<UiRect>().size = {80, 20};
    // The words are laid over the arrow on purpose, so that it has to move left of them.
    sign.Get<UiRect>()->position = arrow.Get<UiRect>()->position + Vec2(5, 0);
    sign.Add<Text>().text = "To the map";
    indicator.words = sign.Get<Text>();
    world.Frame(0.02f);
    const Area words = LettersOnScreen(*sign.Get<Text>());
    EXPECT_LT(arrow.Get<UiRect>()->OnScreen().Centre().x, words.min.x - 15) << "beside them";
}
