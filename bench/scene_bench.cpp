// What the frame itself costs.
#include "runtime/scene/world.hpp"

#include <benchmark/benchmark.h>

using namespace rt;

namespace {

// Does a single addition per update, so what is measured is mostly the cost of calling it.
struct Spinner : Component {
    float angle = 0;
    void OnUpdate() override { angle += Time().delta; }
    DESCRIBE(Spinner, (Component), angle)
};
// Has no update of its own. In CopyTemplate its reference points to the root of the tree that is
// being copied.
struct Holder : Component {
    Ref<Object> held;
    DESCRIBE(Holder, (Component), held)
};
// Neither routine ends during a run: Nap waits for a million seconds, more than eleven days, and
// Watch asks for a flag that stays false.
struct Sleeper : Component {
    bool never = false;
    Routine Nap() { co_await Seconds{1e6f}; }
    Routine Watch() {
        co_await Until{[this] { return never; }};
    }
    DESCRIBE(Sleeper, (Component))
};

void TenThousandObjects(benchmark::State& state) { // three components each, one of them steps
    World world;
    for (int i = 0; i < 10000; ++i) {
        Object& o = Create("object");
        o.Add<Spinner>();
        o.Add<Holder>();
        o.Add<Holder>();
    }
    world.Frame(0.02f);
    for (auto _ : state)
        world.Frame(0.02f);
}
BENCHMARK(TenThousandObjects)->Unit(benchmark::kMicrosecond);

void ThirtyThousandSteps(benchmark::State& state) { // all three step
    World world;
    // Adds to the same new object until it holds three components, which makes 30,000 updates a
    // frame.
    for (int i = 0; i < 10000; ++i)
        for (Object& o = Create("object"); o.Components().size() < 3;)
            o.Add<Spinner>();
    world.Frame(0.02f);
    for (auto _ : state)
        world.Frame(0.02f);
}
BENCHMARK(ThirtyThousandSteps)->Unit(benchmark::kMicrosecond);

void TenThousandRoutines(benchmark::State& state) {
    World world;
    auto& sleeper = Create("sleeper").Add<Sleeper>();
    // Argument 0 starts the naps and 1 the watches, so the two figures compare waiting for a time
    // with asking a condition.
    for (int i = 0; i < 10000; ++i)
        sleeper.StartRoutine(state.range(0) ? sleeper.Watch() : sleeper.Nap());
    world.Frame(0.02f);
    for (auto _ : state)
        world.Frame(0.02f);
}
BENCHMARK(TenThousandRoutines)->ArgName("asking each frame")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void CopyTemplate(benchmark::State& state) { // a tree of 20 objects
    World world;
    Object& source = Create("source");
    // With the source itself that makes 20 objects, and all 19 references lead back to the source.
    for (int i = 0; i < 19; ++i)
        Create("part", &source).Add<Holder>().held = source;
    for (auto _ : state) {
        // Each copy is destroyed at once and a frame follows, so copies do not pile up. The figure
        // therefore covers copying, destroying and that frame.
        Destroy(&Instantiate(source));
        world.Frame(0.02f);
    }
}
BENCHMARK(CopyTemplate)->Unit(benchmark::kMicrosecond);

} // namespace
