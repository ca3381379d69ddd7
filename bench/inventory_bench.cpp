// Twenty full collections, sixty boxes: what a late game holds.
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"

#include "core/item_names.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

// 20 collections of 30 slots, 600 in all, where what is looked for lies in the last slot. A search
// from the front has to pass all the others first, the worst case for the three benchmarks that
// use it.
struct FullCollections {
    rt::World world;
    FullCollections() {
        for (int c = 0; c < 20; ++c) {
            auto& collection = rt::Create("Collection").Add<ItemCollectionBase>();
            collection.initialCollectionSize = 30;
            // The same 30 items, numbers 100 to 129, in each collection.
            for (std::uint32_t slot = 0; slot < 30; ++slot)
                collection.SetItem(slot, Things().Create(ItemName(100 + slot)));
            // The second argument falls from 0 to -19, and so gives the collections a fixed order.
            InventoryManager::AddInventoryCollection(collection, -c);
        }
        // The only logs, and the only room, are at the very end.
        ItemCollectionBase& last = *InventoryManager::GetLootToCollections().back();
        const ItemPtr logs = Things().Create(ItemName::Resources_PineLogs);
        // AddItem puts one more on this stack in each iteration; with a usual limit it would soon
        // be full and the benchmark would stop with an error.
        logs->maxStackSize = 1'000'000'000;
        // Takes the place of the item that the loop put into slot 29.
        last.SetItem(29, logs);
    }
    static const ItemDatabase& Things() { return ItemManager::database(); }
};

} // namespace

// The result is handed to DoNotOptimize, as the compiler could otherwise drop a call whose value
// nobody uses.
static void CountItem(benchmark::State& state) {
    FullCollections all;
    for (auto _ : state)
        benchmark::DoNotOptimize(InventoryManager::GetItemCount(ItemName::Resources_PineLogs));
}
BENCHMARK(CountItem)->Unit(benchmark::kMicrosecond);

static void FindItem(benchmark::State& state) {
    FullCollections all;
    for (auto _ : state)
        benchmark::DoNotOptimize(InventoryManager::FindItemInventory(ItemName::Resources_PineLogs));
}
BENCHMARK(FindItem)->Unit(benchmark::kMicrosecond);

// The stack grows with each iteration, but the number of slots in use stays the same, so the first
// and the last call have the same way to go.
static void AddItem(benchmark::State& state) {
    FullCollections all;
    for (auto _ : state)
        if (!InventoryManager::AddItem(ItemName::Resources_PineLogs))
            state.SkipWithError("no room");
}
BENCHMARK(AddItem)->Unit(benchmark::kMicrosecond);

static void SaveSixtyBoxes(benchmark::State& state) {
    rt::World world;
    for (int i = 0; i < 60; ++i) {
        rt::Object& object = rt::Create("Box");
        auto& box = object.Add<BoxTrigger>();
        box.SetUniqueName("Box " + std::to_string(i));
        ItemList items;
        // Neighbouring boxes overlap: box 0 holds the numbers 0 to 24, box 59 those from 59 to 83.
        for (int place = 0; place < 25; ++place)
            items.push_back(NewItem(ItemName(i + place)));
        box.SetItems(std::move(items));
        // Comes after the name and the items, since the saver is given the box's own name.
        object.Add<ObjectSaverLoader>().LoadBuiltObject(box.uniqueName());
    }
    // One iteration saves all sixty, and looking up the savers is part of its time.
    for (auto _ : state)
        for (ObjectSaverLoader* saver : rt::FindAll<ObjectSaverLoader>(true))
            saver->Save();
}
BENCHMARK(SaveSixtyBoxes)->Unit(benchmark::kMillisecond);
