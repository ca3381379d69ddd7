// What a player has done is there after a kill, though he opened no window and left no place.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/travel_state.hpp"
#include "core/world_clock.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/scene/content.hpp"

#include <optional>

using namespace game;

// Changes the home in play, waits a little over half a minute and starts the program again to
// compare. The restart drops the world without asking it to save, so the felled tree, the logs and
// the hour can come back only if they were stored during play.
TEST(Progress, AKillCostsHalfAMinuteAtMost) {
    QuietDevice device;
    std::optional<rt::World> world;
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 20)
            world->Frame(1.0f / 20);
    };
    const auto start = [&] {
        // The old world must be gone before the device restarts and a new world takes its place.
        world.reset();
        device.Restart();
        world.emplace();
        UseSceneFiles(*world);
        app::StartIn("Level01");
        play(0.5f);
        TravelState::Instance->SetCurrentLocation("Level01");
        rt::LoadScene("Level01");
        play(0.5f);
    };
    const auto logs = [] { return InventoryManager::GetItemCount(ItemName::Resources_PineLogs); };
    const auto trees = [] {
        return std::ranges::count_if(rt::FindTagged("Resource"), [](const rt::Object* thing) {
            return thing->Name().starts_with("Pine");
        });
    };
    start();
    const auto treesBefore = trees();
    const auto logsBefore = logs();
    for (rt::Object* thing : rt::FindTagged("Resource"))
        if (thing->Name().starts_with("Pine")) {
            rt::Destroy(thing);
            // Just one tree, to match the difference of one expected below.
            break;
        }
    ASSERT_TRUE(InventoryManager::AddItem(NewItem(ItemName::Resources_PineLogs, 3)));
    play(31);
    const float timeOfDay = WorldClock::Instance->CurrentTimeOfDay();
    start();
    EXPECT_EQ(trees(), treesBefore - 1);
    EXPECT_EQ(logs(), logsBefore + 3);
    // Not exact, as start itself plays another second.
    EXPECT_NEAR(WorldClock::Instance->CurrentTimeOfDay(), timeOfDay, 0.003f);
}
