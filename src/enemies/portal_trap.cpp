/*
 * Lets out SpawnCount creatures one after another once EnableTrap is called. Release is the loop;
 * it waits on IsFree, which OnTriggerExit answers through spawnFree when an enemy leaves the
 * volume. AddCard stands apart from this and only puts an item into an enemy's container.
 */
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
    // Without a controller the count is 0 and the routine ends at once. Only a creature really
    // made lowers it: a failed try leaves spawnedMonster null, which IsFree takes as free, so the
    // next try follows half a second later.
    for (int left = SpawnController ? SpawnCount : 0; left > 0;) {
        while (!IsFree())
            co_await EndOfFrame{};
        spawnedMonster = SpawnController->SpawnRandomMonster();
        if (spawnedMonster) { // else the last one is still too near
            spawnedMonster->Add<CapsuleCollider>().trigger = true;
            if (auto* saver = spawnedMonster->Get<SaverLoaderObjectBase>())
                saver->notSave = true;
            if (auto* movement = spawnedMonster->Get<EnemyMovementController>()) {
                movement->Target = Player;
                movement->isHunting = true;
            }
            // Shuts the way until OnTriggerExit opens it again.
            spawnFree = false;
            --left;
        }
        co_await Seconds{0.5f};
    }
}

bool PortalTrap::IsFree() const {
    // A creature that was killed or destroyed inside never leaves the volume; without this test
    // the loop would wait for it for good.
    const auto* last = spawnedMonster ? spawnedMonster->Get<BaseMovementController>() : nullptr;
    return spawnFree || !last || last->State == CharacterState::Dead;
}

void PortalTrap::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Enemy")
        spawnFree = true;
}

void PortalTrap::AddCard(LootCharacterController& enemy, ItemName item) {
    // Searches below the container, and does nothing if the enemy has none.
    if (auto* box = enemy.LootContainer ? enemy.LootContainer->GetInChildren<BoxTrigger>(true) : nullptr)
        box->AddItem(item);
}

} // namespace game
