// 50 enemies hunt the hero, who runs through a yard full of obstacles.
#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

using namespace game;
using rt::Vec3;

namespace {

// A flat yard of 80 by 80 with its crates, the hero and his hunters. The constructor builds it and
// lets it run for a while, so that the benchmark times only Step.
struct Yard {
    rt::World world;
    std::vector<EnemyMovementController*> enemies;
    std::size_t corner = 0;

    Yard() {
        // The same seed gives the same crates and the same starting places in each run.
        rt::Random::Seed(11);
        rt::Object& ground = rt::Create("Ground");
        auto& floor = ground.Add<rt::BoxCollider>();
        // Half a unit down with a height of 1, so the top of the floor lies at y = 0.
        floor.centre = {0, -0.5f, 0};
        floor.size = {80, 1, 80};
        // 13 rows of 13, or 169 crates, each shifted by up to 1 and turned, so the gaps between
        // them vary.
        for (int x = -36; x <= 36; x += 6)
            for (int z = -36; z <= 36; z += 6) {
                rt::Object& crate = rt::Create("Crate");
                crate.transform.SetPosition({x + rt::Random::Float(-1, 1), 1, z + rt::Random::Float(-1, 1)});
                crate.transform.SetRotation(rt::FromYaw(rt::Random::Float(0, 90)));
                crate.Add<rt::BoxCollider>().size = {rt::Random::Float(1, 3.5f), 2, 1.5f};
            }
        ground.Add<rt::NavSurface>().size = {80, 8, 80};
        rt::Create("Location").Add<LocationSettings>();
        Instantiate(*rt::LoadTemplate("Characters/Hero"));
        // The hero gets a frame to start in before his Instance is used and he is moved.
        world.Frame(0.02f);
        PlayerMovementController::Instance->object->Get<rt::NavAgent>()->Warp({3, 0, 3});
        // Counts enemies and not tries: a point with no walkable ground within 3 is skipped and
        // another drawn, so there are 50 in the end.
        while (enemies.size() < 50) {
            const auto place =
                rt::NearestWalkable({rt::Random::Float(-38, 38), 0, rt::Random::Float(-38, 38)}, 3);
            if (!place)
                continue;
            rt::Object& enemy = Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), *place, rt::FromYaw(0));
            enemies.push_back(enemy.Get<EnemyMovementController>());
            enemies.back()->isHunting = true;
            enemies.back()->MovingSpeed = 3;
        }
        // Finding the first paths falls into these steps and stays out of the measurement.
        for (int i = 0; i < 100; ++i)
            Step();
    }
    void Step() {
        // Each corner is the one before turned by a quarter around the middle, so he runs in a
        // ring and the hunters must keep finding new paths.
        constexpr Vec3 round[]{{30, 0, 27}, {-27, 0, 30}, {-30, 0, -27}, {27, 0, -30}};
        auto& legs = *PlayerMovementController::Instance;
        // A new goal is given only once he has stopped. The corner moves on even when no walkable
        // place is found near it, so the next step tries the next one instead of the same again.
        if (legs.State != CharacterState::Moving)
            if (const auto goal = rt::NearestWalkable(round[corner++ % 4], 3))
                legs.MoveTo(*goal, 0.5f);
        // Filled up before each frame, so the blows of 50 enemies can't add up until he dies and
        // the hunt ends.
        PlayerMainCharacterController::Instance->Health = 100;
        world.Frame(1.0f / 60);
    }
};

void HuntInAYard(benchmark::State& state) {
    Yard yard;
    double slowest = 0;
    std::ptrdiff_t lost = 0; // neither after him nor at him
    for (auto _ : state) {
        const std::clock_t start = std::clock(); // other programs don't count
        yard.Step();
        slowest = std::max(slowest, 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
        // Taken after each step, and the highest count is kept: a single step in which many stand
        // idle is enough to show.
        lost = std::max(lost, std::ranges::count(yard.enemies, CharacterState::Idle,
                                                 [](const auto* enemy) { return enemy->State; }));
    }
    state.counters["slowest_ms"] = slowest;
    state.counters["most_lost"] = static_cast<double>(lost);
}
// The library may call the function more than once to fill three seconds. Each call builds a new
// yard, and slowest starts again from 0.
BENCHMARK(HuntInAYard)->Unit(benchmark::kMillisecond)->MinTime(3);

} // namespace
