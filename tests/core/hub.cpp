#include "hub.hpp"

#include "core/event_manager.hpp"
#include "core/game_manager.hpp"

game::GameManager& WithHub::Start() {
    world.emplace();
    world->fillScene = [](rt::Scene&) {};
    rt::Object& object = rt::Create("GameManager");
    object.Add<game::GameManager>();
    object.Add<game::EventManager>();
    world->Frame(0);
    return hub();
}

game::GameManager& WithHub::Restart() {
    world.reset();
    device.Restart();
    return Start();
}

game::GameManager& WithHub::hub() {
    return *game::GameManager::Instance;
}
