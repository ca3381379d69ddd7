// The map of the world with all its places, clouds and arrows while a finger moves it: what its logic costs,
// and how long it takes to draw beside the home scene.
#include "app/places.hpp"
#include "app/window.hpp"
#include "core/player_prefs_extend.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"

#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

using namespace rt;

namespace {

void Open(const std::string& scene) {
    for (const game::EventPlace& place : game::kEventPlaces) { // all six are on the map
        game::PlayerPrefsExtend::SetInt(place.Key("ActiveLockSave"), 1);
        game::PlayerPrefsExtend::SetFloat(place.Key("SecondsTimer"), 1e5f);
    }
    app::StartIn(scene);
    for (int i = 0; i < 30; ++i)
        World::Current().Frame(1.0f / 60);
}

void Scroll(int frame) {
    if (Object* map = FindObjectAt("MapCanvas/Map"))
        map->transform.SetLocalPosition(
            {std::sin(float(frame) * 0.01f) * 300, std::cos(float(frame) * 0.013f) * 200, 0});
}

void MapLogic(benchmark::State& state) {
    World world;
    UseSceneFiles(world);
    Open("Locations");
    int frame = 0;
    for (auto _ : state) {
        Scroll(++frame);
        world.Frame(1.0f / 60);
    }
    state.counters["places"] = double(FindAll<game::FindWayToLocation>().size());
}
BENCHMARK(MapLogic)->Unit(benchmark::kMicrosecond);

void Drawn(benchmark::State& state, const char* scene) {
    app::Window window({.visible = false});
    World world;
    UseSceneFiles(world);
    auto& graphics = world.Use<Graphics>();
    Open(scene);
    graphics.Start();
    int frame = 0;
    for (; frame < 10; ++frame) // shaders and pictures are made ready
        world.Frame(1.0f / 60);
    for (auto _ : state) {
        Scroll(++frame);
        world.Frame(1.0f / 60);
        glFinish();
    }
}
BENCHMARK_CAPTURE(Drawn, Home, "Level01")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->Iterations(100);
BENCHMARK_CAPTURE(Drawn, WorldMap, "Locations")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->Iterations(100);

} // namespace
