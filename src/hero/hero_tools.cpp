/*
 * Finds out which tool the hero can work with, shows it in his hand and wears it down. A thing
 * names the kinds of tool that fit; Instruments ties each kind to an item and a model, and the
 * item is then sought among what he carries. Checking, wearing and showing all go through Find, so
 * a kind without an entry there counts as one he does not have.
 */
#include "hero/hero_tools.hpp"

#include "hero/instrument_controller.hpp"
#include "hero/wear_down.hpp"
#include "items/inventory_manager.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(HeroTools)

// In the bag, else in the hand, else in a quick slot.
static ItemPtr Carries(ItemName item) {
    if (ItemPtr found = InventoryManager::FindItemInventory(item))
        return found;
    const auto fits = [item](const ItemPtr& one) { return one && one->ID() == item; };
    if (ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon); fits(held))
        return held;
    const auto quick = InventoryManager::GetSkillbarItems();
    const auto found = std::ranges::find_if(quick, fits);
    return found == quick.end() ? nullptr : *found;
}

const Instrument* HeroTools::Find(RequiredInstrument kind) const {
    const auto found = std::ranges::find(Instruments, kind, &Instrument::RInstrument);
    // None is refused even if an entry bears it. The pointer leads into Instruments and holds only
    // until that list changes.
    return kind == RequiredInstrument::None || found == Instruments.end() ? nullptr : &*found;
}

RequiredInstrument HeroTools::Carried(const Kinds& kinds) const {
    // The order of kinds is the order of preference: if he carries both the first and the second,
    // the first is used.
    for (const RequiredInstrument kind : kinds)
        if (const Instrument* tool = Find(kind); tool && Carries(tool->InstrumentBase))
            return kind;
    return RequiredInstrument::None;
}

bool HeroTools::CheckInteractionWithInstruments(const Kinds& instruments,
                                                RequiredInstrument& usingInstrument) const {
    usingInstrument = Carried(instruments);
    return usingInstrument != RequiredInstrument::None;
}

bool HeroTools::CanInteract(IInteractable& interactable, RequiredInstrument& usingInstrument) const {
    const Kinds& kinds = interactable.GetRequiredInstruments();
    // When no tool is needed, usingInstrument is not written, so the caller must give it a
    // starting value. When one is needed but missing, it becomes None.
    return !Needed(kinds) || CheckInteractionWithInstruments(kinds, usingInstrument);
}

bool HeroTools::Wear(const Kinds& kinds, int amount) const {
    if (!Needed(kinds))
        return false;
    const Instrument* tool = Find(Carried(kinds));
    if (!tool)
        return true; // it is gone already
    // Cannot be null, as Carried has just found it by the same lookup. The pointer is held through
    // the wear, so the item can still be asked afterwards whether it lies in no collection any
    // more or has nothing left.
    const ItemPtr item = Carries(tool->InstrumentBase);
    WearDown(*item, amount);
    return !item->itemCollection || item->DurabilityPercentage() <= 0;
}

void HeroTools::Show(RequiredInstrument kind, bool low) {
    // Clears away every other tool first, so at most one entry's model is shown.
    HideInteractionItems();
    const Instrument* tool = Find(kind);
    if (!tool || !tool->InstrumentObject)
        return;
    tool->InstrumentObject->SetActive(true);
    if (kind == RequiredInstrument::FlameCutter)
        tool->InstrumentObject->SendMessage(low ? "StartLowAnimation" : "StartAnimation", {}, false);
}

void HeroTools::HideInteractionItems() {
    for (const Instrument& tool : Instruments) {
        if (!tool.InstrumentObject)
            continue;
        // The flame cutter is told to stop while it is still active, and only if it was in use.
        if (tool.RInstrument == RequiredInstrument::FlameCutter && tool.InstrumentObject->Active())
            tool.InstrumentObject->SendMessage("StopAnimation", {}, false);
        tool.InstrumentObject->SetActive(false);
    }
}

bool HeroTools::Shown() const {
    return std::ranges::any_of(Instruments, [](const Instrument& tool) {
        return tool.InstrumentObject && tool.InstrumentObject->Active();
    });
}

void HeroTools::PlayEffect(RequiredInstrument kind, bool withSound) const {
    const Instrument* tool = Find(kind);
    // Null when the kind is unknown, has no model or the model has no controller; then there is
    // simply no effect.
    auto* effects =
        tool && tool->InstrumentObject ? tool->InstrumentObject->Get<InstrumentController>() : nullptr;
    if (!effects)
        return;
    effects->EmmitParticles();
    if (withSound)
        effects->PlayOnHitAudio();
}

} // namespace game
