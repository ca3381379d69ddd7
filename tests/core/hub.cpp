/*
 * Builds the hub object and the world around it for tests, and repeats this on the same device for
 * a restart.
 */
#include "hub.hpp"

#include "make_hub.hpp"

#include "core/event_manager.hpp"
#include "core/game_manager.hpp"

rt::Object& MakeHub() {
    rt::Object& object = rt::Create("GameManager");
    object.Add<game::GameManager>();
    object.Add<game::EventManager>();
    return object;
}

game::GameManager& WithHub::Start() {
    world.emplace();
    world->fillScene = [](rt::Scene&) {};
    MakeHub();
    world->Frame(0);
    return hub();
}

game::GameManager& WithHub::Restart() {
    // The world goes first, so its objects are gone before the store is read again.
    world.reset();
    device.Restart();
    return Start();
}

game::GameManager& WithHub::hub() {
    return *game::GameManager::Instance;
}
