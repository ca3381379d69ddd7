// How an infected dies, what follows from it, and how its body is found on a later visit.
#include "analytics/analytics_manager.hpp"
#include "characters/player_main_character_controller.hpp"
#include "core/game_manager.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hud/map_marker.hpp"
#include "hud/status.hpp"
#include "inventory/box_contents.hpp"
#include "quests/mia_quests.hpp"
#include "quests/quest.hpp"
#include "quests/tutorial4_bunker_starting.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

void EnemyCharacterController::Report(const char* outcome) const {
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->Fight(LocalizationNameKey, TotalDealtDamage, TotalDealtPassedDamage,
                                          outcome);
}

// Nobody aims at it, walks round it or is stopped by it.
void EnemyCharacterController::LeaveBody() {
    object->SetTag("Untagged");
    if (ResourceController* marker = GetResourceController())
        marker->SetOff();
    if (navAgent)
        navAgent->SetEnabled(false);
    for (Collider* collider : object->GetAll<Collider>())
        collider->SetEnabled(false);
}

void EnemyCharacterController::Die() {
    if (movementController->State == CharacterState::Dead)
        return; // two blows at once
    Health = 0;
    movementController->Die();
    LeaveBody();
    if (auto* marker = object->Get<MapMarker>())
        marker->hide();
    if (auto* loot = LootContainer ? LootContainer->Get<MonsterLootObject>() : nullptr)
        loot->EnableLoot();
    if (GameManager::Instance)
        GameManager::Instance->AddExperience(Experience);
    object->SendMessage("EnableRagdoll", {}, false);
    object->SendMessage("DeleteRagdollPhysic", 5.f, false);
    Report("Victory");
    if (Quest::Instance)
        Quest::Instance->RaiderQuestKillFinish(LocalizationNameKey);
    if (MiaQuests::Instance)
        MiaQuests::Instance->MiaQuestKillFinish(LocalizationNameKey);
    object->SendMessage("PlayDie", {}, false);
    if (Status::Instance)
        Status::Instance->AddZombyMessage(Locale::TextOr("EventShowMessage/Message_GoToHell", ""));
    OnDeathEvent();
    if (Tutorial4BunkerStarting::Instance)
        Tutorial4BunkerStarting::Instance->EnemyDied();
}

void EnemyCharacterController::ActivateHowLootContainer() {
    SetEnabled(false);
    LeaveBody();
    if (LootContainer)
        LootContainer->SetActive(true);
    if (deathAnimator && animator)
        animator->SetController(deathAnimator.name);
    if (navObstacle)
        navObstacle->SetEnabled(false);
    Destroy(movementController.Get());
    Destroy(GetResourceController());
    Destroy(object->Get<MapMarker>());
}

} // namespace game
