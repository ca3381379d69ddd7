/*
 * Times how the stored values of a long game become one XML text. The values are written once,
 * before the clock runs, into a value store with a folder of its own; the loop then gathers them
 * into a snapshot and serializes it, and the length of the text is reported beside the time.
 */
#include "core/player_prefs_extend.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "start/data_player_perfs.hpp"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <filesystem>

using namespace game;

// 3,000 keys as a long game has them: a third numbers with a point, a third whole ones, a third records of
// items.
static void WriteSnapshot(benchmark::State& state) {
    const std::string directory = rt::Files::DataDirectory() + "/snapshot-bench";
    std::filesystem::create_directories(directory);
    rt::ValueStore::Open(directory);
    unsigned seed = 1;
    // A small generator with a fixed seed, so each run writes the same values. The product wraps
    // at 32 bits, which unsigned numbers allow; dividing by 65536 drops the low bits, the least
    // random ones. next(100) gives 0 to 99.
    const auto next = [&](unsigned below) { return (seed = seed * 1664525u + 1013904223u) / 65536 % below; };
    for (int i = 0; i < 1000; ++i) {
        // Sevenths seldom come out even, so most of these need many digits.
        PlayerPrefsExtend::SetFloat(fmt::format("Durability_{}", i), float(next(10000)) / 7);
        // At most 1900059999, which still fits an int of 32 bits.
        PlayerPrefsExtend::SetInt(fmt::format("Station_{}_Dat", i), 1900000000 + int(next(60000)));
        std::string items;
        for (int slot = 0; slot < 4; ++slot)
            items += fmt::format("ID={}&amount={}&durability={}&repair=0&index={};", next(375), next(20),
                                 next(100), slot);
        PlayerPrefsExtend::SetString(fmt::format("Container_Box_{}", i), items);
    }
    std::size_t size = 0;
    for (auto _ : state)
        size = DataPlayerPerfs::CreateCurrentState().SerializeToXML(false).size();
    state.counters["characters"] = double(size);
    rt::ValueStore::Close();
}
BENCHMARK(WriteSnapshot)->Unit(benchmark::kMillisecond);
