/*
 * Plays a scene in a hidden window for a while and saves what it then looks like.
 * ReadPictureOptions turns the command's words into options, and TakePicture carries them out in a
 * fixed order: own data folder, window, content, world, scene, time of day, the seconds of play,
 * the view, then the pictures. The steps depend on each other, since the view must be set after
 * the play that could move the camera, and the data folder must outlast the world.
 */
#include "app/picture.hpp"

#include "app/places.hpp"
#include "app/recording.hpp"
#include "app/window.hpp"
#include "core/world_clock.hpp"
#include "devtools/gizmos.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "start/game_design_settings.hpp"

#include <GLES3/gl3.h>
#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <string_view>

namespace app {
namespace {

// The world advances by this step however long a frame really takes, so the seconds asked for are
// seconds of play and not of waiting.
constexpr float kFrame = 1.0f / 60;

// A picture leaves the player's game alone.
class OwnData {
public:
    // Points the runtime at a fresh temporary folder, whose name mkdtemp completes in place. A
    // player's data, if given, is copied there before the store is opened on it; copy without
    // options takes the files of that folder but not its subfolders.
    explicit OwnData(const std::string& copied) {
        folder_ = (std::filesystem::temp_directory_path() / "game-picture-XXXXXX").string();
        if (mkdtemp(folder_.data()))
            rt::Files::SetDataDirectory(folder_);
        if (copied.empty())
            return;
        std::filesystem::copy(copied, folder_);
        rt::ValueStore::Open(folder_);
    }
    // The store is closed before its folder goes. Errors are swallowed, because a destructor must
    // not throw.
    ~OwnData() {
        rt::ValueStore::Close();
        std::error_code ignored;
        std::filesystem::remove_all(folder_, ignored);
    }

private:
    std::string folder_;
};

// The game's own camera keeps its settings; behaviours that would move it back are switched off. Only the
// place is seen, not what the screen says about it.
void Look(const PictureOptions::View& view) {
    rt::Camera* camera = rt::Camera::Main();
    if (!camera) {
        rt::Object& object = rt::Create("Picture camera");
        object.SetTag("MainCamera");
        camera = &object.Add<rt::Camera>();
    }
    for (rt::Component* other : camera->object->Components())
        if (other != camera && other->Type().lateUpdates)
            other->SetEnabled(false);
    for (rt::Canvas* canvas : rt::FindAll<rt::Canvas>())
        canvas->SetEnabled(false);
    const rt::Quat turn = rt::FromEuler({view.pitch, view.yaw, 0});
    camera->object->transform.SetRotation(turn);
    // Steps back from the point along the line of sight, so that view.at lies in the middle of the
    // picture at the distance asked for.
    camera->object->transform.SetPosition(view.at - turn * rt::kForward * view.distance);
}

// Sets both the clock, if there is one, and the environments, since a scene may have either.
void SetTime(float partOfDay) {
    if (game::WorldClock* hub = game::WorldClock::Instance.Get())
        hub->SetCurrentTimeOfDay(partOfDay);
    for (rt::Environment* environment : rt::FindAll<rt::Environment>())
        environment->day = partOfDay; // of a place without day and night
}

// Needs at least one frame, as the figures are picked from the sorted lists by index: of 200
// frames, element 100 is the median and element 190 the 95 % mark.
void Measure(rt::World& world, int frames) {
    std::vector<double> times, work; // the processors' work counts: others may keep them busy
    for (int i = 0; i < frames; ++i) {
        const auto start = std::chrono::steady_clock::now();
        const std::clock_t before = std::clock();
        world.Frame(kFrame);
        // Waits until the graphics commands are carried out; otherwise the time would cover little
        // more than handing them over.
        glFinish();
        work.push_back(double(std::clock() - before) * 1000 / CLOCKS_PER_SEC);
        times.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(times);
    std::ranges::sort(work);
    fmt::print("{} frames: median {:.2f} ms, 95 % under {:.2f} ms, work {:.2f} ms, {} draw calls\n", frames,
               times[times.size() / 2], times[times.size() * 95 / 100], work[work.size() / 2],
               world.Use<rt::Graphics>().DrawCalls());
}

} // namespace

// Gives nothing back for an unknown option, a missing value or an unreadable size or view. Plain
// numbers are more lenient: a word that isn't a number counts as 0.
std::optional<PictureOptions> ReadPictureOptions(int count, const char* const* words) {
    PictureOptions options;
    for (int i = 0; i < count; ++i) {
        const std::string_view word = words[i];
        // The first plain word is the scene and the next the file; a further one replaces the
        // file.
        if (!word.starts_with("--")) {
            (options.scene.empty() ? options.scene : options.file) = word;
            continue;
        }
        if (word == "--marks" || word == "--bare") {
            (word == "--bare" ? options.bare : options.marks) = true;
            continue;
        }
        // From here on an option takes a value, so one at the very end is refused before its name
        // is looked at.
        if (++i == count)
            return std::nullopt;
        const char* value = words[i];
        if (word == "--time") {
            options.time = std::strtof(value, nullptr);
        } else if (word == "--seconds") {
            options.seconds = std::strtof(value, nullptr);
        } else if (word == "--bench") {
            options.benchFrames = std::atoi(value);
        } else if (word == "--film") {
            options.film = std::atoi(value);
        } else if (word == "--quality") {
            options.quality = std::atoi(value);
        } else if (word == "--data") {
            options.data = value;
        } else if (word == "--sound") {
            options.sound = value;
        } else if (word == "--size") {
            // Both numbers must be found: "800x600" passes, "800" doesn't. Their range is checked
            // after the loop.
            if (std::sscanf(value, "%dx%d", &options.width, &options.height) != 2)
                return std::nullopt;
        } else if (word == "--camera") {
            PictureOptions::View v;
            if (std::sscanf(value, "%f,%f,%f,%f,%f,%f", &v.at.x, &v.at.y, &v.at.z, &v.yaw, &v.pitch,
                            &v.distance) != 6)
                return std::nullopt;
            options.view = v;
        } else {
            return std::nullopt;
        }
    }
    if (options.scene.empty() || options.file.empty() || options.width < 1 || options.height < 1)
        return std::nullopt;
    return options;
}

int TakePicture(const PictureOptions& options) {
    try {
        // Comes first so that it is destroyed last: the world and window are gone before the store
        // closes and the folder is removed.
        const OwnData data(options.data);
        rt::Screen::SetQuality(options.quality);
        Window window({.width = options.width, .height = options.height, .visible = false});
        MountContent();
        game::GizmosRedSphere::shown = options.marks;
        rt::World world;
        rt::UseSceneFiles(world);
        auto& graphics = world.Use<rt::Graphics>();
        StartIn(options.scene);
        game::GameDesignSettings::Read().Apply();
        // One frame has to pass before the active scene and its camera can be checked.
        world.Frame(kFrame);
        if (rt::ActiveSceneName() != options.scene)
            return 1; // the log tells why
        if (!options.view && !HasCamera())
            return 1;
        // Set before the seconds of play, so the scene plays on from that hour and what depends on
        // it can settle.
        if (options.time)
            SetTime(*options.time);
        std::optional<Recording> recording;
        if (!options.sound.empty())
            recording.emplace(options.sound);
        // The default of 4 seconds makes about 240 frames. Sound is added after each, in step with
        // the play.
        for (float left = options.seconds; left > 0; left -= kFrame) {
            world.Frame(kFrame);
            if (recording)
                recording->Add(kFrame);
        }
        if (options.view)
            Look(*options.view);
        if (options.bare)
            for (rt::Canvas* canvas : rt::FindAll<rt::Canvas>())
                canvas->SetEnabled(false);
        // At least one frame runs between this start and the first picture.
        graphics.Start();
        world.Frame(kFrame);
        if (options.benchFrames > 0)
            Measure(world, options.benchFrames);
        std::filesystem::path file = options.file;
        // With film at 2, OUT.png is followed by OUT-1.png and OUT-2.png, and the third success
        // returns 0. A failed save ends the loop, with file still naming the picture that failed.
        for (int shot = 0; graphics.SavePicture(file.string()); ++shot) {
            if (shot == options.film)
                return 0;
            // Built from the name first given, not the last one, or the numbers would pile up as
            // in OUT-1-2.png.
            file.replace_filename(fmt::format("{}-{}{}", std::filesystem::path(options.file).stem().string(),
                                              shot + 1, file.extension().string()));
            // Six steps of a sixtieth make the tenth of a second between pictures.
            for (int i = 0; i < 6; ++i)
                world.Frame(kFrame);
        }
        fmt::print(stderr, "{} can't be written.\n", file.string());
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
    }
    return 1;
}

} // namespace app
