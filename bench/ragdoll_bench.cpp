// A frame in which many bodies tumble at once.
#include "characters/ragdoll_die.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace game;
using namespace rt;

namespace {

// The first three seconds of twenty deaths, in frames of a sixtieth; the figure is for one frame.
void TwentyRagdolls(benchmark::State& state) {
    // Kept across all iterations, so the counter shows the slowest frame of the whole run, while
    // the reported time comes from the mean of each iteration.
    double worst = 0;
    for (auto _ : state) {
        // Seeding inside the loop starts every iteration from the same random sequence.
        Random::Seed(5);
        World world;
        Object& ground = Create("Ground");
        auto& floor = ground.Add<BoxCollider>();
        floor.centre = {0, -0.5f, 0};
        floor.size = {80, 1, 80};
        std::vector<Object*> bodies;
        // Five to a row, 1.2 m apart: body 7 stands at x = 2.4, z = 1.2, with a yaw of 280.
        for (int i = 0; i < 20; ++i)
            bodies.push_back(
                &Instantiate(*LoadTemplate("Enemy/Zombie_new"),
                             {1.2f * static_cast<float>(i % 5), 0, 1.2f * static_cast<float>(i / 5)},
                             FromYaw(40.f * static_cast<float>(i))));
        // The bodies get one frame as ordinary enemies before they go limp. The frame after the
        // change also stays off the clock, so the figure covers the tumbling and not the switch.
        world.Frame(1 / 60.f);
        for (Object* body : bodies)
            body->Get<RagdollDie>()->EnableRagdoll();
        world.Frame(1 / 60.f);
        constexpr int kFrames = 180;
        double total = 0;
        for (int i = 0; i < kFrames; ++i) {
            const auto start = std::chrono::steady_clock::now();
            world.Frame(1 / 60.f);
            const double took =
                std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
            total += took;
            worst = std::max(worst, took);
        }
        state.SetIterationTime(total / kFrames);
    }
    state.counters["worst_ms"] = worst * 1000;
}
BENCHMARK(TwentyRagdolls)->UseManualTime()->Iterations(10)->Unit(benchmark::kMicrosecond);

} // namespace
