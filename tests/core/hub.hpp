// A device on which the game's hub runs.
#pragma once

#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "device.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

struct WithHub : testing::Test {
    Device device;
    std::optional<rt::World> world;

    void SetUp() override { Start(); }
    game::GameManager& Start() {
        world.emplace();
        world->fillScene = [](rt::Scene&) {};
        rt::Object& object = rt::Create("GameManager");
        object.Add<game::GameManager>();
        object.Add<game::EventManager>();
        world->Frame(0);
        return hub();
    }
    // Killed, and started again.
    game::GameManager& Restart() {
        world.reset();
        device.Restart();
        return Start();
    }
    static game::GameManager& hub() { return *game::GameManager::Instance; }
};
