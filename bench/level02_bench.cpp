// The logic of the road as it ships, filled up to 300 things to use and 30 infected that walk; now and then
// the hero begins to search the whole place for the nearest thing.
#include "core/difficulty_type.hpp"
#include "core/event_manager.hpp"
#include "core/game_manager.hpp"
#include "core/item_names.hpp"
#include "core/location_name.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_orders.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_settings.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace game;
using rt::Vec3;

namespace {

// Lower limits: what the scene brings along counts too, and if it has more, nothing is taken away.
constexpr std::size_t kThings = 300, kInfected = 30;

// Loads the scene, fills it up and then keeps the infected walking. Run and Step serve both the
// building and the measuring.
struct Road {
    rt::World world;
    std::vector<EnemyMovementController*> infected;

    Road() {
        rt::Random::Seed(5);
        UseSceneFiles(world);
        rt::Object& hub = rt::Create("GameManager");
        hub.Add<EventManager>();
        hub.Add<GameManager>();
        rt::LoadScene("Level02");
        // The list of infected is still empty here, so these are plain frames in which the scene
        // starts.
        Run(3);
        const auto& place = *LocationSettings::Instance;
        // A frame follows each tree, so that it can enter the list whose size the loop tests.
        while (place.Interactables.size() < kThings) {
            Instantiate(*rt::LoadTemplate("Trees/Pine"), Somewhere(), rt::FromYaw(0));
            Run(1);
        }
        while (rt::FindAll<EnemyMovementController>().size() < kInfected)
            Instantiate(*rt::LoadTemplate("Enemy/Zombie_new"), Somewhere(), rt::FromYaw(0));
        // Fetched after the loop, so it holds those of the scene as well as the added ones. From
        // here on Step gives them goals.
        infected = rt::FindAll<EnemyMovementController>();
        Run(100);
    }
    // Draws points until one has walkable ground within 2, and returns that ground. It would go on
    // forever in a world without any, so the scene has to be loaded first.
    static Vec3 Somewhere() {
        for (;;)
            if (const auto ground =
                    rt::NearestWalkable({rt::Random::Float(-26, 26), 0, rt::Random::Float(-26, 26)}, 2))
                return *ground;
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            Step();
    }
    // Whoever isn't moving gets a new goal before the frame. Somewhere returns only walkable
    // ground, so the goals themselves can be stood on.
    void Step() {
        for (EnemyMovementController* one : infected)
            if (one->State != CharacterState::Moving)
                one->MoveTo(Somewhere(), 0.5f);
        world.Frame(1.0f / 60);
    }
};

void RoadWithSearches(benchmark::State& state) {
    Road road;
    auto& hero = *PlayerMainCharacterController::Instance->object->Get<HeroOrders>();
    // Two maxima, as the frames in which Auto is called would otherwise hide how slow the usual
    // ones are.
    double slowest = 0, slowestSearch = 0;
    int frame = 0;
    for (auto _ : state) {
        // Every 120th frame, or every two seconds: 20 times in 2,400 frames, by turns a start and
        // an end.
        const bool begins = ++frame % 120 == 0; // or ends it
        // Started before Auto, so the search itself is measured along with the frame.
        const auto start = std::chrono::steady_clock::now();
        if (begins)
            hero.Auto();
        road.Step();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        (begins ? slowestSearch : slowest) = std::max(begins ? slowestSearch : slowest, took.count());
    }
    // Read at the end, so it shows how many things there still are.
    state.counters["things"] = static_cast<double>(LocationSettings::Instance->Interactables.size());
    state.counters["slowest_ms"] = slowest;
    state.counters["slowest_search_ms"] = slowestSearch;
}
BENCHMARK(RoadWithSearches)->Unit(benchmark::kMillisecond)->Iterations(2400);

// Ten minutes in which he works the place by himself, unhurt and with room in his bag.
void HeroByHimself(benchmark::State& state) {
    rt::World world;
    rt::Random::Seed(5);
    UseSceneFiles(world);
    rt::Object& hub = rt::Create("GameManager");
    hub.Add<EventManager>();
    hub.Add<GameManager>();
    // Set before the scene loads, so that the scene starts with it.
    GameManager::Instance->difficulty = DifficultyType::Hard;
    rt::LoadScene("Level02");
    for (int i = 0; i < 200; ++i)
        world.Frame(1.0f / 60);
    auto& hero = *PlayerMainCharacterController::Instance;
    double slowest = 0;
    int frame = 0, late = 0;
    for (auto _ : state) {
        // Every 600 frames, or ten seconds, and also in the very first: the bag is emptied and he
        // gets both tools anew, so neither a full bag nor a worn tool stops his work.
        if (frame++ % 600 == 0) {
            InventoryManager::RemoveAllItemsInventory();
            for (const ItemName tool : {ItemName::Weapons_StoneAxe, ItemName::Weapons_StonePickaxe})
                InventoryManager::AddItem(NewItem(tool));
        }
        // Before the clock starts, like the new tools, so this help is in neither slowest nor
        // late.
        GameManager::Instance->SaveHP(100, true);
        const auto start = std::chrono::steady_clock::now();
        // Starts him again when he has stopped, but at most once a second. The counter has already
        // gone up, so the first time is at frame 60.
        if (!hero.AutoPlay().AutoFlag() && frame % 60 == 0)
            hero.Auto();
        world.Frame(1.0f / 60);
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        slowest = std::max(slowest, took.count());
        // Adds 1 for each frame of more than 3 ms: one slow frame and many of them look alike in
        // slowest_ms, but not here.
        late += took.count() > 3;
    }
    state.counters["slowest_ms"] = slowest;
    state.counters["over_3_ms"] = late;
}
// 36,000 frames of 1/60 second are the ten minutes.
BENCHMARK(HeroByHimself)->Unit(benchmark::kMillisecond)->Iterations(36000);

} // namespace
