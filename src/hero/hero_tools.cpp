#include "hero/instrument_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"

#include <algorithm>

namespace game {
using namespace rt;

static bool NeedsTool(const std::vector<RequiredInstrument>& kinds) {
    return !kinds.empty() && kinds.front() != RequiredInstrument::None;
}

const Instrument* PlayerMainCharacterController::FindInstrument(RequiredInstrument kind) const {
    const auto found = std::ranges::find(Instruments, kind, &Instrument::RInstrument);
    return kind == RequiredInstrument::None || found == Instruments.end() ? nullptr : &*found;
}

// In the bag, else in the hand, else in the pocket.
static ItemPtr Carried(ItemName item) {
    if (ItemPtr found = InventoryManager::FindItemInventory(item))
        return found;
    const auto fits = [item](const ItemPtr& one) {
        return one && one->ID() == static_cast<std::uint32_t>(item);
    };
    if (ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon); fits(held))
        return held;
    ItemPtr pocket = InventoryManager::GetCurrentSkillbarItem();
    return fits(pocket) ? pocket : nullptr;
}

bool PlayerMainCharacterController::CanInteract(IInteractable& interactable,
                                                RequiredInstrument& usingInstrument) const {
    const auto& kinds = interactable.GetRequiredInstruments();
    return !NeedsTool(kinds) || CheckInteractionWithInstruments(kinds, usingInstrument);
}

bool PlayerMainCharacterController::CanInteract(IInteractable& interactable) {
    interactionCheckInstrument = RequiredInstrument::None;
    return CanInteract(interactable, interactionCheckInstrument);
}

bool PlayerMainCharacterController::CheckInteractionWithInstruments(
    const std::vector<RequiredInstrument>& intruments, RequiredInstrument& usingInstrument) const {
    usingInstrument = RequiredInstrument::None;
    for (const RequiredInstrument kind : intruments)
        if (const Instrument* tool = FindInstrument(kind); tool && Carried(tool->InstrumentBase)) {
            usingInstrument = kind;
            return true;
        }
    return false;
}

bool PlayerMainCharacterController::LooseInteractionDurability(IInteractable& interactable) {
    return WearTool(interactable.GetRequiredInstruments(), interactable.GetInstrumentDurabilityChange());
}

bool PlayerMainCharacterController::WearTool(const std::vector<RequiredInstrument>& kinds, int amount) {
    if (!NeedsTool(kinds))
        return false;
    for (const RequiredInstrument kind : kinds) {
        const Instrument* tool = FindInstrument(kind);
        const ItemPtr item = tool ? Carried(tool->InstrumentBase) : nullptr;
        if (!item)
            continue;
        item->ChangeDurability(-amount);
        const bool broken = !item->itemCollection || item->DurabilityPercentage() <= 0;
        if (!broken && item == InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon))
            UpdateWeaponUI();
        return broken;
    }
    return true; // it is gone already
}

void PlayerMainCharacterController::PlayInstrumentEffect() {
    if (!interactionObject || !CanInteract(*interactionObject))
        return;
    if (const Instrument* tool = FindInstrument(interactionCheckInstrument); tool && tool->InstrumentObject)
        if (auto* effects = tool->InstrumentObject->Get<InstrumentController>())
            effects->EmmitParticles();
}

void PlayerMainCharacterController::ShowTool(RequiredInstrument kind) {
    HideInteractionItems();
    const Instrument* tool = FindInstrument(kind);
    if (!tool)
        return;
    ShowWeapon(false);
    if (tool->InstrumentObject)
        tool->InstrumentObject->SetActive(true);
}

void PlayerMainCharacterController::HideInteractionItems() {
    for (const Instrument& tool : Instruments) {
        if (!tool.InstrumentObject)
            continue;
        if (tool.RInstrument == RequiredInstrument::FlameCutter && tool.InstrumentObject->Active())
            tool.InstrumentObject->SendMessage("StopAnimation", {}, false);
        tool.InstrumentObject->SetActive(false);
    }
}

bool PlayerMainCharacterController::HoldsTool() const {
    return std::ranges::any_of(Instruments, [](const Instrument& tool) {
        return tool.InstrumentObject && tool.InstrumentObject->Active();
    });
}

void PlayerMainCharacterController::ShowWeapon(bool shown) {
    if (currentWeaponGO)
        currentWeaponGO->SetActive(shown);
}

} // namespace game
