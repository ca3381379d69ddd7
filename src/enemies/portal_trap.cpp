#include "enemies/portal_trap.hpp"

#include "enemies/enemy_movement_controller.hpp"
#include "enemies/loot_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/player.hpp"
#include "runtime/physics/physics.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(PortalTrap)

void PortalTrap::EnableTrap() {
    isSpawn = true;
    StartRoutine(Release());
    if (PortalEffect)
        PortalEffect->SetActive(true);
}

Routine PortalTrap::Release() {
    for (int count = 0; count < SpawnCount; ++count) {
        while (!spawnFree)
            co_await EndOfFrame{};
        spawnedMonster = SpawnController ? SpawnController->SpawnRandomMonster() : nullptr;
        if (spawnedMonster) {
            spawnedMonster->Add<CapsuleCollider>().trigger = true;
            if (auto* saver = spawnedMonster->Get<SaverLoaderObjectBase>())
                saver->notSave = true;
            if (auto* movement = spawnedMonster->Get<EnemyMovementController>()) {
                movement->Target = Player;
                movement->isHunting = true;
            }
        }
        spawnFree = false;
        co_await Seconds{0.1f};
    }
}

void PortalTrap::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Enemy")
        spawnFree = true;
}

void PortalTrap::AddCard(LootCharacterController& enemy, int item) {
    if (auto* box = enemy.LootContainer ? enemy.LootContainer->GetInChildren<BoxTrigger>(true) : nullptr)
        box->AddItem(item);
}

} // namespace game
