#include "app/land_picture.hpp"

#include "app/places.hpp"
#include "app/window.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/picture_file.hpp"
#include "runtime/render/render.hpp"
#include "runtime/storage/files.hpp"

#include <fmt/core.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace app {
namespace {

constexpr int kColumns = 8, kRows = 6;     // these three as in content/templates/Map/Land.json
constexpr int kWidth = 528, kHeight = 464; // units of the map that a tile shows
constexpr float kFine = 1.5f;              // pixels a unit: sharp on a screen of 1440 x 810
constexpr int kDrawn = 2;                  // so many times larger, for smooth edges
constexpr int kMargin = 16; // pixels around a tile that are cut off: glow ends at the picture's edge
constexpr float kUnit = 0.25f, kLean = 50; // as content/meshes/map/land.json says

// The middle part of a drawn picture, made smaller.
rt::Pixels Shrink(const rt::Pixels& drawn) {
    rt::Pixels tile{drawn.width / kDrawn - 2 * kMargin, drawn.height / kDrawn - 2 * kMargin, {}};
    tile.rgba.reserve(std::size_t(tile.width * tile.height) * 4);
    for (int y = 0; y < tile.height; ++y)
        for (int x = 0; x < tile.width; ++x)
            for (int c = 0; c < 4; ++c) {
                int sum = 0;
                for (int i = 0; i < kDrawn * kDrawn; ++i)
                    sum += drawn.rgba[std::size_t((((y + kMargin) * kDrawn + i / kDrawn) * drawn.width +
                                                   (x + kMargin) * kDrawn + i % kDrawn) *
                                                      4 +
                                                  c)];
                tile.rgba.push_back(std::uint8_t((sum + kDrawn * kDrawn / 2) / (kDrawn * kDrawn)));
            }
    return tile;
}

// Machines round light differently, by a shade or two. What has really changed stands out within a few
// pixels.
bool ShowTheSame(const rt::Pixels& a, const rt::Pixels& b) {
    if (a.width != b.width || a.height != b.height)
        return false;
    constexpr int block = 8, noise = 10; // measured: up to 5 between machines, 35 where a car got new doors
    for (int top = 0; top + block <= a.height; top += block)
        for (int left = 0; left + block <= a.width; left += block) {
            int difference = 0;
            for (int y = top; y < top + block; ++y)
                for (int i = (y * a.width + left) * 4; i < (y * a.width + left + block) * 4; ++i)
                    difference += std::abs(a.rgba[std::size_t(i)] - b.rgba[std::size_t(i)]);
            if (difference > noise * block * block * 3) // alpha is the same everywhere
                return false;
        }
    return true;
}

} // namespace

int DrawLand() {
    try {
        const int width = (int(kWidth * kFine) + 2 * kMargin) * kDrawn,
                  height = (int(kHeight * kFine) + 2 * kMargin) * kDrawn;
        Window window({.width = width, .height = height, .visible = false});
        MountContent();
        rt::World world;
        auto& graphics = world.Use<rt::Graphics>();
        rt::Create("Land").Add<rt::MeshRenderer>().mesh = "map/land";
        rt::FindObject("Land")->transform.SetLocalScale(rt::Vec3(kUnit));
        rt::Sky day = rt::Environment().Now();
        day.fogStart = 1e5f, day.fogEnd = 2e5f;
        day.saturation = 0.95f;
        auto& light = rt::Create("Light").Add<rt::Environment>();
        light.stages = {day};
        light.times = {0};
        rt::Object& eye = rt::Create("Camera");
        eye.SetTag("MainCamera");
        eye.transform.SetEuler({kLean, 0, 0});
        auto& camera = eye.Add<rt::Camera>();
        camera.flatHeight = float(height) / (kFine * kDrawn) * kUnit;
        camera.far = 1000;
        graphics.Start();
        const std::string drawn = (std::filesystem::temp_directory_path() / "land.png").string();
        for (int row = 0; row < kRows; ++row)
            for (int column = 0; column < kColumns; ++column) {
                const rt::Vec2 at = rt::Vec2((float(column) + 0.5f - kColumns * 0.5f) * kWidth,
                                             (float(row) + 0.5f - kRows * 0.5f) * kHeight) *
                                    kUnit;
                const rt::Vec3 ground(at.x, 0, at.y / std::sin(glm::radians(kLean)));
                eye.transform.SetPosition(ground - eye.transform.Forward() * 400.f);
                world.Frame(0.01f);
                if (!graphics.SavePicture(drawn))
                    throw std::runtime_error(drawn + " can't be written.");
                const auto picture = rt::DecodePicture(rt::Files::Read(drawn).value_or(""));
                const std::string file =
                    fmt::format("{}/sprites/map/{}_{}.jpg", ContentFolder(), row, column);
                if (!picture)
                    throw std::runtime_error(drawn + " can't be read.");
                const std::string tile = rt::EncodeJpeg(Shrink(*picture), 88);
                const auto before = rt::DecodePicture(rt::Files::Read(file).value_or("")),
                           now = rt::DecodePicture(tile);
                if (before && now && ShowTheSame(*before, *now))
                    continue; // its file stays as it is
                if (!rt::Files::Write(file, tile))
                    throw std::runtime_error(file + " can't be written.");
            }
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

} // namespace app
