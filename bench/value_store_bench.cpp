/*
 * Measures how long the store takes to flush one changed key or 5,000 of them, with the timer
 * paused while the keys are set.
 */
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace rt;

// Every one of 5,000 keys changed since the last flush.
static void FlushChangedKeys(benchmark::State& state) {
    const std::string directory = Files::DataDirectory() + "/store-bench";
    std::filesystem::create_directories(directory);
    ValueStore::Open(directory);
    int n = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // A new number each time, so no key is set to the value it had at the last flush.
        ++n;
        for (int i = 0; i < state.range(0); ++i)
            ValueStore::SetInt("Location_Forest_Object_" + std::to_string(i), n);
        state.ResumeTiming();
        if (!ValueStore::Flush())
            state.SkipWithError("the flush failed");
    }
    ValueStore::Close();
}
BENCHMARK(FlushChangedKeys)->Arg(1)->Arg(5000)->Unit(benchmark::kMillisecond)->UseRealTime();
