// How an infected dies, and what follows from it.
#include "characters/dismember_enemy_controller.hpp"
#include "characters/falling_object.hpp"
#include "core/player_state.hpp"
#include "enemies/enemy_audio_controller.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_model.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "inventory/monster_loot_object.hpp"

namespace game {
using namespace rt;

// Both totals start at zero when the mover spots the hero, so they cover the fight since then.
void EnemyCharacterController::Report(const char* outcome) const {
    Fought({LocalizationNameKey, TotalDealtDamage, TotalDealtPassedDamage, outcome});
}

void EnemyCharacterController::Die() {
    if (movementController->State == CharacterState::Dead)
        return; // two blows at once
    // Drops what the last blow took too much: 5 health less 8 would leave -3.
    Health = 0;
    // Sets State to Dead, which the test above relies on, so it stands before all that could lead
    // back here.
    movementController->Die();
    LeaveBody();
    if (auto* loot = LootContainer ? LootContainer->Get<MonsterLootObject>() : nullptr)
        loot->EnableLoot();
    // Experience needs the last blow to be the hero's; the reports below go out whoever killed it.
    if (PlayerState::Instance && struckByHero)
        PlayerState::Instance->AddExperience(Experience);
    GoLimp();
    Report("Victory");
    if (enemyAudioController)
        enemyAudioController->PlayDie();
    if (auto* body = object->Get<FallingObject>())
        body->Activate();
    OnDeathEvent();
    Killed({LocalizationNameKey, true, object->transform.Position()});
}

// Makes it a body with loot without going through Die, so this code gives no experience and no
// victory. The limbs follow from the damage it had taken.
void EnemyCharacterController::ActivateHowLootContainer() {
    if (auto* limbs = object->Get<DismemberEnemyController>()) {
        limbs->DismemberPartsFromLoot(TakenDamageFromHit, StartHealth);
        limbs->DismemberPartsActiveOnDie();
    }
    LootCharacterController::ActivateHowLootContainer();
    Destroy(object->Get<EnemyAudioController>());
    // It draws a new material whenever it is enabled, which would change the look of the body.
    Destroy(object->Get<RandomEnemyMaterial>());
}

} // namespace game
