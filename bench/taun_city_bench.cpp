// The logic of the town as it ships, filled up to 400 things to use and 25 infected before six turrets that
// never stop firing, while ten cars blow up one after another.
#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/turret_defense_controller.hpp"
#include "locations/location_settings.hpp"
#include "locations/traps/explosive_container.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace game;
using rt::Vec3;

namespace {

// Builds the whole battle in its constructor. The order matters: the managers exist before the
// scene loads, and Somewhere needs the loaded scene's ground before it can place anything.
struct Battle {
    rt::World world;
    std::vector<ExplosiveContainer*> cars;

    Battle() {
        rt::Random::Seed(5);
        UseSceneFiles(world);
        rt::Object& hub = rt::Create("GameManager");
        hub.Add<EventManager>();
        hub.Add<GameManager>();
        rt::LoadScene("Taun_City");
        Run(3);
        // They stand in a row at x = -5, -2, 1 and 4.
        for (int i = 0; i < 4; ++i)
            Instantiate(*rt::LoadTemplate("Traps/Turret"), Vec3(-5 + 3 * i, 0, 1), rt::FromYaw(0));
        // Enemies that came with the scene count towards the 25. No frame runs in this loop, so it
        // relies on FindAll seeing a new enemy at once.
        while (rt::FindAll<EnemyCharacterController>().size() < 25)
            Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), Somewhere(), rt::FromYaw(0));
        // About 1.07 billion, which still fits an int. The turrets then can't thin the crowd out
        // during the run, and the load stays even.
        for (EnemyCharacterController* one : rt::FindAll<EnemyCharacterController>())
            one->SetHealth(1 << 30);
        const rt::Object& car = *rt::LoadTemplate("Resource/ExplosiveCar");
        while (cars.size() < 10)
            cars.push_back(Instantiate(car, Somewhere(), rt::FromYaw(0)).Get<ExplosiveContainer>());
        Run(1);
        // A frame runs after every new thing, before the list is counted again.
        while (LocationSettings::Instance->Interactables.size() < 400) {
            Instantiate(*rt::LoadTemplate("Plants/LooseLogs"), Somewhere(), rt::FromYaw(0));
            Run(1);
        }
        Run(100);
    }
    // Draws points until one has walkable ground within 2 m. It has no limit on tries, so it must
    // be called only when the scene has such ground in this range.
    static Vec3 Somewhere() {
        for (;;)
            if (const auto ground =
                    rt::NearestWalkable({rt::Random::Float(-8, 8), 0, rt::Random::Float(3, 18)}, 2))
                return *ground;
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            world.Frame(1.0f / 60);
    }
};

void TownAtWar(benchmark::State& state) {
    Battle battle;
    std::size_t frame = 0;
    double slowest = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        // The cars start their countdowns at frames 0, 20, 40 and so on up to 180. Each pointer is
        // used once and not touched after that.
        if (frame % 20 == 0 && frame / 20 < battle.cars.size())
            battle.cars[frame / 20]->StartCountdown();
        battle.Run(1);
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        slowest = std::max(slowest, took.count());
        ++frame;
    }
    state.counters["things"] = static_cast<double>(LocationSettings::Instance->Interactables.size());
    state.counters["turrets"] = static_cast<double>(rt::FindAll<TurretDefenseController>().size());
    state.counters["slowest_ms"] = slowest;
}
// Fixed at 15 seconds of play, so the explosions always make up the same share of the mean.
BENCHMARK(TownAtWar)->Unit(benchmark::kMillisecond)->Iterations(900);

} // namespace
