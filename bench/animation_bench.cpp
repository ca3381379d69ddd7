// A crowd that walks, fights and stands, with its poses.
#include "runtime/animation/animation.hpp"
#include "runtime/render/render.hpp"

#include <benchmark/benchmark.h>

using namespace rt;

static void HundredCharacters(benchmark::State& state) {
    World world;
    for (int i = 0; i < 100; ++i) {
        Object& character = Create("character");
        Create("model", &character).Add<SkinnedRenderer>();
        Animator& animator = character.Add<Animator>();
        animator.controller = i % 2 ? "hero" : "zombie";
        // Only the heroes, at odd i, get a speed, and no two the same: 0.04 for i = 1 up to 3.96
        // for i = 99.
        if (i % 2)
            animator.SetFloat("Speed", static_cast<float>(i) * 0.04f);
        // Goes by threes and so cuts across both controllers: i = 3 is a hero that attacks, i = 4
        // a zombie that moves.
        animator.SetBool(i % 3 ? "Moving" : "Attacking", true);
        animator.SetTrigger(i % 2 ? "Attack" : "Attack1Trigger");
    }
    for (auto _ : state)
        world.Frame(1 / 60.0f);
}
BENCHMARK(HundredCharacters)->Unit(benchmark::kMicrosecond);
