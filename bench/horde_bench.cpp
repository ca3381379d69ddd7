// A horde of 40 crosses a base of 500 pieces, breaking its walls.
#include "enemies/zombie_wave_control.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/crafting_blueprint.hpp"
#include "large_base.hpp"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

using namespace game;

namespace {

void HordeAtHome(benchmark::State& state) {
    // Loads the home scene too, so the Instances used below exist only after this line.
    LargeBase base(500);
    ZombieWaveControl& horde = *ZombieWaveControl::Instance;
    // The number is set before the flag that starts the horde.
    horde.countZombiesForSpawn = 40;
    horde.startSpawnZombies = true;
    double slowest = 0, all = 0;
    int frames = 0, most = 0;
    // 4,500 frames of 1/30 second, which is 150 seconds of game time in one iteration.
    for (auto _ : state)
        for (int i = 0; i < 150 * 30; ++i) {
            // The hero must outlast the whole attack, so his health is filled up before each
            // frame, outside the measured time.
            PlayerMainCharacterController::Instance->Health = 100;
            const std::clock_t start = std::clock(); // other programs don't count
            base.world.Frame(LargeBase::kFrame);
            const double took = 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
            slowest = std::max(slowest, took);
            all += took;
            ++frames;
            // The peak of the horde, which shows whether all 40 were ever there at once.
            most = std::max(most, horde.Left());
        }
    int hurt = 0;
    // Adds 1 for each piece that can be ruined and has lost durability. Pieces no longer in the
    // list aren't counted.
    for (const BuildingItem& item : base.assistant->model()->GetAllBuildingItems())
        hurt += item.BuildingInventoryItem()->isCanBeRuined &&
                item.durability < item.BuildingInventoryItem()->maxDurability;
    state.counters["frame_ms"] = all / frames;
    state.counters["slowest_ms"] = slowest;
    state.counters["zombies"] = most;
    state.counters["hurt_pieces"] = hurt;
}
BENCHMARK(HordeAtHome)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
