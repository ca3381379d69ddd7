// The home scene without a window.
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

#include <benchmark/benchmark.h>

using namespace rt;

namespace {

// 18,000 frames of 1/30 second make 600 seconds. The world is built inside the loop, so loading
// the scene is part of the time.
void TenMinutesOfPlay(benchmark::State& state) { // 18,000 frames
    Content::Mount(PROJECT_DIRECTORY "/content");
    for (auto _ : state) {
        World world;
        UseSceneFiles(world);
        LoadScene("Level01");
        for (int i = 0; i < 18000; ++i)
            world.Frame(1.0f / 30);
    }
}
BENCHMARK(TenMinutesOfPlay)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
