// What a frame costs with a full bag: closed, open, and the one in which it opens.
#include "inventory/inventory_manager.hpp"
#include "inventory/inventory_window.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

enum Moment { Closed, Open, Opening };

void FullBag(benchmark::State& state) {
    rt::World world;
    rt::Instantiate(*rt::LoadTemplate("Interface/Inventory"));
    world.Frame(0.016f);
    const ItemPtr backpack = ItemManager::database().Create(ItemName::Clothes_BagTactical);
    InventoryManager::AddItem(backpack);
    backpack->Use();
    for (int i = 0; i < 25; ++i)
        InventoryManager::AddItem(ItemName::Weapons_Bat);
    rt::Panel& window = *InventoryWindow::Instance->window;
    if (state.range(0) == Open)
        window.Show();
    for (auto _ : state) {
        if (state.range(0) == Opening) {
            state.PauseTiming();
            window.Hide();
            world.Frame(1);
            state.ResumeTiming();
            window.Show();
        }
        world.Frame(0.016f);
    }
}
BENCHMARK(FullBag)->ArgName("moment")->Arg(Closed)->Arg(Open)->Arg(Opening)->Unit(benchmark::kMicrosecond);

} // namespace
