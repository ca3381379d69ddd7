// A device on which the game's hub runs.
#pragma once

#include "device.hpp"
#include "runtime/scene/world.hpp"

#include <optional>

namespace game {
class GameManager;
}

struct WithHub : testing::Test {
    Device device;
    std::optional<rt::World> world;

    void SetUp() override { Start(); }
    game::GameManager& Start();
    // Killed, and started again.
    game::GameManager& Restart();
    static game::GameManager& hub();
};
