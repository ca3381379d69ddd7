// A home base of 1,500 pieces.
#include "app/places.hpp"
#include "building/building_assistant.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr float kFrame = 1.0f / 30;

struct LargeBase {
    rt::World world;
    BuildingAssistant* assistant;

    explicit LargeBase(std::size_t pieces) {
        rt::Content::Mount(PROJECT_DIRECTORY "/content");
        UseSceneFiles(world);
        app::StartIn("Level01");
        for (int i = 0; i < 10; ++i)
            world.Frame(kFrame);
        assistant = BuildingAssistant::Instance.Get();
        auto& items = assistant->model()->GetAllBuildingItems();
        const auto add = [&](ItemName makes, Cell cell, Cell::Positions side) {
            cell.position = side;
            if (items.size() < pieces)
                items.emplace_back("", *InventoryManager::GetBuildingBlueprint(rt::EnumName(makes)), cell,
                                   0.f);
        };
        for (const Cell& cell : assistant->model()->grid.cells) {
            add(ItemName::Building_Floor1, cell, Cell::Positions::Left);
            add(ItemName::Building_Wall1, cell, Cell::Positions::Left);
            add(ItemName::Building_Wall1, cell, Cell::Positions::Bottom);
            add(ItemName::Furniture_HomePlant, cell, Cell::Positions::Left);
        }
        Draw();
        for (int i = 0; i < 30; ++i)
            world.Frame(kFrame);
    }
    void Draw() const {
        assistant->ResetBuildingContainer();
        assistant->DrawBuildedItems();
    }
};

void DrawTheBase(benchmark::State& state) {
    LargeBase base(1500);
    for (auto _ : state) {
        base.Draw();
        base.world.Frame(kFrame); // they start, and cut into the walkable ground
    }
    state.counters["pieces"] = static_cast<double>(base.assistant->GetBuildedItemsGO().size());
}
BENCHMARK(DrawTheBase)->Unit(benchmark::kMillisecond)->Iterations(5);

void StoreTheBase(benchmark::State& state) {
    LargeBase base(1500);
    for (auto _ : state)
        base.assistant->model()->SaveCollection();
}
BENCHMARK(StoreTheBase)->Unit(benchmark::kMillisecond);

void PlaceOneMore(benchmark::State& state) {
    LargeBase base(1500);
    const CraftingBlueprint& floor = *InventoryManager::GetBuildingBlueprint("Building_Floor1");
    const auto& cells = base.assistant->model()->grid.cells;
    for (auto _ : state) {
        state.PauseTiming();
        base.assistant->ResetCurrentBuildingItem();
        state.ResumeTiming();
        base.assistant->SetCurrentBuildingItem(floor, true, BuildingAssistant::BuildingModes::Create);
        base.assistant->InitCell(cells.back(), true, false);
        base.assistant->PlaceBuildingItem();
    }
}
BENCHMARK(PlaceOneMore)->Unit(benchmark::kMillisecond)->Iterations(10);

void FramesAtHome(benchmark::State& state) { // with that many pieces
    LargeBase base(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state)
        base.world.Frame(kFrame);
}
BENCHMARK(FramesAtHome)->Arg(0)->Arg(1500)->Unit(benchmark::kMillisecond);

} // namespace
