// What a full bag costs: a frame with it closed and open, and the frames in which it opens, drawn too.
#include "app/window.hpp"
#include "core/item_names.hpp"
#include "inventory/inventory_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

using namespace game;

namespace {

constexpr float kFrame = 1 / 60.f;

rt::Panel& FillBag(rt::World& world) {
    rt::Instantiate(*rt::LoadTemplate("Interface/Inventory"));
    world.Frame(kFrame);
    const ItemPtr backpack = ItemManager::database().Create(ItemName::Clothes_BagTactical);
    InventoryManager::AddItem(backpack);
    backpack->Use();
    ItemCollectionBase& bag = *ItemCollectionBase::FindByName("Inventory");
    for (std::uint32_t slot = 0; slot < bag.Size(); ++slot)
        bag.SetItem(
            slot, ItemManager::database().Create(ItemName(10 * (slot + 1)), 2)); // a picture of its own each
    return *InventoryWindow::Instance->window;
}

void FullBag(benchmark::State& state) {
    rt::World world;
    rt::Panel& window = FillBag(world);
    if (state.range(0))
        window.Show();
    for (auto _ : state)
        world.Frame(kFrame);
}
BENCHMARK(FullBag)->ArgName("open")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Counters in ms: the usual frame, and how much longer the worst one takes while the bag opens, for the first
// time and later. Without a graphics card nearly all of it is painting by software.
void FullBagOpens(benchmark::State& state) {
    app::Window screen({.title = "Bench", .visible = false});
    rt::Screen::SetFrameCap(1000);
    rt::World world;
    world.Use<rt::Graphics>().Start();
    rt::Panel& window = FillBag(world);
    const auto frame = [&] {
        const auto begin = std::chrono::steady_clock::now();
        world.Frame(kFrame);
        screen.Show();
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
    };
    const auto frames = [&](int count) {
        std::vector<double> times;
        while (count-- > 0)
            times.push_back(frame());
        std::ranges::sort(times);
        return times;
    };
    frames(10);
    const double usual = frames(31)[15];
    double first = 0, later = 0;
    for (auto _ : state) {
        window.Show();
        const double worst = frames(15).back() - usual;
        (first == 0 ? first : later) = std::max(later, worst);
        window.Hide();
        frames(15);
    }
    state.counters["usual"] = usual;
    state.counters["first"] = first;
    state.counters["later"] = later;
}
BENCHMARK(FullBagOpens)->Unit(benchmark::kMillisecond)->Iterations(10);

} // namespace
