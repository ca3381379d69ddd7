#include "enemies/zombie_spawn_portal.hpp"

#include "core/player_prefs_x.hpp"
#include "enemies/spawn_controller.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ZombieSpawnPortal)

void ZombieSpawnPortal::OnEnable() {
    isSpawned = PlayerPrefsX::GetBool("SpawnMutant");
}

void ZombieSpawnPortal::OnDisable() {
    PlayerPrefsX::SetBool("SpawnMutant", isSpawned);
}

void ZombieSpawnPortal::PowerUp() {
    if (auto* spawner = SpawnPoint ? SpawnPoint->Get<SpawnController>() : nullptr)
        spawner->SpawnMonsters();
}

void ZombieSpawnPortal::OnTriggerEnter(Collider& other) {
    if (isSpawned || other.object->Tag() != "Player")
        return;
    PowerUp();
    isSpawned = true;
}

} // namespace game
