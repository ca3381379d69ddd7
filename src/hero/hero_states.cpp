// What lasts: his lamps, sleep, building, healing, being unseen.
#include "core/first_steps.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// --- lamps

void PlayerMainCharacterController::FlashlightState(bool state, bool flashlightstate, float intensity) {
    // A worn item in the Body slot makes the spotlight 5/3 as strong: at intensity 0.6 it shines
    // at 1.0, without clothes at 0.6. The spotlight follows its own switch, state, while the
    // flashlight and its beams follow flashlightstate.
    if (HeroSpotlight) {
        const bool worn = InventoryManager::GetCurrentEquippableItem(EquipmentName::Body) != nullptr;
        HeroSpotlight->SetEnabled(state);
        HeroSpotlight->intensity = (worn ? 5.f : 3.f) / 3 * intensity;
    }
    if (!flashlight)
        return;
    flashlight->SetEnabled(flashlightstate);
    flashlight->intensity = 3 * intensity;
    for (const auto& beam : {Flash1, Flash2})
        if (beam)
            beam->SetActive(flashlightstate);
    // In his own bunker it would be lost among the first words of the game, and at dusk nobody sees it yet.
    constexpr float dark = 0.7f;
    // The exchange stands last, so the message is marked as shown only when all other conditions
    // hold; placed earlier, a call in daylight would use it up unseen.
    if (flashlightstate && intensity >= dark && !kFlagTutorial.Get() && !std::exchange(stateFlashSav_, true))
        News::Urgent(Locale::TextOr("EventShowMessage/Message_FlashlightWithGlasses", ""));
}

void PlayerMainCharacterController::LightingState(bool state) {
    if (Lighting)
        Lighting->SetEnabled(state);
}

// --- sleep

void PlayerMainCharacterController::StartSleep() {
    // IsArriving is set just as in SetSleeping, the two differ only in the trigger that the
    // animator gets. StopSleep clears it again, so each of them needs that call afterwards.
    IsArriving = true;
    animator->SetTrigger("StartSleep");
}
void PlayerMainCharacterController::SetSleeping() {
    IsArriving = true;
    animator->SetTrigger("SetSleeping");
}
void PlayerMainCharacterController::StopSleep() {
    IsArriving = false;
    animator->SetTrigger("StopSleep");
}

// --- building

void PlayerMainCharacterController::StartBuilding() {
    // Auto play and the walk to an enemy end first, so that neither sets him going again while the
    // routine waits for him to stand idle.
    AutoPlay().DisableAuto();
    Fight().StopMovingToEnemy();
    if (Movement().State == CharacterState::Moving) { // else he walks on, perhaps out of his base
        Work().StopMovingToInteractable();
        Movement().Stop();
    }
    Work().StopSearching(); // what he finds would open over the building window
    // A second call before EndBuilding replaces the waiting routine, so two never run side by
    // side.
    buildingRoutine_.Stop();
    buildingRoutine_ = StartRoutine(BuildingRoutine());
    isBuilding_ = true;
}

Routine PlayerMainCharacterController::BuildingRoutine() {
    // Blueprint, animation and hidden weapon wait until he is idle. If EndBuilding comes sooner,
    // it stops the routine here and none of them appears.
    while (Movement().State != CharacterState::Idle)
        co_await NextFrame{};
    // Sneak is a switch, so it is thrown only while he sneaks; otherwise it would make him start.
    if (Movement().isSneaking)
        Movement().Sneak();
    if (BuildingBlueprint)
        BuildingBlueprint->SetActive(true);
    animator->SetTrigger("BlueprintTrigger");
    animator->SetBool("Interacting", true);
    Weapon().Show(false);
}

void PlayerMainCharacterController::EndBuilding() {
    // Stopped before the rest is undone, or a routine still waiting would bring out the blueprint
    // after building has ended. Sneaking is not taken up again.
    buildingRoutine_.Stop();
    isBuilding_ = false;
    if (BuildingBlueprint)
        BuildingBlueprint->SetActive(false);
    animator->SetBool("Interacting", false);
    Weapon().Show(true);
}

// --- healing by a booster

void PlayerMainCharacterController::StatHealthRegeneratorChanged(float value) {
    // The old routine goes first whatever the new value is: 0 ends the healing, and a repeated 1
    // starts the wait anew in place of healing twice over.
    healthRegenRoutine_.Stop();
    if (value > 0.5f)
        healthRegenRoutine_ = StartRoutine(HealthRegen(5, 5));
}

Routine PlayerMainCharacterController::HealthRegen(int amount, float deltaTime) {
    for (;;) {
        // Frame times are added up until they pass deltaTime, so with the values 5 and 5 he gains
        // 5 HP each time more than 5 has gone by. When he is dead or there is no PlayerState, that
        // turn is skipped and the wait begins again.
        for (float timer = 0; timer <= deltaTime; timer += Time().delta)
            co_await NextFrame{};
        PlayerState* hub = PlayerState::Instance.Get();
        if (!hub || IsDead())
            continue;
        hub->SaveHP(hub->HP + static_cast<float>(amount), true);
    }
}

// --- unseen

void PlayerMainCharacterController::StatInvisibleGenomChanged(float value) {
    // The value is read as a switch with its threshold at 0.5. An unchanged state returns here,
    // which spares a walk over all his renderers.
    if (IsInvisibleGenomActive == (value > 0.5f))
        return;
    IsInvisibleGenomActive = value > 0.5f;
    ShowVisibility();
}

// Also what he holds and wears.
void PlayerMainCharacterController::ShowVisibility() {
    for (Renderer* part : object->GetAllInChildren<Renderer>(true))
        if (!dynamic_cast<SpriteRenderer*>(part))
            part->material = {IsInvisibleGenomActive ? "invisible" : ""};
}

} // namespace game
