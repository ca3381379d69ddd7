// The cost of physics must follow what moves, not what stands about.
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace rt;

namespace {

// A place with `count` walls and crates, a tenth of them with a trigger volume.
void Scenery(int count) {
    // The walkers draw from the same sequence later, so Scenery must run before Walkers for both
    // to land in the same places each time.
    Random::Seed(1);
    Object& ground = Create("Ground");
    ground.transform.SetPosition({0, -0.5f, 0});
    ground.Add<BoxCollider>().size = {400, 1, 400};
    for (int i = 0; i < count; ++i) {
        Object& o = Create("Crate");
        o.transform.SetPosition({Random::Float(-100, 100), 0.5f, Random::Float(-100, 100)});
        o.Add<BoxCollider>();
        // Of 5,000 crates, 500 get a zone, on the same object as their box.
        if (i % 10 == 0) {
            auto& zone = o.Add<SphereCollider>();
            zone.trigger = true;
            zone.radius = 2;
        }
    }
}

std::vector<Object*> Walkers(int count) {
    std::vector<Object*> all;
    for (int i = 0; i < count; ++i) {
        Object& o = Create("Walker");
        o.transform.SetPosition({Random::Float(-50, 50), 0.9f, Random::Float(-50, 50)});
        o.Add<CapsuleCollider>().trigger = true;
        all.push_back(&o);
    }
    return all;
}

void WalkersAmongScenery(benchmark::State& state) {
    World world;
    Scenery(static_cast<int>(state.range(0)));
    auto walkers = Walkers(100);
    // The first step meets all the new colliders at once. It stays outside the loop, and
    // FirstStepOfAScene measures that case by itself.
    world.StepPhysics(0.02f);
    float way = 0.05f;
    for (auto _ : state) {
        for (Object* o : walkers)
            o->transform.SetPosition(o->transform.Position() + Vec3(way, 0, 0));
        // The walkers go 5 cm out and 5 cm back, so they stay among the same crates however many
        // iterations run.
        way = -way;
        world.StepPhysics(0.02f);
    }
}
// Both runs move the same number of walkers, so the difference between the two figures comes from
// the things that stand still.
BENCHMARK(WalkersAmongScenery)->Arg(100)->Arg(5000)->Unit(benchmark::kMicrosecond);

void RayAfterAMove(benchmark::State& state) {
    World world;
    Scenery(5000);
    auto walkers = Walkers(100);
    world.StepPhysics(0.02f);
    std::size_t i = 0;
    for (auto _ : state) {
        // One walker moves before every ray, so no cast meets the scene exactly as the last one
        // left it.
        Object& o = *walkers[++i % walkers.size()];
        o.transform.SetPosition(o.transform.Position() + Vec3(0, i % 2 ? 0.01f : -0.01f, 0));
        benchmark::DoNotOptimize(CastRay(o.transform.Position(), kForward, 20));
    }
}
BENCHMARK(RayAfterAMove)->Unit(benchmark::kMicrosecond);

void FirstStepOfAScene(benchmark::State& state) {
    // The world is made and destroyed inside the loop, so the figure holds creating the crates and
    // clearing them away as well as the step.
    for (auto _ : state) {
        World world;
        Scenery(5000);
        world.StepPhysics(0.02f);
    }
}
BENCHMARK(FirstStepOfAScene)->Unit(benchmark::kMillisecond);

void Ragdoll(Vec3 at) {
    Object& trunk = Create("Trunk");
    trunk.transform.SetPosition(at + Vec3(0, 1.2f, 0));
    trunk.Add<CapsuleCollider>().height = 0.7f;
    // The trunk's body must exist before the limbs, since every joint connects to it.
    auto& body = trunk.Add<Body>();
    body.mass = 20;
    for (Vec3 place : {Vec3(0, 0.7f, 0), Vec3(-0.4f, 0, 0), Vec3(0.4f, 0, 0), Vec3(-0.1f, -0.7f, 0),
                       Vec3(0.1f, -0.7f, 0)}) {
        Object& limb = Create("Limb", &trunk);
        limb.transform.SetLocalPosition(place);
        auto& capsule = limb.Add<CapsuleCollider>();
        capsule.radius = 0.06f;
        capsule.height = 0.4f;
        limb.Add<Body>().mass = 5;
        auto& joint = limb.Add<Joint>();
        joint.connected = body;
        // Half of the limb's height of 0.4, so the joint sits at the limb's upper end.
        joint.anchor = {0, 0.2f, 0};
    }
    body.AddForce({400, 100, 0});
}

// Two seconds of falling; the figure is for one step.
void TenRagdollsFalling(benchmark::State& state) {
    for (auto _ : state) {
        World world;
        Scenery(5000);
        for (int i = 0; i < 10; ++i)
            Ragdoll({i * 1.5f, 0, 0});
        // This step takes in the whole new scene and would swamp the mean, so it runs before the
        // clock starts.
        world.StepPhysics(0.02f);
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < 100; ++i)
            world.StepPhysics(0.02f);
        state.SetIterationTime(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / 100);
    }
}
// The library sees only the time of one step per iteration, though each builds a scene and runs
// 101 steps. A fixed count keeps it from repeating all that until those small times add up.
BENCHMARK(TenRagdollsFalling)->UseManualTime()->Iterations(20)->Unit(benchmark::kMicrosecond);

} // namespace
