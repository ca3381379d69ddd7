// Opening a station after a year, and the list of all recipes with a full bag.
#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

using namespace game;

namespace {

constexpr float kFrame = 1 / 60.f;

// What both benchmarks need first: the managers, then the interface. The frame at the end lets
// them start, before anyone asks for an Instance or for the collection called Inventory.
void Begin(rt::World& world) {
    rt::Object& hub = rt::Create("GameManager");
    hub.Add<GameManager>();
    hub.Add<EventManager>();
    rt::Instantiate(*rt::LoadTemplate("Interface/Inventory"));
    world.Frame(kFrame);
}

// One of twenty that all have worked since; the others stay as they were.
void StationAfterAYear(benchmark::State& state) {
    for (auto _ : state) {
        // The clock stands still while the stations are built and torn down; only Use is timed.
        state.PauseTiming();
        // A date set by hand makes the run independent of the machine's own clock.
        rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 1, 12, 0, 0, rt::DateTime::Kind::Utc));
        auto world = std::make_unique<rt::World>();
        Begin(*world);
        // Keeps the last one made, Bench 19, which is the one opened below.
        CraftingLayout* station = nullptr;
        for (int i = 0; i < 20; ++i) {
            station = rt::Instantiate(*rt::LoadTemplate("Stations/WorkbenchNails")).Get<CraftingLayout>();
            station->SetUniqueName("Bench " + std::to_string(i));
            station->Materials().SetItem(0, NewItem(ItemName::Resources_IronIngot, 20));
            // Saved with the date from before the jump, so a whole year lies between this and the
            // opening.
            station->object->Get<ObjectSaverLoader>()->SaveCraftingProgress(GameManager::CurrentDate());
        }
        // All twenty start at the old date; only then does the clock move on by 365 * 86400 =
        // 31,536,000 seconds.
        world->Frame(kFrame);
        rt::TrustedClock::Advance(365 * 86400.);
        state.ResumeTiming();
        station->Use();
        state.PauseTiming();
        // With no results the station had no year of work to catch up on, and the time measured
        // would say nothing.
        if (station->Results().isEmpty())
            state.SkipWithError("nothing was made");
        // The station is left while its world still exists, and the clock is released only after
        // the world is gone.
        station->UnUse();
        world.reset();
        rt::TrustedClock::Release();
        state.ResumeTiming();
    }
}
BENCHMARK(StationAfterAYear)->Unit(benchmark::kMicrosecond)->Iterations(10);

// The worst frame, without painting, while every group opens.
void RecipeListOpens(benchmark::State& state) {
    rt::World world;
    Begin(world);
    ItemCollectionBase& bag = *ItemCollectionBase::FindByName("Inventory");
    // Slot 0 gets the item with number 10, slot 1 number 20 and so on, two of each, so every slot
    // holds another item.
    for (std::uint32_t slot = 0; slot < bag.Size(); ++slot)
        bag.SetItem(slot, NewItem(ItemName(10 * (slot + 1)), 2));
    // Marked before the window is first shown, so the very first opening has them all to list.
    for (int category = 0; category < 40; ++category)
        GameManager::Instance->openCraftCategories[category] = 1;
    rt::Panel& window = *CraftingWindowStandard::Instance->window;
    // Never reset between iterations, so the first opening counts as much as later ones.
    double worst = 0;
    for (auto _ : state) {
        window.Show();
        // 15 frames are a quarter of a second of game time. Each is timed by itself, as an average
        // would hide one long frame.
        for (int i = 0; i < 15; ++i) {
            const auto begin = std::chrono::steady_clock::now();
            world.Frame(kFrame);
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
            worst = std::max(worst, took.count());
        }
        window.Hide();
        // One frame with the window hidden before it is shown again; it counts in the iteration's
        // time but not in the worst frame.
        world.Frame(kFrame);
    }
    state.counters["worst"] = worst; // ms
}
BENCHMARK(RecipeListOpens)->Unit(benchmark::kMillisecond)->Iterations(10);

} // namespace
