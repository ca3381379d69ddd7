// Draws off-screen and looks at the pixels.
#include "app/window.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/image_effect.hpp"
#include "runtime/render/picture_file.hpp"
#include "runtime/render/render.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/render/water_surface.hpp"
#include "runtime/storage/files.hpp"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include <filesystem>

namespace rt {
namespace {

// Leaves red and blue in each other's place.
class SwapColours : public Component, public ImageEffect {
public:
    // Weight of the swap in the shader that the test writes: 1 exchanges red and blue wholly, 0
    // would leave the picture as it is.
    float part = 1;
    void OnRenderImage(ImageWork& work) override {
        // The test's shader has a uniform "part" but none called "whole", so this holds only if
        // Declares tells the two apart. Handing over "whole" below all the same shows that a value
        // the shader doesn't know does no harm to the drawing.
        declared = work.Declares("swap", "part") && !work.Declares("swap", "whole");
        work.Draw("swap", work.Source(), work.Target(), {{"part", part}, {"whole", 5.0f}});
    }
    bool declared = false;
    DESCRIBE(SwapColours, (Component), part)
};
REGISTER_COMPONENT(SwapColours)

class PictureTest : public testing::Test {
protected:
    // Where no window can be opened the test is skipped, not failed. World and camera are then
    // still null, and since TearDown runs even after a skip, it must cope with that; resetting an
    // empty pointer does nothing. The size of 320 by 180 is counted on further down, where pixels
    // are addressed by number.
    void SetUp() override {
        try {
            window = std::make_unique<app::Window>(app::Window::Options{"Test", 320, 180, false});
        } catch (const std::exception& error) {
            GTEST_SKIP() << error.what();
        }
        world = std::make_unique<World>();
        camera = &Create("Camera");
        camera->SetTag("MainCamera");
        camera->Add<Camera>();
        camera->transform.SetPosition({0, 0.4f, -6});
        world->Use<Graphics>().Start();
    }
    void TearDown() override {
        // The world goes before the window, the reverse of the order in which they were made, so
        // that what it draws with can be released while there is still a window. Size and quality
        // of the screen outlive a test and are put back for the next one.
        world.reset();
        window.reset();
        Screen::SetSize(1280, 720);
        Screen::SetQuality(Screen::kBest);
    }

    // Hands back the renderer so that a test can change it between pictures; its object member
    // leads to the transform for places other than the x axis.
    MeshRenderer& Crate(float x, Colour tint) {
        Object& object = Create("Crate");
        object.transform.SetPosition({x, 0, 0});
        auto& crate = object.Add<MeshRenderer>();
        crate.mesh = "crate";
        crate.tint = tint;
        return crate;
    }
    // Runs one frame, then takes the long way through a saved file, so writing and decoding of
    // pictures are tested along with the drawing. ASSERT needs a void function and leaves only
    // this one when it fails; the picture then stays as it was before.
    void Draw() {
        world->Frame(1 / 60.0f);
        const std::string file = Files::DataDirectory() + "/picture.png";
        ASSERT_TRUE(world->Use<Graphics>().SavePicture(file));
        auto pixels = DecodePicture(Files::Read(file).value());
        ASSERT_TRUE(pixels);
        picture = *pixels;
    }
    // Screen points count y from the bottom, rows of the picture from the top, hence the
    // subtraction. In a picture of 320 by 180 the point (160, 90) is row 90, column 160 and so
    // begins at byte (90 * 320 + 160) * 4 = 115840. The place must lie within the view with y at
    // least 1, as a smaller y would give the row after the last. Alpha is left out.
    Vec3 Pixel(Vec3 place) const {
        const Vec3 at = Camera::Main()->WorldToScreen(place);
        const auto* p = &picture.rgba[(std::size_t(picture.height - int(at.y)) * std::size_t(picture.width) +
                                       std::size_t(at.x)) *
                                      4];
        return {p[0], p[1], p[2]};
    }

    std::unique_ptr<app::Window> window;
    std::unique_ptr<World> world;
    Object* camera = nullptr;
    Pixels picture;
};

TEST_F(PictureTest, ThingsAreSeenWhereTheyStandInTheirColours) {
    MeshRenderer& red = Crate(1.5f, {1.5f, 0.1f, 0.1f});
    Crate(-1.5f, {0.1f, 0.1f, 2});
    Crate(0, {1, 1, 1}).object->transform.SetPosition({-1.5f, 0, 4}); // hidden
    Draw();
    const Vec3 right = Pixel({1.5f, 0.4f, 0}), left = Pixel({-1.5f, 0.4f, 0});
    EXPECT_GT(right.x, right.z + 40);
    EXPECT_GT(left.z, left.x + 20);

    // Only one renderer is switched off, so the place of the red crate must change clearly while
    // the blue one keeps exactly the same pixel.
    red.SetEnabled(false);
    Draw();
    EXPECT_GT(glm::distance(Pixel({1.5f, 0.4f, 0}), right), 40) << "it is gone";
    EXPECT_EQ(Pixel({-1.5f, 0.4f, 0}), left);
}

TEST_F(PictureTest, WhatOnlyAdornsIsDrawnAtTheBestQualityAlone) {
    Crate(1.5f, {1.5f, 0.1f, 0.1f}).adorns = true;
    Crate(-1.5f, {1.5f, 0.1f, 0.1f});
    const auto red = [this](float x) {
        const Vec3 pixel = Pixel({x, 0.4f, 0});
        return pixel.x > pixel.z + 40;
    };
    // Both crates have the same tint and differ only in adorns. The left one is the control: it
    // must be seen at each of these qualities, or a missing right one would prove nothing.
    for (const int quality : {0, 1, Screen::kBest}) {
        Screen::SetQuality(quality);
        Draw();
        EXPECT_TRUE(red(-1.5f)) << quality;
        EXPECT_EQ(red(1.5f), quality == Screen::kBest) << quality;
    }
}

TEST_F(PictureTest, EachSizeOfTheWindowIsFilledToItsEdges) {
    for (const int quality : {0, 1, Screen::kBest})
        for (int height = 100; height < 110; ++height) {
            // Heights 100 to 109 give widths 220 down to 211, so odd and even sizes both occur. If
            // a size didn't divide evenly and a strip stayed unpainted, the outermost row or
            // column would differ from the one four pixels further in.
            Screen::SetQuality(quality);
            Screen::SetSize(320 - height, height);
            Draw(); // nothing but the sky
            const auto sky = [&](int x, int y) {
                // Byte 2 of a pixel is its blue.
                return int(picture.rgba[std::size_t(y * picture.width + x) * 4 + 2]);
            };
            const int right = picture.width - 1, low = height - 1, middle = right / 2;
            EXPECT_NEAR(sky(middle, 0), sky(middle, 4), 12) << height << " at " << quality;
            EXPECT_NEAR(sky(middle, low), sky(middle, low - 4), 12) << height << " at " << quality;
            EXPECT_NEAR(sky(right, low / 2), sky(right - 4, low / 2), 12) << height << " at " << quality;
        }
}

TEST_F(PictureTest, ManyThinnedThingsHideNoMoreThanOne) {
    // Each call adds a crate to those already standing and then draws, so the order of the calls
    // decides what is in each picture.
    const auto crate = [this](float z, Colour tint) {
        Crate(0, tint).object->transform.SetPosition({0, 0, z});
        Draw();
        return Pixel({0, 0.4f, 0});
    };
    // The two are set from left to right: first the solid red crate alone, then the same with a
    // thinned blue one before it.
    const Vec3 bare = crate(4, {2, 0.1f, 0.1f}), behindOne = crate(0, {0.1f, 0.1f, 2, 0.3f});
    EXPECT_GT(glm::distance(bare, behindOne), 20);
    // The green crate stands at z 2, between the red at 4 and the blue at 0. The pixel must stay
    // exactly equal, so a thinned thing behind another thinned one adds nothing.
    EXPECT_EQ(crate(2, {0.1f, 2, 0.1f, 0.3f}), behindOne);
}

TEST_F(PictureTest, WaterMirrorsWhatStandsBehindItWholeAlsoWhenItHasThinnedOut) {
    camera->transform.SetPosition({0, 2, -6});
    camera->transform.SetRotation(FromEuler({15, 0, 0}));
    Object& pond = Create("Pond");
    pond.transform.SetPosition({0, 0, -2});
    auto& water = pond.Add<WaterSurface>();
    water.mesh = "spring_water";
    MeshRenderer& crate = Crate(0, {});
    // The top of the water's bounds serves as the level at which things are mirrored.
    const float height = water.WorldBounds().max.y;
    const auto red = [&](Colour tint) { // how much more of it than of blue is mirrored
        crate.tint = tint;
        Draw();
        // In level water a point at height y is seen as if it stood at 2 * height - y. Were the
        // water at 0.1, the crate's point at 0.4 would appear at -0.2.
        const Vec3 pixel = Pixel({0, 2 * height - 0.4f, 0});
        return pixel.x - pixel.z;
    };
    const float without = red({0.1f, 0.1f, 2}), with = red({1.5f, 0.1f, 0.1f});
    EXPECT_GT(with, without + 40);
    // Thinned to 0.3 the crate must look in the water as it does when solid, up to a small
    // difference.
    EXPECT_NEAR(red({1.5f, 0.1f, 0.1f, 0.3f}), with, 3);
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));

    // The smaller crate is still mirrored at first. Its size then stays the same, so what is lost
    // in the next picture is lost through changeLayers alone.
    crate.object->transform.SetLocalScale(Vec3(0.7f));
    EXPECT_GT(red({1.5f, 0.1f, 0.1f}), without + 40);
    water.changeLayers = true;
    EXPECT_LT(red({1.5f, 0.1f, 0.1f}), without + 40) << "small things are left out";
}

TEST_F(PictureTest, WhatAWindowHidesIsBackAtOnceAndAllBesideItGoesOn) {
    const Vec3 left(-1.5f, 0.4f, 0), right(1.5f, 0.4f, 0);
    MeshRenderer& hidden = Crate(left.x, {0.1f, 0.1f, 2});
    MeshRenderer& beside = Crate(right.x, {0.1f, 0.1f, 2});
    Object& canvas = Create("Canvas");
    canvas.Add<Canvas>();
    Object& plate = Create("Window", &canvas);
    auto& rect = plate.Add<UiRect>();
    // Anchors from (0, 0) to (0.5, 1) with no size of its own make the plate cover exactly the
    // left half of the screen, which holds the left crate but not the right one.
    rect.anchorMin = {0, 0};
    rect.anchorMax = {0.5f, 1};
    rect.size = {0, 0};
    auto& image = plate.Add<Image>();
    image.colour = {0, 1, 0, 1};
    Draw();
    EXPECT_EQ(Pixel(left), Vec3(0, 255, 0));
    const Vec3 blue = Pixel(right);

    // Both crates change while one is covered. The right one has to show its new colour although
    // the window is open, and the left one must not come back later with its old blue.
    hidden.tint = beside.tint = {1.5f, 0.1f, 0.1f};
    Draw();
    EXPECT_EQ(Pixel(left), Vec3(0, 255, 0));
    const Vec3 red = Pixel(right);
    EXPECT_GT(red.x, blue.x + 40);

    image.colour.a = 0; // as a closing window fades
    Draw();
    EXPECT_GT(Pixel(left).x, Pixel(left).z + 40);
    // Uncovering the left half may not alter the right half at all.
    EXPECT_EQ(Pixel(right), red);
}

TEST_F(PictureTest, APlateIsRoundWithoutSeamsAboveItsShadow) {
    Object& canvas = Create("Canvas");
    canvas.Add<Canvas>();
    Object& paper = Create("Paper", &canvas);
    auto& all = paper.Add<UiRect>();
    all.anchorMin = {0, 0}, all.anchorMax = {1, 1}, all.size = {0, 0};
    paper.Add<Image>();
    Object& plate = Create("Plate", &canvas);
    auto& rect = plate.Add<UiRect>(); // a third as many pixels
    // With anchors and pivot at the lower left, position and size are plain canvas units. Three
    // units make a pixel here: the plate begins 20 pixels from the left and from below and is 101
    // by 41 pixels large.
    rect.anchorMin = rect.anchorMax = rect.pivot = {0, 0};
    rect.position = {60, 60}, rect.size = {303, 123};
    auto& image = plate.Add<Image>();
    image.colour = {1, 0, 0, 0.5f}; // parts painted twice or not at all would show
    image.shadow = 24;
    // The last corner is larger than the plate has room for, since half its height is only 61.5
    // units.
    for (const float corner : {0.f, 30.f, 100.f}) {
        image.corner = corner;
        Draw();
        const auto green = [&](int x, int y) { // from the plate's upper left corner
            // The plate's top row is 180 - 20 - 41 = 119, so green(0, 0) reads row 119, column 20.
            // Negative y lies above the plate, y from 41 on below it. Byte 1 is green, which the
            // white paper has in full and the red plate takes away.
            return int(picture.rgba[std::size_t((y + 180 - 20 - 41) * 320 + x + 20) * 4 + 1]);
        };
        const int centre = green(50, 20);
        // Column x and column 100 - x are mirror images, so left and right corners must be rounded
        // alike.
        for (int x = 0; x < 101; ++x)
            EXPECT_NEAR(green(x, 2), green(100 - x, 2), 2) << x << " of a corner of " << corner;
        // Row 20 is the middle one of 41. It and the middle column lie inside the plate however
        // round the corners are, so a seam between its parts would stand out from the centre.
        for (int x = 1; x < 100; ++x)
            EXPECT_NEAR(green(x, 20), centre, 2) << x << " of a corner of " << corner;
        for (int y = 1; y < 40; ++y)
            EXPECT_NEAR(green(50, y), centre, 2) << y << " of a corner of " << corner;
        // Only a rounded corner lets the paper show through at the outermost pixel.
        EXPECT_EQ(green(0, 0) > centre + 30, corner > 0);
        // Row 42 is just below the plate and row -2 just above it: the shadow has to be darker
        // below. Row -12 is beyond its reach and shows bare paper.
        EXPECT_LT(green(50, 42), green(50, -2) - 10);
        EXPECT_EQ(green(50, -12), 255);
    }
}

TEST_F(PictureTest, AnIconStandsInTheWorldInItsColour) {
    Object& sign = Create("Sign");
    sign.transform.SetPosition({0, 0.4f, 0});
    auto& sprite = sign.Add<SpriteRenderer>();
    sprite.sprite = {"icon:dot"};
    sprite.size = {2, 2};
    sprite.tint = {1, 0, 0, 1};
    Draw();
    // The sprite reaches from -1 to 1 across and from -0.6 to 1.4 in height, so the second point
    // is 0.03 inside its corner, where the dot itself does not reach.
    const Vec3 middle = Pixel({0, 0.4f, 0}), corner = Pixel({0.97f, 1.37f, 0});
    EXPECT_GT(middle.x, middle.z + 100);
    EXPECT_LT(corner.x, corner.z + 50) << "only its shape is painted";

    // At z -2 the crate stands between the camera at -6 and the icon at 0. It hides the icon
    // unless overAll is set.
    Crate(0, {0.1f, 0.1f, 2}).object->transform.SetPosition({0, 0, -2});
    for (const bool overAll : {false, true}) {
        sprite.overAll = overAll;
        Draw();
        const Vec3 pixel = Pixel({0, 0.4f, 0});
        EXPECT_EQ(pixel.x > pixel.z + 100, overAll);
    }
}

TEST_F(PictureTest, AnImageEffectWorksOnTheWholePicture) {
    const std::string folder = Files::DataDirectory() + "/effect";
    std::filesystem::create_directories(folder + "/shaders");
    // The effect asks for "swap", which is found as shaders/swap.frag in a mounted folder. File
    // and mount must therefore be ready before the first picture is drawn.
    ASSERT_TRUE(Files::Write(folder + "/shaders/swap.frag",
                             "in vec2 uv; out vec4 seen; uniform sampler2D from; uniform float part;"
                             "void main() { vec4 c = texture(from, uv); seen = mix(c, c.bgra, part); }"));
    ASSERT_TRUE(Content::Mount(folder));
    Crate(0, {1.5f, 0.1f, 0.1f});
    auto& swap = camera->Add<SwapColours>();
    Draw();
    const Vec3 pixel = Pixel({0, 0.4f, 0});
    // The crate is red, so more blue than red in the picture means that the effect has run.
    EXPECT_GT(pixel.z, pixel.x + 40);
    EXPECT_TRUE(swap.declared);
    // Mounted content is not tied to the world of this test, so it is taken away by hand.
    Content::Unmount(folder);
}

} // namespace
} // namespace rt
