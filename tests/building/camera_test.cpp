/*
 * Drives two camera components through simulated frames and touches and checks where the eye ends
 * up. One follows a target softly and shakes after an explosion; the other serves the home, where
 * it can be dragged during building, glides to chosen places and returns to its resting view. Each
 * test adds its component and sets it up while the camera is still inactive, then switches it on
 * and lets it settle before measuring.
 */
#include "characters/field.hpp"

#include "building/building_assistant.hpp"
#include "building/camera_controller.hpp"
#include "core/messenger.hpp"
#include "hero/follow_target.hpp"
#include "locations/traps/explosive_container.hpp"
#include "runtime/input/input.hpp"

using namespace game;
using rt::Vec2, rt::Vec3;

namespace {

// Appends each call to one string, so a comparison checks the order of the messages and that none
// came twice.
struct TestPanel : rt::Component {
    std::string heard;
    void Hide() { heard += "hide "; }
    void Show() { heard += "show "; }
    DESCRIBE(TestPanel, (rt::Component))
};

struct CameraTest : Field {
    rt::Object* target = nullptr;
    rt::Object* camera = nullptr;
    void SetUp() override {
        Field::SetUp();
        target = &rt::Create("Target");
        camera = &rt::Create("Camera");
        camera->SetActive(false);
        camera->SetTag("MainCamera");
        camera->Add<rt::Camera>();
    }
    Vec3 Eye() const { return camera->transform.Position(); }
    // Feeds one finger's press, move and release. With slowFrame no frame runs between move and
    // release, so both reach the camera in the same frame.
    void Drag(Vec2 by, bool slowFrame = false) {
        const Vec2 from(600, 300);
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, from);
        Play(kFrame);
        rt::Input::FeedTouch(0, rt::Input::Phase::Moved, from + by);
        if (!slowFrame)
            Play(kFrame * 2);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, from + by);
        Play(kFrame);
    }
};

} // namespace

TEST_F(CameraTest, TheLocationsCameraTrailsItsTargetSoftly) {
    auto& follow = camera->Add<FollowTarget>();
    follow.target = target;
    follow.offset = {0, 10, -5};
    camera->SetActive(true);
    Play(0.1f);
    EXPECT_EQ(Eye(), Vec3(0, 10, -5));
    target->transform.SetPosition({4, 0, 0});
    world.Frame(kFrame);
    // After a single frame the eye must have left 0 without having jumped to 4.
    EXPECT_GT(Eye().x, 0.5f);
    EXPECT_LT(Eye().x, 3.9f);
    Play(0.5f);
    EXPECT_NEAR(Eye().x, 4, 0.01f);
    // A speed worked out by dividing by the frame time could become NaN here, which would fail the
    // comparison below.
    world.Frame(0); // a frame without time
    EXPECT_NEAR(Eye().x, 4, 0.01f);
    follow.LookAt({9, 0, 9});
    // LookAt takes effect without a frame: (9, 0, 9) plus the offset (0, 10, -5).
    EXPECT_EQ(Eye(), Vec3(9, 10, 4));

    Play(1);
    const Vec3 rest = Eye();
    ExplosiveContainer::Exploded();
    float farthest = 0;
    for (int i = 0; i < 60; ++i) {
        Play(kFrame);
        // The shake is judged by its widest swing, as a single frame might catch it near the rest
        // position.
        farthest = std::max(farthest, glm::distance(Eye(), rest));
    }
    EXPECT_GT(farthest, 0.05f);
    EXPECT_LT(farthest, 0.5f);
    EXPECT_NEAR(glm::distance(Eye(), rest), 0, 0.001f);
}

TEST_F(CameraTest, AtHomeItIsDraggedWhileThePlayerBuilds) {
    auto& home = camera->Add<CameraController>();
    home.target = target;
    home.offset = {0, 12, 0};
    camera->SetActive(true);
    auto& panel = rt::Create("Panel").Add<TestPanel>();
    Messenger<>::AddListener<&TestPanel::Hide>("HIDE_UI", panel);
    Messenger<>::AddListener<&TestPanel::Show>("SHOW_UI", panel);
    Play(0.1f);
    Drag({-300, 0});
    EXPECT_EQ(Eye(), Vec3(0, 12, 0)) << "only while building";

    rt::Create("Builder").Add<BuildingAssistant>().isBuildingMode = true;
    home.SetBuildingMode(true);
    EXPECT_EQ(Eye(), Vec3(2, 22, 2));
    Drag({-9, 0});
    EXPECT_EQ(Eye(), Vec3(2, 22, 2)) << "a tap";
    Drag({-300, 0});
    // A drag of 300 to the left moves the eye 3 units, from x 2 to 5.
    EXPECT_NEAR(Eye().x, 5, 0.01f);
    Drag({-300, 0}, true);
    EXPECT_NEAR(Eye().x, 8, 0.01f);
    // Unlimited, eight drags would add 47.2 to x 8, but it stops at 35. z isn't stopped here: 2 -
    // 8 * 2.9 = -21.2.
    for (int i = 0; i < 8; ++i)
        Drag({-590, 290});
    EXPECT_NEAR(Eye().x, 35, 0.01f);
    EXPECT_NEAR(Eye().z, -21.2f, 0.1f);
    home.SetNormalMode();
    Play(0.8f);
    EXPECT_LT(glm::distance(Eye(), Vec3(0, 12, 0)), 0.01f);

    home.MoveCameraToVehicle({10, 0, 0});
    Play(1.2f);
    EXPECT_GT(Eye().x, 9);
    EXPECT_EQ(panel.heard, "hide ");
    Play(4);
    EXPECT_LT(Eye().x, 0.2f);
    // The return needs no further call, and the panel is shown again once.
    EXPECT_EQ(panel.heard, "hide show ");
}

TEST_F(CameraTest, AtHomeItComesBackToItsViewHoweverShortTheBuilding) {
    auto& home = camera->Add<CameraController>();
    home.target = target;
    const rt::Quat view = rt::FromEuler({60, 45, 0});
    camera->transform.SetRotation(view);
    camera->SetActive(true);
    Play(0.1f);
    const auto tilted = [&] {
        return glm::degrees(glm::angle(camera->transform.Rotation() * inverse(view)));
    };
    const auto place = Eye();
    // Nothing is reset between rounds. With left at 0 the next building starts while the camera is
    // still gliding back, so a resting view taken at that moment would be wrong and the error
    // would last to the end.
    for (const float built : {0.f, 0.2f, 0.3f, 0.6f, 1.f})
        for (const float left : {0.f, 0.2f, 1.f}) {
            home.SetBuildingMode(false);
            Play(built);
            home.SetNormalMode();
            Play(left);
        }
    EXPECT_NEAR(tilted(), 0, 0.1f);
    EXPECT_LT(glm::distance(Eye(), place), 0.01f);

    home.SetBuildingMode(false); // and a glide to what he chose meanwhile isn't taken back
    Play(0.1f);
    home.MoveCameraToPosition({5, 0, 5});
    Play(1);
    EXPECT_NEAR(tilted(), 15, 0.1f);
    EXPECT_LT(glm::distance(Eye(), Vec3(-2, 30, -2)), 0.01f);
}
