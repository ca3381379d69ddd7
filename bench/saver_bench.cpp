// Leaving a location of 400 things, and coming back to it.
#include "app/places.hpp"
#include "core/game_manager.hpp"
#include "core/saving.hpp"
#include "enemies/loot_character_controller.hpp"
#include "items/item_storage.hpp"
#include "locations/location_objects.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace game;
using rt::Vec3;

namespace {

// Opens the store before anything is created. At the end the destructor's body runs before the
// members are destroyed, so the store is already closed when the world goes.
struct Place {
    rt::World world;
    LocationSaverLoader* saver = nullptr;

    Place() {
        rt::Random::Seed(5);
        rt::ValueStore::Open(rt::Files::DataDirectory());
        // The manager has to be created first, since the next line reaches it through Instance.
        rt::Create("GameManager").Add<GameManager>();
        GameManager::Instance->SetCurrentLocation("Wood");
        rt::Object& ground = rt::Create("Ground");
        auto& floor = ground.Add<rt::BoxCollider>();
        floor.centre = {0, -0.5f, 0};
        floor.size = {80, 1, 80};
        saver = &rt::Create("Location").Add<LocationSaverLoader>();
        // The counts add up to 400.
        const std::pair<const char*, int> things[] = {{"Resource/Pine", 190},     {"Resource/Rock", 80},
                                                      {"Resource/IronOre", 20},   {"Resource/LooseLogs", 40},
                                                      {"Resource/BerryBush", 30}, {"Loot/Chest", 20},
                                                      {"Enemy/Zombie_new", 20}};
        for (const auto& [path, count] : things)
            for (int i = 0; i < count; ++i) {
                // The floor ends at 40 m on each side, so 38 keeps everything on it. The yaw
                // follows from x, which saves a third random draw.
                const float x = rt::Random::Float(-38, 38), z = rt::Random::Float(-38, 38);
                Instantiate(*rt::LoadTemplate(path), Vec3(x, 0, z), rt::FromYaw(x * 9));
            }
        // Everything gets a frame before KillHalf looks for the enemies and kills some of them.
        world.Frame(0.02f);
        KillHalf();
    }
    void KillHalf() { // their bodies fall again when the place comes back
        const auto enemies = rt::FindTagged("Enemy");
        // Every second one: with 20 enemies found, those at 0, 2, 4 and so on up to 18 die, which
        // leaves ten alive.
        for (std::size_t i = 0; i < enemies.size(); i += 2) {
            auto* body = enemies[i]->Get<LootCharacterController>();
            // One item goes into each container, so the dead have loot to be saved with them.
            body->LootContainer->Get<ItemContainer>()->SetItems(ItemList(1, NewItem(ItemName(1))));
            body->Die();
            body->LootContainer->SetActive(true);
        }
        world.Frame(0.02f);
    }
    ~Place() { rt::ValueStore::Close(); }
};

void SaveFullLocation(benchmark::State& state) {
    Place place;
    for (auto _ : state) {
        place.saver->SaveLocation("");
        // Flushing inside the loop makes writing the store part of the figure, not just gathering
        // the objects.
        rt::ValueStore::Flush();
    }
    state.counters["objects"] = static_cast<double>(ObjectsToSave().size());
}
BENCHMARK(SaveFullLocation)->Unit(benchmark::kMillisecond);

void RestoreFullLocation(benchmark::State& state) {
    Place place;
    // Written once before the loop, so each iteration restores the same text and the cost of
    // writing it is not counted.
    const std::string text = WriteLocation(ObjectsToSave());
    for (auto _ : state) {
        auto saved = ReadLocation(text);
        // Must come before RestoreObjects, so that the entries dropped here are not restored.
        DropUnknown(*saved);
        RestoreObjects(*saved);
        // A step of zero lets a frame run without moving the time of play on.
        place.world.Frame(0); // the starts, and the end of what was there before
    }
    state.counters["text_kB"] = static_cast<double>(text.size()) / 1000;
}
BENCHMARK(RestoreFullLocation)->Unit(benchmark::kMillisecond);

// What a save while playing costs its frame, in the home scene as it ships.
void AutosaveAtHome(benchmark::State& state) {
    rt::ValueStore::Open(rt::Files::DataDirectory());
    rt::World world;
    UseSceneFiles(world);
    app::StartIn("Level01");
    const auto step = [&] {
        const auto start = std::chrono::steady_clock::now();
        world.Frame(1.0f / 60);
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    };
    for (int i = 0; i < 30; ++i)
        step();
    // The scene is loaded again once the location is named, and has half a second to settle before
    // any save is timed.
    GameManager::Instance->SetCurrentLocation("Level01");
    rt::LoadScene("Level01");
    for (int i = 0; i < 30; ++i)
        step();
    double slowest = 0, sum = 0;
    int saves = 0;
    for (auto _ : state) {
        // A hundred frames of play pass between saves. They also count in the time the library
        // reports, so the cost of a save has to be read from save_ms and slowest_save_ms.
        for (int i = 0; i < 100; ++i)
            step();
        const auto start = std::chrono::steady_clock::now();
        PlayerPrefsExtend::Save();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        slowest = std::max(slowest, took.count());
        sum += took.count();
        ++saves;
    }
    state.counters["save_ms"] = sum / saves;
    state.counters["slowest_save_ms"] = slowest;
    rt::ValueStore::Close();
}
BENCHMARK(AutosaveAtHome)->Unit(benchmark::kMillisecond)->Iterations(200);

} // namespace
