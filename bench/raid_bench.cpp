// Three raiders hack their way through a base of 500 pieces to the hero in its middle.
#include "building/raid/location_raider_manager.hpp"
#include "building/raid/raider_movement_controller.hpp"
#include "core/game_manager.hpp"
#include "core/raid_countdown.hpp"
#include "core/raider_status.hpp"
#include "hero/player_main_character_controller.hpp"
#include "large_base.hpp"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

using namespace game;

namespace {

void RaidAtHome(benchmark::State& state) {
    LargeBase base(500);
    const auto timed = [&](int frames, double& slowest) {
        double all = 0;
        for (int i = 0; i < frames; ++i) {
            GameManager::Instance->SaveHP(100);
            const std::clock_t start = std::clock(); // other programs don't count
            base.world.Frame(LargeBase::kFrame);
            const double took = 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
            slowest = std::max(slowest, took);
            all += took;
        }
        return all / frames;
    };
    double quietest = 0, slowest = 0, without = 0, with = 0;
    for (auto _ : state) {
        without = timed(300, quietest);
        auto& raid = rt::Create("Raid").Add<LocationRaiderManager>();
        raid.raider = const_cast<rt::Object*>(rt::LoadTemplate("Enemy/Raider"));
        for (const rt::Vec3 place : {rt::Vec3(-27, 0, 4), rt::Vec3(4, 0, 27), rt::Vec3(27, 0, -4)}) {
            auto& point = rt::Create("Point");
            point.transform.SetPosition(place);
            raid.SpawnPoints.emplace_back(point);
        }
        raid.SpawnRaiders();
        with = timed(60 * 30, slowest);
    }
    int hurt = 0;
    for (const BuildingItem& item : base.assistant->model()->GetAllBuildingItems())
        hurt += item.BuildingInventoryItem()->isCanBeRuined &&
                item.durability < item.BuildingInventoryItem()->maxDurability;
    state.counters["frame_without_ms"] = without;
    state.counters["frame_ms"] = with;
    state.counters["slowest_ms"] = slowest;
    state.counters["hurt_pieces"] = hurt;
}
BENCHMARK(RaidAtHome)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
