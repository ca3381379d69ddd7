// Cost of walking: 96 x 96 m of ground with 150 things on it.
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace rt;

namespace {

// Each benchmark builds its own Land. Create and FindPath are given no world, so a Land must stay
// alive for as long as anything made in it is used.
struct Land {
    World world;
    NavSurface* surface;
    std::vector<NavObstacle*> doors;

    Land() {
        auto box = [](Vec3 centre, Vec3 size, float yaw) -> Object& {
            Object& object = Create("box");
            object.transform.SetPosition(centre);
            object.transform.SetRotation(FromYaw(yaw));
            object.Add<BoxCollider>().size = size;
            return object;
        };
        // Centres run from -47 to 47, so the plates reach from -48 to 48. The extra centimetre
        // makes neighbours overlap instead of leaving gaps, and the tops stay within 0.1 m of
        // zero.
        for (int x = 0; x < 48; ++x) // uneven ground of 2 m plates
            for (int z = 0; z < 48; ++z)
                box({x * 2 - 47, 0.1f * std::sin(x * 0.4f) * std::cos(z * 0.3f) - 0.5f, z * 2 - 47},
                    {2.01f, 1, 2.01f}, 0);
        // The remainders scatter the boxes without a random source, so every run gets the same
        // land. Box 3 stands at x = 113.1 - 90 - 45 = -21.9 and is 4 m wide.
        for (int i = 0; i < 150; ++i)
            box({std::fmod(i * 37.7f, 90.0f) - 45, 1, std::fmod(i * 61.3f, 90.0f) - 45},
                {1.0f + i % 4, 2, 0.8f}, i * 33.0f);
        for (int i = 0; i < 10; ++i) {
            Object& door = Create("door");
            door.transform.SetPosition({i * 5.0f - 25, 1, i % 3 * 6.0f - 6});
            doors.push_back(&door.Add<NavObstacle>());
            doors.back()->size = {2, 2, 0.3f};
        }
        surface = &Create("ground").Add<NavSurface>();
        world.Frame(0.016f);
    }
    // Rows of ten, 3 m apart: agent 57 is in column 7 of row 5, at x = -9, z = -5.
    std::vector<NavAgent*> Crowd() {
        std::vector<NavAgent*> all;
        for (int i = 0; i < 100; ++i) {
            Object& object = Create("agent");
            object.transform.SetPosition({i % 10 * 3.0f - 30, 0, i / 10 * 3.0f - 20});
            all.push_back(&object.Add<NavAgent>());
            all.back()->Warp(object.transform.Position());
        }
        return all;
    }
};

void NavigationBuild(benchmark::State& state) {
    Land land;
    for (auto _ : state)
        land.surface->Rebuild();
}
BENCHMARK(NavigationBuild)->Unit(benchmark::kMillisecond)->UseRealTime();

// All run after a target that circles the land; a door opens or shuts every fifth frame.
void NavigationChase(benchmark::State& state) {
    Land land;
    auto crowd = land.Crowd();
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // At 25 m from the middle the target moves 7.5 cm a frame, so each agent gets a new
        // destination every time. A lap takes about 2,094 frames.
        const float angle = frame * 0.003f;
        const Vec3 target{std::cos(angle) * 25, 0, std::sin(angle) * 25};
        for (NavAgent* agent : crowd)
            agent->SetDestination(target);
        if (frame % 5 == 0) {
            // Frame 5 turns door 1 and frame 50 door 0, so with ten doors each one changes every
            // 50 frames.
            NavObstacle* door = land.doors[std::size_t(frame / 5) % land.doors.size()];
            door->SetEnabled(!door->Enabled());
        }
        land.world.Frame(1 / 60.0f);
    }
}
BENCHMARK(NavigationChase)->Unit(benchmark::kMicrosecond)->MinTime(2);

void NavigationIdle(benchmark::State& state) {
    Land land;
    auto crowd = land.Crowd();
    // A second of play passes before the clock runs, so the crowd's first frames are not counted
    // as idling.
    for (int i = 0; i < 60; ++i)
        land.world.Frame(1 / 60.0f);
    for (auto _ : state)
        land.world.Frame(1 / 60.0f);
}
BENCHMARK(NavigationIdle)->Unit(benchmark::kMicrosecond);

void NavigationPath(benchmark::State& state) {
    Land land;
    for (auto _ : state)
        benchmark::DoNotOptimize(FindPath({-40, 0, -40}, {40, 0, 38}));
}
BENCHMARK(NavigationPath)->Unit(benchmark::kMicrosecond);

} // namespace
