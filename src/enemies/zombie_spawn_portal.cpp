/*
 * Releases the monsters of SpawnPoint when the player enters the trigger, held to one time by
 * isSpawned and the stored kSpawnMutant behind it.
 */
#include "enemies/zombie_spawn_portal.hpp"

#include "core/stored_value.hpp"
#include "enemies/spawn_controller.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

constexpr StoredValue<bool> kSpawnMutant{"SpawnMutant"};

REGISTER_COMPONENT(ZombieSpawnPortal)

void ZombieSpawnPortal::OnEnable() {
    isSpawned = kSpawnMutant.Get();
}

// Does not ask isSpawned: called directly, it spawns again.
void ZombieSpawnPortal::PowerUp() {
    if (auto* spawner = SpawnPoint ? SpawnPoint->Get<SpawnController>() : nullptr)
        spawner->SpawnMonsters();
}

void ZombieSpawnPortal::OnTriggerEnter(Collider& other) {
    if (isSpawned || other.object->Tag() != "Player")
        return;
    PowerUp();
    isSpawned = true;
    kSpawnMutant.Set(true); // at once: the next save keeps those who came
}

} // namespace game
