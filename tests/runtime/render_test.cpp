/*
 * Checks the reckoning behind the picture without opening a window: where world points fall on the
 * screen, what a camera or a mirroring water takes in, how daylight changes, how long particles
 * live and how far a sprite reaches. Results are compared as numbers, not as pixels drawn. The
 * fixture fixes the screen's size and the camera's angle so that the expected values can be worked
 * out by hand. Tests that try several cameras destroy each one before making the next.
 */
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/frustum.hpp"
#include "runtime/render/particle_effect.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/render/water_surface.hpp"

#include <gtest/gtest.h>

namespace rt {
namespace {

class RenderTest : public testing::Test {
protected:
    RenderTest() { Screen::SetSize(1000, 500); }
    // The size of the screen is shared by all tests of the program, so it is put back.
    ~RenderTest() override { Screen::SetSize(1280, 720); }

    // Makes a new active camera on each call, tagged as the main one. Callers that need several in
    // turn destroy the former, since the first active one stays the main camera.
    Camera& CameraAt(Vec3 place, Vec3 euler) {
        Object& object = Create("Camera");
        object.SetTag("MainCamera");
        object.transform.SetPosition(place);
        object.transform.SetEuler(euler);
        auto& camera = object.Add<Camera>();
        camera.fieldOfView = 90; // 1 m ahead half the picture's height is 1 m
        return camera;
    }
    World world;
};

TEST_F(RenderTest, WorldPointsFallOnTheirPixels) {
    // At 10 m the picture's half height of 250 pixels spans 10 m, so a metre is 25 pixels: the
    // point (5, 0, 10) falls 125 pixels right of the centre at 500, on 625. The third number is
    // the distance ahead of the camera in metres, not a pixel.
    const struct {
        Vec3 euler, point, pixel;
    } cases[] = {
        {{0, 0, 0}, {0, 0, 10}, {500, 250, 10}},
        {{0, 0, 0}, {5, 0, 10}, {625, 250, 10}}, // x is to the right, y up
        {{0, 0, 0}, {0, 5, 10}, {500, 375, 10}},
        {{0, 90, 0}, {10, 0, 0}, {500, 250, 10}}, // turned right: what lay to the right lies ahead
        {{0, 90, 0}, {10, 0, -5}, {625, 250, 10}},
        {{90, 0, 0}, {0, -10, 5}, {500, 375, 10}}, // looking down, north is up
    };
    for (const auto& c : cases) {
        Camera& camera = CameraAt({0, 0, 0}, c.euler);
        const Vec3 pixel = camera.WorldToScreen(c.point);
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(pixel[i], c.pixel[i], 0.01f) << c.point.x << " " << c.point.y << " " << c.point.z;
        DestroyNow(camera.object);
    }
}

TEST_F(RenderTest, PointsBehindTheCameraAreTold) {
    // A point behind the camera still gets an x and y, so callers have to look at the sign of z
    // before they use them.
    EXPECT_LT(CameraAt({0, 0, 0}, {0, 0, 0}).WorldToScreen({1, 1, -5}).z, 0);
}

TEST_F(RenderTest, ARayThroughAPixelMeetsWhatIsSeenThere) {
    Camera& camera = CameraAt({3, 8, -6}, {40, 25, 0});
    camera.areaMin = {0.5f, 0}; // also when the camera fills only a part of the screen
    const Vec3 point(4, 0.5f, 3);
    const Vec3 pixel = camera.WorldToScreen(point);
    const Camera::Ray ray = camera.ScreenRay(Vec2(pixel));
    // The length of the point's shadow on the ray, which is a distance only because the direction
    // has length 1. The place that far along is the ray's nearest to the point, and it must meet
    // it within a millimetre.
    const float along = glm::dot(point - ray.from, ray.direction);
    EXPECT_GT(along, 0);
    EXPECT_NEAR(glm::distance(ray.from + ray.direction * along, point), 0, 0.001f);
}

TEST_F(RenderTest, TheMainCameraIsTheFirstActiveOne) {
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera& first = CameraAt({0, 0, 0}, {0, 0, 0});
    Camera& second = CameraAt({0, 0, 0}, {0, 0, 0});
    EXPECT_EQ(Camera::Main(), &first);
    // An inactive camera is passed over, though it still exists and came first.
    first.object->SetActive(false);
    EXPECT_EQ(Camera::Main(), &second);
}

TEST_F(RenderTest, OnlyWhatReachesIntoTheViewIsDrawn) {
    Camera& camera = CameraAt({0, 0, 0}, {0, 0, 0});
    const Frustum frustum(camera.Projection() * camera.View());
    // At z 10 the view is 20 m wide to each side and 10 m up. A ball at x 25 is 5 m beyond, but
    // the edge is slanted, so it is only 5 / sqrt(5), about 2.2 m, away: radius 1 stays out and 6
    // reaches in. The two balls at z 95 place the far end of the view between 89 and 94 m.
    const struct {
        Vec3 centre;
        float radius;
        bool seen;
    } cases[] = {
        {{0, 0, 10}, 1, true},  {{0, 0, -10}, 1, false}, {{25, 0, 10}, 1, false},
        {{25, 0, 10}, 6, true}, {{0, 13, 10}, 1, false}, {{0, 0, 95}, 1, false},
        {{0, 0, 95}, 6, true},  {{0, 0, 0}, 1, true}, // stands half before the lens
    };
    for (const auto& c : cases)
        EXPECT_EQ(frustum.Sees(c.centre, c.radius), c.seen)
            << c.centre.x << " " << c.centre.y << " " << c.centre.z;
}

TEST_F(RenderTest, WaterShowsEachThingWhereItsImageUnderTheWaterWouldBeSeen) {
    auto& pond = Create("Pond").Add<WaterSurface>();
    pond.mesh = "spring_water";
    const float height = pond.WorldBounds().max.y;
    const std::vector<WaterSurface*> waters{&pond};
    const struct {
        Vec3 eye, euler;
        bool seen;
    } cases[] = {
        {{0, 6, -5}, {47, 0, 0}, true},
        {{-6, 6, -5}, {47, 0, 0}, true},   // partly beyond the picture's edge
        {{0, 0.5f, 0}, {30, 40, 0}, true}, // partly behind the camera
        {{0, 6, -5}, {47, 180, 0}, false},
        {{0, -1, -5}, {-20, 0, 0}, false}, // from below
    };
    for (const auto& c : cases) {
        Camera& camera = CameraAt(c.eye, c.euler);
        const auto mirror = MirrorSeen(SightOf(camera), waters);
        // An empty result means that there is no mirror image to draw, as when the camera looks
        // away from the water or stands below its surface.
        ASSERT_EQ(mirror.has_value(), c.seen) << c.eye.x << " " << c.eye.y;
        if (mirror) {
            const Mat4 view = mirror->sight.View();
            // The image stands as far under the water as the thing stands above it: with the
            // surface at 0.5, a height of 1.5 becomes -0.5.
            const Vec3 thing(0.4f, 1.5f, 2.6f), image(thing.x, 2 * height - thing.y, thing.z);
            const Vec4 at = view * Vec4(thing, 1), area = mirror->sight.area;
            // Dividing by w gives -1 to 1 across the mirror's own picture; halved and shifted this
            // is 0 to 1, which is then laid over its area, whose x and y are the corner and z and
            // w the size in pixels. A value of 0 is thus the middle of the area. The thing drawn
            // this way must meet the spot where the real camera sees the image.
            const Vec2 pixel = Vec2(area) + (Vec2(at) / at.w * 0.5f + 0.5f) * Vec2(area.z, area.w);
            EXPECT_LT(glm::distance(pixel, Vec2(camera.WorldToScreen(image))), 0.1f) << c.eye.x;
            const Vec4 under = view * Vec4(thing.x, height - 0.1f, thing.z, 1);
            // In OpenGL's clip space whatever has z below -w lies before the near plane and isn't
            // drawn. The plane is laid along the water, so a point 0.1 under it already falls
            // away.
            EXPECT_LT(under.z, -under.w) << "what lies under the water is cut off";
            // The area may not go beyond the screen, even where the water does.
            EXPECT_GE(area.x, 0);
            EXPECT_LE(area.x + area.z, 1000);
        }
        DestroyNow(camera.object);
    }
}

TEST_F(RenderTest, TheLightPassesFromStageToStageOverMidnight) {
    auto& environment = Create("Day").Add<Environment>();
    Sky dark, bright;
    dark.sun = {0, 0, 0};
    // Fog gets numbers of its own so that it is seen to change in step with the sun.
    dark.fogStart = 10;
    bright.sun = {0.5f, 0.5f, 0.5f};
    bright.sunPower = 4;
    bright.fogStart = 30;
    environment.stages = {dark, bright};
    environment.times = {0.25f, 0.75f};
    // From 0.75 the light goes on past midnight to 0.25 of the next day, half a day long. At 0.875
    // a quarter of that is over: the sun has gone from 2 to 1.5 and the fog from 30 to 25. The 2
    // is the colour 0.5 times the power 4. Whole days don't count, so 1.25 is the same as 0.25.
    const struct {
        float day, sun, fog;
    } cases[] = {{0.25f, 0, 10}, {0.5f, 1, 20},      {0.75f, 2, 30},
                 {0, 1, 20},     {0.875f, 1.5f, 25}, {1.25f, 0, 10}};
    for (const auto& c : cases) {
        environment.day = c.day;
        EXPECT_NEAR(environment.Now().sun.r, c.sun, 0.001f) << c.day;
        EXPECT_NEAR(environment.Now().fogStart, c.fog, 0.001f) << c.day;
    }
}

TEST_F(RenderTest, TheUsualDayIsBrightAtNoonAndNeverTurnsTheLightWhileItIsStrong) {
    auto& environment = Create("Day").Add<Environment>();
    // Taken before any time is set, so a new Environment is expected to start at noon.
    Sky last = environment.Now();
    const float noon = last.sun.g * last.exposure;
    environment.day = 0;
    EXPECT_LT(environment.Now().sun.g * environment.Now().exposure, noon / 2);
    environment.day = 0.5f;
    // Goes through one whole day minute by minute, from noon over midnight to noon.
    for (int minute = 0; minute <= 1440; ++minute) {
        environment.day = 0.5f + float(minute) / 1440;
        const Sky now = environment.Now();
        // The direction may jump only while the light is weak on at least one side of the step. If
        // it is strong on both, the sun may move by 0.05 at most, for directions of length 1 about
        // 3 degrees.
        if (std::min(now.sun.r, last.sun.r) > 0.1f) {
            EXPECT_LT(glm::distance(now.sunDirection, last.sunDirection), 0.05f) << minute;
        }
        last = now;
    }
}

TEST_F(RenderTest, ParticlesPlayInGameTimeAndFadeOutAfterStop) {
    auto& particles = Create("Fire").Add<Particles>();
    particles.effect = "campfire";
    EXPECT_FALSE(particles.Playing());
    for (int i = 0; i < 60; ++i)
        world.Frame(1 / 60.0f);
    EXPECT_TRUE(particles.Playing());
    // Stop ends only the making of new particles. Six more seconds of frames are enough for the
    // living ones to go, and Emit then sets the effect playing again at once.
    particles.Stop();
    EXPECT_TRUE(particles.Playing()) << "the living ones fade out";
    for (int i = 0; i < 60 * 6; ++i)
        world.Frame(1 / 60.0f);
    EXPECT_FALSE(particles.Playing());
    particles.Emit(10);
    EXPECT_TRUE(particles.Playing());
}

TEST_F(RenderTest, BoundsFollowTheObjectWithoutAWindow) {
    Object& object = Create("Picture");
    auto& sprite = object.Add<SpriteRenderer>();
    sprite.size = {4, 2};
    object.transform.SetPosition({10, 0, 0});
    // A sprite of 4 by 2 is 8 wide after scaling. The quarter turn lays that width along z, so the
    // bounds are 8 deep and have no thickness in x.
    object.transform.SetRotation(FromYaw(90));
    object.transform.SetLocalScale({2, 1, 1});
    const Bounds bounds = sprite.WorldBounds();
    EXPECT_NEAR(bounds.Size().x, 0, 0.001f);
    EXPECT_NEAR(bounds.Size().z, 8, 0.001f);
    EXPECT_NEAR(bounds.Size().y, 2, 0.001f);
    EXPECT_NEAR(bounds.Centre().x, 10, 0.001f);
}

} // namespace
} // namespace rt
