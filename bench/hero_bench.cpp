// The logic of a full place: 300 things to use, 30 enemies that walk, and the hero among them.
#include "enemies/enemy_movement_controller.hpp"
#include "locations/interaction_object.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace game;
using rt::Vec3;

namespace {

// A thing to use with nothing of its own but the distance, so what is measured is the common logic
// of InteractionObject.
struct Node : InteractionObject {
    Node() { MaximumInteractionDistance = 1.2f; }
    DESCRIBE(Node, (InteractionObject))
};

// An open place without crates, where the number of things and not the finding of paths makes the
// work. Building it includes 100 steps, so the benchmark starts with everyone on the move.
struct Place {
    rt::World world;
    std::vector<EnemyMovementController*> enemies;

    explicit Place(bool hunting) {
        // The seed fixes the places of things and enemies, and also the goals that Step draws
        // later from the same sequence.
        rt::Random::Seed(5);
        rt::Object& ground = rt::Create("Ground");
        auto& floor = ground.Add<rt::BoxCollider>();
        floor.centre = {0, -0.5f, 0};
        floor.size = {80, 1, 80};
        ground.Add<rt::NavSurface>().size = {80, 8, 80};
        rt::Create("Location").Add<LocationSettings>();
        // Stays 2 away from the edge of the ground, which reaches from -40 to 40. Nothing keeps
        // two things from standing in the same spot.
        const auto somewhere = [] { return Vec3(rt::Random::Float(-38, 38), 0, rt::Random::Float(-38, 38)); };
        for (int i = 0; i < 300; ++i) {
            rt::Object& node = rt::Create("Node");
            node.SetTag("Resource");
            node.transform.SetPosition(somewhere());
            auto& trunk = node.Add<rt::CapsuleCollider>();
            trunk.height = 3;
            // Half the height, so the trunk stands on the ground and reaches from 0 to 3.
            trunk.centre = {0, 1.5f, 0};
            node.Add<Node>();
        }
        Instantiate(*rt::LoadTemplate("Characters/Hero"));
        // The things and the hero have had their first frame before any enemy arrives.
        world.Frame(0.02f);
        for (int i = 0; i < 30; ++i) {
            rt::Object& enemy =
                Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), somewhere(), rt::FromYaw(0));
            enemies.push_back(enemy.Get<EnemyMovementController>());
            enemies.back()->isHunting = hunting;
        }
        for (int i = 0; i < 100; ++i)
            Step();
    }
    // An enemy keeps its goal while it moves and gets a random new one as soon as it is in any
    // other state, so the enemies don't come to rest.
    void Step() {
        for (std::size_t i = 0; i < enemies.size(); ++i)
            if (enemies[i]->State != CharacterState::Moving)
                enemies[i]->MoveTo({rt::Random::Float(-38, 38), 0, rt::Random::Float(-38, 38)}, 0.5f);
        world.Frame(1.0f / 60);
    }
};

void FullPlace(benchmark::State& state) {
    Place place(state.range(0) != 0);
    double slowest = 0;
    for (auto _ : state) {
        // Real time, unlike the processor time in the yard with 50 enemies: a pause caused by
        // another program can show up in the slowest step.
        const auto start = std::chrono::steady_clock::now();
        place.Step();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        slowest = std::max(slowest, took.count());
    }
    state.counters["slowest_ms"] = slowest;
}
// The same place twice, first with enemies that only walk about, then with isHunting set.
BENCHMARK(FullPlace)->ArgName("hunting")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
