// The interface on screens of any shape, and pages that a finger turns.
#include "effects/follower_card.hpp"
#include "hud/scaling/aspect_ratio.hpp"
#include "hud/scaling/scroll_snap_rect.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/wheel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/screen.hpp"

#include <gtest/gtest.h>

using namespace game;
using namespace rt;

TEST(Scaling, ScreensAreToldByTheirSmallestRatio) {
    // Height comes first in a case and in its ratio: 1080 by 2340, divided by their common 180,
    // gives 6 to 13. A size of zero or below gives 0 to 0.
    struct {
        int height, width;
        Vec2 ratio;
    } cases[] = {{1080, 1920, {9, 16}}, {768, 1024, {3, 4}}, {1080, 2160, {1, 2}},
                 {1080, 2340, {6, 13}}, {0, 0, {0, 0}},      {-1, 5, {0, 0}}};
    for (const auto& [height, width, ratio] : cases)
        EXPECT_EQ(AspectRatio::GetAspectRatio(height, width), ratio) << height << " " << width;
}

namespace {

struct Pages : testing::Test {
    World world;
    ScrollSnapRect* pages = nullptr;
    Object* content = nullptr;

    void SetUp() override {
        Input::Reset();
        Screen::SetSize(960, 540);
        Object& canvas = rt::Create("Canvas");
        canvas.Add<UiRect>();
        canvas.Add<Canvas>();
        Object& view = rt::Create("View", &canvas);
        view.Add<UiRect>().size = {600, 300};
        view.Add<Image>();
        content = &rt::Create("Content", &view);
        content->Add<UiRect>();
        auto& scroll = view.Add<ScrollView>();
        scroll.content = content->Get<UiRect>();
        scroll.horizontal = true;
        scroll.vertical = false;
        for (int i = 0; i < 4; ++i)
            rt::Create("Page", content).Add<UiRect>();
        pages = &view.Add<ScrollSnapRect>();
        pages->startingPage = 1;
        Play(0.1f);
    }
    // The screen size is not part of the world that a test builds, so it is put back here for the
    // tests that follow.
    void TearDown() override { Screen::SetSize(1280, 720); }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.f / 60)
            world.Frame(1.f / 60);
    }
    // Spreads the way evenly over the frames, so the same 200 units are a swipe of about 33 a
    // frame in 6 frames and a slow pull of 5 a frame in 40. The 1.5 seconds after the release let
    // the view settle.
    void Drag(float by, int frames) {
        Vec2 finger(480, 270);
        Input::FeedTouch(0, Input::Phase::Began, finger);
        world.Frame(1.f / 60);
        for (int i = 0; i < frames; ++i) {
            finger.x += by / static_cast<float>(frames);
            Input::FeedTouch(0, Input::Phase::Moved, finger);
            world.Frame(1.f / 60);
        }
        Input::FeedTouch(0, Input::Phase::Ended, finger);
        Play(1.5f);
    }
    float Shown() const { // the page in the middle of the view
        // The first page is centred on 480, the middle of the screen, when it is shown, and lies
        // one view width of 600 further left for each page turned: at -120 this gives (480 + 120)
        // / 600 = 1.
        return (480 - content->Children()[0]->Get<UiRect>()->OnScreen().Centre().x) / 600;
    }
};

} // namespace

TEST_F(Pages, AViewComesToRestOnAPage) {
    EXPECT_NEAR(Shown(), 1, 0.01f);
    Drag(-200, 6); // a quick swipe
    EXPECT_NEAR(Shown(), 2, 0.01f);
    Drag(-200, 40); // a slow one, less than half the way
    EXPECT_NEAR(Shown(), 2, 0.01f);
    // 340 is more than half of the 600 that a page takes, so even this slow pull turns the page
    // back.
    Drag(340, 40);
    EXPECT_NEAR(Shown(), 1, 0.01f);
    TurnWheel({480, 270}, -1);
    Play(1.5f);
    EXPECT_NEAR(Shown(), 2, 0.01f) << "it stood between two";
    TurnWheel({480, 270}, 1);
    Play(1.5f);
    EXPECT_NEAR(Shown(), 1, 0.01f);
    // Page 99 does not exist and is held to the last of the four, number 3 counted from zero.
    pages->LerpToPage(99);
    Play(2);
    EXPECT_NEAR(Shown(), 3, 0.01f);
    EXPECT_EQ(pages->CurrentPage(), 3);
}

TEST(Scaling, ACardStaysOverTheHerosPlaceOnTheMap) {
    World world;
    Screen::SetSize(960, 540);
    Object& camera = rt::Create("Camera");
    camera.SetTag("MainCamera");
    camera.transform.SetPosition({0, 0, -10});
    camera.Add<Camera>();
    Object& place = rt::Create("PlayerImage");
    Object& canvas = rt::Create("Canvas");
    canvas.Add<UiRect>();
    canvas.Add<Canvas>();
    Object& window = rt::Create("Window", &canvas);
    window.SetActive(false);
    Object& card = rt::Create("Card", &canvas);
    auto& rect = card.Add<UiRect>();
    auto& follower = card.Add<PlayerImageUITransform>();
    follower.ActiveTestObject = &window;
    const auto where = [&] {
        world.Frame(0.02f);
        return rect.position;
    };
    EXPECT_NEAR(where().x, 0, 0.1f);
    place.transform.SetPosition({2, 1, 0});
    EXPECT_GT(where().x, 50);
    EXPECT_GT(where().y, 25);

    // The follower stays with the place it found first, even an inactive one, until
    // RecalcParentLock makes it search again and find the new one on the left.
    place.SetActive(false);
    rt::Create("PlayerImage").transform.SetPosition({-2, 0, 0});
    EXPECT_GT(where().x, 50);
    follower.RecalcParentLock = true;
    EXPECT_LT(where().x, -50);
    camera.transform.SetPosition({0, 0, 10});
    EXPECT_EQ(where(), Vec2(0, 400)) << "behind the camera it would be mirrored";
    camera.transform.SetPosition({0, 0, -10});
    window.SetActive(true);
    EXPECT_EQ(where(), Vec2(0, 400));
    // With a height of 540, a place 400 above the middle is off the screen; with 1080 the edge is
    // 540 from the middle and the same 400 could land inside.
    Screen::SetSize(960, 1080); // half a desktop
    where();
    EXPECT_GT(rect.OnScreen().Centre().y, 1080) << "it stood among what the map shows";
    Screen::SetSize(1280, 720);
}
