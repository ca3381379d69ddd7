// Three raiders hack their way through a base of 500 pieces to the hero in its middle.
#include "hero/player_main_character_controller.hpp"
#include "items/crafting_blueprint.hpp"
#include "large_base.hpp"
#include "runtime/navigation/navigation.hpp"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

using namespace game;

namespace {

void RaidAtHome(benchmark::State& state) {
    LargeBase base(667);
    // The furniture has to leave the model before Draw and the first frame, so that both work on
    // the emptied rooms.
    base.assistant->model()->GetAllBuildingItems().remove_if([](const BuildingItem& item) {
        return item.BuildingInventoryItem()->constructionType ==
               CraftingBlueprint::ConstructionTypes::Furniture;
    }); // or nobody could stand in its rooms
    base.Draw();
    base.world.Frame(LargeBase::kFrame);
    auto& hero = *PlayerMainCharacterController::Instance;
    hero.object->Get<rt::NavAgent>()->Warp({1, 0, 1});
    hero.extraResistance = 1; // or it would be over too soon
    // Returns the mean milliseconds per frame and raises `slowest` when a frame exceeds it. It
    // never lowers that value, so each phase passes a variable of its own.
    const auto timed = [&](int frames, double& slowest) {
        double all = 0;
        for (int i = 0; i < frames; ++i) {
            const std::clock_t start = std::clock(); // other programs don't count
            base.world.Frame(LargeBase::kFrame);
            const double took = 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
            slowest = std::max(slowest, took);
            all += took;
        }
        return all / frames;
    };
    double quietest = 0, coming = 0, slowest = 0, without = 0, with = 0;
    for (auto _ : state) {
        // The quiet base must come first, because the raiders are not taken away again. The 30
        // frames of their arrival have their own peak, which keeps that cost out of slowest_ms.
        without = timed(300, quietest);
        for (const rt::Vec3 place : {rt::Vec3(-27, 0, 4), rt::Vec3(4, 0, 27), rt::Vec3(27, 0, -4)})
            Instantiate(*rt::LoadTemplate("Enemy/Raider"), place, rt::FromYaw(0));
        timed(30, coming); // their clothes are cut out
        with = timed(60 * 30, slowest);
    }
    int hurt = 0;
    // Only pieces still in the model are looked at, so one that has been removed is not counted as
    // hurt.
    for (const BuildingItem& item : base.assistant->model()->GetAllBuildingItems())
        hurt += item.BuildingInventoryItem()->isCanBeRuined &&
                item.durability < item.BuildingInventoryItem()->maxDurability;
    state.counters["frame_without_ms"] = without;
    state.counters["frame_ms"] = with;
    state.counters["slowest_coming_ms"] = coming;
    state.counters["slowest_ms"] = slowest;
    state.counters["pieces"] = base.assistant->GetAllBuldingsCount();
    state.counters["hero_alive"] = !hero.IsDead();
    state.counters["hurt_pieces"] = hurt;
}
// A raid changes the base and leaves its raiders there, so a second iteration would no longer
// measure a quiet base first.
BENCHMARK(RaidAtHome)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
