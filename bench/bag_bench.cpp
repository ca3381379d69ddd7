// What a full bag costs: a frame with it closed and open, and the frames in which it opens, drawn too.
#include "app/places.hpp"
#include "app/window.hpp"
#include "core/item_names.hpp"
#include "inventory/inventory_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <GLES3/gl3.h>

#include <algorithm>
#include <chrono>
#include <ctime>

using namespace game;

namespace {

constexpr float kFrame = 1 / 60.f;

rt::Panel& FillBag(rt::World& world) {
    rt::Instantiate(*rt::LoadTemplate("Interface/Inventory"));
    world.Frame(kFrame);
    const ItemPtr backpack = NewItem(ItemName::Clothes_BagTactical);
    InventoryManager::AddItem(backpack);
    backpack->Use();
    ItemCollectionBase& bag = *ItemCollectionBase::FindByName("Inventory");
    for (std::uint32_t slot = 0; slot < bag.Size(); ++slot)
        bag.SetItem(slot, NewItem(ItemName(10 * (slot + 1)), 2)); // a picture of its own each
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

// Processor time of a frame at home in ms, with the bag closed and open by turns, and their ratio.
void BagAtHome(benchmark::State& state) {
    app::Window screen({.title = "Bench", .visible = false});
    rt::World world;
    rt::UseSceneFiles(world);
    world.Use<rt::Graphics>();
    app::StartIn("Level01");
    for (int i = 0; i < 240; ++i) // then the sun's shadows are there
        world.Frame(kFrame);
    for (rt::Canvas* canvas : rt::FindAll<rt::Canvas>())
        canvas->SetEnabled(canvas->depth != 30); // without Mia, who greets him and hides the rest
    world.Use<rt::Graphics>().Start();
    rt::Panel& window = *InventoryWindow::Instance->window;
    std::vector<double> times[2];
    for (auto _ : state)
        for (const bool open : {false, true}) {
            open ? window.Show() : window.Hide();
            for (int i = 0; i < 30; ++i) {
                const std::clock_t begin = std::clock();
                world.Frame(kFrame);
                glFinish();
                if (i >= 15) // it has come to rest
                    times[open].push_back(double(std::clock() - begin) * 1000 / CLOCKS_PER_SEC);
            }
        }
    const auto usual = [](std::vector<double>& all) {
        std::ranges::sort(all);
        return all[all.size() / 2];
    };
    state.counters["closed"] = usual(times[0]);
    state.counters["open"] = usual(times[1]);
    state.counters["ratio"] = usual(times[1]) / usual(times[0]);
}
BENCHMARK(BagAtHome)->Unit(benchmark::kMillisecond)->Iterations(6);

} // namespace
