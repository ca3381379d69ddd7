// His death, the corpse that holds all he carried, and the two ways back.
#include "core/cloud_save_controller.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/offers_condition.hpp"
#include "core/player_death.hpp"
#include "core/saving.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_arrival.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/where_he_wakes.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>

namespace game {
using namespace rt;

void PlayerMainCharacterController::Die() {
    if (IsDead())
        return;
    {
        // Else a kill would leave his things in his bag and in the corpse, or in neither.
        const PlayerPrefsExtend::OneCommit together;
        kDieCounts.Set(kDieCounts.Get() + 1);
        OffersCondition::SetChargeUnshackled(OffersCondition::ChargeUnshackled() + 1);
        Work().DeselectAllObjects();
        if (AutoPlay().AutoFlag())
            AutoPlay().End("Death", "");
        DropAll();
        Health = 0;
        Movement().SetDead(true);
        if (GameManager* hub = GameManager::Instance.Get())
            TellHub(*hub);
        Game::HidingInventoryWindows(); // what lies open goes back to its box first
        SaveCorpse();
        HeroFell(object->transform.Position());
        AfterDeath::Save();
    }
    CallLater("DeathPopup", 2.5f);
    object->SendMessage("EnableRagdoll", {}, false);
    if (navAgent)
        navAgent->priority = 0;
    CloudSaveController::SaveGame(true);
    OnDeathEvent();
}

void PlayerMainCharacterController::TellHub(GameManager& hub) {
    if (hub.CollectDeadsData == 1)
        hub.SetDeadTime(DeviceNow());
    hub.SaveHP(0, true);
}

// Nothing of what he was doing may go on while he is dead or when he is back.
void PlayerMainCharacterController::DropAll() {
    PlayerMovementController& movement = Movement();
    StopAll();
    CancelCalls();
    EndBuilding();
    object->Get<HeroArrival>()->Break();
    movement.Stop();
    movement.SetWeapon(movement.currentWeaponType.FirstType, movement.currentWeaponType.SecondType, false);
    if (!animator)
        return;
    animator->speed = 1;
    animator->SetTrigger("InstantSwitchTrigger");
}

void PlayerMainCharacterController::DeathPopup() {
    if (!IsDead())
        return;
    if (const LocationSettings* place = LocationSettings::Instance.Get()) {
        auto* corpse = object->GetInChildren<BoxTrigger>(true);
        const Vec3 fell = corpse ? corpse->object->transform.Position() : Vec3(0);
        PlaceAt(WhereHeWakes(*place, object->transform.Position()), nullptr); // beside what he fell on
        if (corpse) // should he go home, his things wait there
            corpse->object->transform.SetPosition(fell);
    }
    AfterDeath::Choose();
}

// --- the corpse

ItemPtr PlayerMainCharacterController::CreateItemToSaveCorps(const InventoryItemBase& item) const {
    return item.Copy();
}

void PlayerMainCharacterController::SaveCorpse() {
    auto* box = object->GetInChildren<BoxTrigger>(true);
    if (!box)
        return;
    ItemList carried; // what he wore comes first: so it is put on again
    for (const EquipmentName slot : {EquipmentName::Bag, EquipmentName::Weapon, EquipmentName::Head,
                                     EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots})
        carried.push_back(InventoryManager::GetCurrentEquippableItem(slot));
    std::ranges::copy(InventoryManager::GetSkillbarItems(), std::back_inserter(carried));
    std::ranges::copy(InventoryManager::GetItemInventory(), std::back_inserter(carried));
    ItemList copies;
    for (const ItemPtr& item : carried)
        if (item)
            copies.push_back(CreateItemToSaveCorps(*item));
    box->firstCheck = !copies.empty();
    box->SetItems(std::move(copies)); // none: nor those of an earlier death
    box->SetUniqueName(std::string(kHisBody) + ObjectSaverLoader::NewSuffix());
    box->object->transform.SetPosition(object->transform.Position());
    box->object->SetActive(true);
}

// --- the ways back

void PlayerMainCharacterController::StandUp() {
    CancelCalls("DeathPopup");
    Movement().SetDead(false);
    for (const BoxTrigger* box : object->GetAllInChildren<BoxTrigger>(true))
        box->object->SetActive(false);
    object->SendMessage("DisableRagdoll", {}, false);
    if (animator)
        animator->Play("GetUp");
    if (navAgent)
        navAgent->priority = 50;
}

void PlayerMainCharacterController::Reanimate() {
    GameManager* hub = GameManager::Instance.Get();
    if (!IsDead())
        return;
    if (hub)
        hub->Recover();
    SetStartHealth();
    kDie.Set(false);
    OffersCondition::SetChargeUnshackled(OffersCondition::ChargeUnshackled() - 1);
    StandUp();
    if (PlayerState::Reanimator() == 0)
        OffersCondition::SetIsUseRodaReanimator(true);
    PlayerPrefsExtend::Save();
    AfterDeath::Revived();
    CloudSaveController::SaveGame(true);
}

void PlayerMainCharacterController::Ressurect() {
    StandUp();
    SetStartHealth();
    OffersCondition::OnPlayerRessurect();
}

} // namespace game
