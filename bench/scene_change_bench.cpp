// What a change of scene costs beside its ordered pauses, without a window.
#include "core/game_manager.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

#include <benchmark/benchmark.h>

using namespace rt;

namespace {

// From the exit of one place to the first steps in another.
void ChangeOfScene(benchmark::State& state, const char* to) {
    Content::Mount(PROJECT_DIRECTORY "/content");
    World world;
    UseSceneFiles(world);
    auto& hub = Create("Hub").Add<game::GameManager>();
    hub.SceneOptionsList.clear(); // all come from the app: no pause at 95 %
    for (auto _ : state) {
        state.PauseTiming();
        LoadScene("bunker_starting");
        world.Frame(0.01f);
        state.ResumeTiming();
        hub.LoadScene(to);
        while (ActiveSceneName() != to)
            world.Frame(0.05f);
        world.Frame(0.05f);
    }
}
BENCHMARK_CAPTURE(ChangeOfScene, Home, "Level01")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangeOfScene, WorldMap, "Locations")->Unit(benchmark::kMillisecond);

} // namespace
