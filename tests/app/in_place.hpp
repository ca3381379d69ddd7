// A place as it ships, played from the start of the program.
#pragma once

#include "app/places.hpp"
#include "core/device.hpp"
#include "runtime/input/input.hpp"
#include "runtime/scene/content.hpp"

#include <optional>

namespace game {
enum class DifficultyType;
}

struct InPlace : testing::Test {
    Device device;
    std::optional<rt::World> world;

    void Start(const std::string& scene, float seconds = 0.5f) {
        Load(scene);
        Play(seconds);
    }
    // He came over the map: the place is stored when he leaves, and found again as it was.
    void Visit(const std::string& scene, float seconds = 0.5f);
    void Quit() {
        world->Pause(true); // saves
        Kill();
    }
    void Kill() {
        device.Restart(); // first: what would be saved at the end is lost
        world.reset();
        device.Restart();
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world->Frame(1.0f / 30);
    }
    void Tap(rt::Vec2 pixel) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, pixel);
        world->Frame(1.0f / 30);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, pixel);
        world->Frame(1.0f / 30);
    }

protected:
    static void SetDifficulty(game::DifficultyType difficulty); // of the place
    static void SetOutFor(const std::string& scene);            // over the map
    void Load(const std::string& scene) {                       // its first frame is still to come
        rt::Input::Reset();
        world.reset();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn(scene);
    }
};
