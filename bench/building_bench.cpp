// A home base of 1,500 pieces.
#include "large_base.hpp"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr float kFrame = LargeBase::kFrame;

// The base was already drawn once while it was built, so the first iteration too resets and draws
// a base that stands.
void DrawTheBase(benchmark::State& state) {
    LargeBase base(1500);
    for (auto _ : state) {
        base.Draw();
        base.world.Frame(kFrame); // they start, and cut into the walkable ground
    }
    // Counts what was really drawn, so a base that fell short of 1,500 shows in the results.
    state.counters["pieces"] = static_cast<double>(base.assistant->GetBuildedItemsGO().size());
}
BENCHMARK(DrawTheBase)->Unit(benchmark::kMillisecond)->Iterations(5);

// Nothing changes the list between iterations, so each one stores the same pieces.
void StoreTheBase(benchmark::State& state) {
    LargeBase base(1500);
    for (auto _ : state)
        base.assistant->model()->SaveCollection();
}
BENCHMARK(StoreTheBase)->Unit(benchmark::kMillisecond);

void PlaceOneMore(benchmark::State& state) {
    LargeBase base(1500);
    const CraftingBlueprint& floor = *InventoryManager::GetBuildingBlueprint("Building_Floor1");
    // The grid in its own order: LargeBase sorts a copy, so back() is the last cell of the grid
    // and not the one farthest from the middle.
    const auto& cells = base.assistant->model()->grid.cells;
    for (auto _ : state) {
        // Dropping the piece of the last round stays off the clock; choosing the blueprint,
        // picking the cell and placing are timed together.
        state.PauseTiming();
        base.assistant->ResetCurrentBuildingItem();
        state.ResumeTiming();
        base.assistant->SetCurrentBuildingItem(floor, true, BuildingAssistant::BuildingModes::Create);
        base.assistant->InitCell(cells.back(), true, false);
        base.assistant->PlaceBuildingItem();
    }
}
BENCHMARK(PlaceOneMore)->Unit(benchmark::kMillisecond)->Iterations(10);

// With 0 pieces LargeBase adds nothing, and the gap between the two results is what the pieces
// cost in a frame.
void FramesAtHome(benchmark::State& state) { // with that many pieces
    LargeBase base(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state)
        base.world.Frame(kFrame);
}
BENCHMARK(FramesAtHome)->Arg(0)->Arg(1500)->Unit(benchmark::kMillisecond);

} // namespace
