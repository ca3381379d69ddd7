/*
 * Lets the player fill the frame of a machine with parts and turns it into the finished machine.
 * Opening the window copies the needed parts of the finished blueprint into a list, from which the
 * cells, the text of missing parts and the button are all worked out. The button empties the cells
 * and sends an event without arguments; of the frames that listen, the one whose window is open
 * acts on it. The window must therefore still hold its trigger while the event is sent, and is
 * closed afterwards.
 */
#include "building/mechanism.hpp"

#include "building/building_assistant.hpp"
#include "building/placement.hpp"
#include "core/event_manager.hpp"
#include "core/news.hpp"
#include "inventory/slot_variants.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MechanismTrigger)
REGISTER_COMPONENT(MechanismUI)

// --- the machine

void MechanismTrigger::OnEnable() {
    EventManager::StartListening<&MechanismTrigger::MechanismFinished>(Events::MechanismFinished, *this);
}
void MechanismTrigger::OnDisable() {
    EventManager::StopListening<&MechanismTrigger::MechanismFinished>(Events::MechanismFinished, *this);
    CraftingLayoutTrigger::OnDisable();
}

CraftingWindowLayoutUI* MechanismTrigger::GridWindow() const {
    return MechanismUI::Instance.Get();
}

const CraftingBlueprint* MechanismTrigger::mechanismBlueprint() const {
    const auto* built = object->GetInChildren<BuildingController>(true);
    const CraftingBlueprint* frame =
        built && built->buildingItem ? built->buildingItem->BuildingInventoryItem() : nullptr;
    // The frame has a blueprint of its own; the finished machine's is found through it. Null comes
    // back without a building, without its blueprint, or without a finished counterpart.
    return frame ? GetAssembledMechanismBleprint(*frame) : nullptr;
}

void MechanismTrigger::MechanismFinished() {
    const CraftingBlueprint* made = mechanismBlueprint();
    if (!made || !MechanismUI::Instance || MechanismUI::Instance->Trigger() != this)
        return; // another one is complete
    Assembled(*made);
    // The controller and its item aren't tested again: a blueprint was found above, and that needs
    // both.
    if (BuildingAssistant::Instance)
        BuildingAssistant::Instance->SaveAssembledFurniture(
            *object->GetInChildren<BuildingController>(true)->buildingItem);
    constexpr int radio = 169;
    if (const auto hope = Locale::Text("Radio_Popup/HopeHearSomeone"); made->_ID == radio && hope)
        News::Urgent(*hope);
}

// --- the window

void MechanismUI::OnCreate() {
    // The first window keeps Instance, while SlotWindows::mechanism goes to the latest one
    // created.
    if (!Instance)
        Instance = this;
    SlotWindows::mechanism = this;
}

void MechanismUI::UseWithTrigger(CraftingLayoutTrigger& trigger) {
    // Cleared first, so a trigger without a machine leaves an empty list, with which CanCraft
    // refuses.
    wanted_.clear();
    if (const auto* machine = dynamic_cast<const MechanismTrigger*>(&trigger))
        if (const CraftingBlueprint* made = machine->mechanismBlueprint()) {
            // The running number is the part's place in the list, and RepaintLayout uses it as the
            // slot's index: the first part gets cell 0, the second cell 1.
            for (const ItemAmountRow& part : made->requiredItems)
                wanted_.push_back({static_cast<std::uint32_t>(wanted_.size()), part.item,
                                   static_cast<std::uint32_t>(part.amount),
                                   ItemManager::database()[part.item].icon});
            const ItemDefinition& result = ItemManager::database()[made->resultItems.front().item];
            mechanismIcon->sprite = result.icon;
            mechanismTitle->SetText(result.nameLocalize());
        }
    // The list has to be complete before this call, as the base class reads it through
    // currentBlueprintItems.
    CraftingWindowLayoutUI::UseWithTrigger(trigger);
    RepaintLayout();
}

void MechanismUI::RepaintLayout() {
    std::string missing;
    for (const auto& slot : grid->Slots()) {
        const bool used = slot->index < wanted_.size();
        slot->object->SetActive(used);
        auto* cell = dynamic_cast<ItemCollectionSlotTrader*>(slot.Get());
        if (!used || !cell)
            continue;
        const CurrentBlueprintItems& part = wanted_[slot->index];
        const ItemPtr there = cell->item();
        const bool full = there && there->currentStackSize >= part.amount;
        // With 10 wanted and 4 there, the cell shows 10 and the text asks for 6. The subtraction
        // is unsigned but can't wrap, because it is done only while the stack is too small.
        if (!full)
            missing += (missing.empty() ? "" : ", ") + ItemManager::database()[part.ID].nameLocalize() +
                       "\u00a0" + std::to_string(part.amount - (there ? there->currentStackSize : 0));
        cell->iconInfo->sprite = part.icon;
        cell->amountInfo = std::to_string(part.amount);
        cell->Repaint();
        cell->icon->colour.a = full ? 1 : 0.6f;
        cell->amountText->colour = full ? itemsAvailableColor : itemsNotAvailableColor;
    }
    missingParts->SetText(
        missing.empty() ? "" : Locale::Fill(Locale::TextOr("Building_Popup/PutIn", ""), "things", missing));
    blueprintCraftButton->SetInteractable(CanCraft());
}

bool MechanismUI::CanCraft() const {
    // The test for an empty list is needed, since all_of is true for an empty range.
    return Trigger() && !wanted_.empty() && std::ranges::all_of(wanted_, [this](const auto& part) {
               return Trigger()->Materials().GetItemCount(part.ID) >= part.amount;
           });
}

void MechanismUI::OnCraftButtonClicked() {
    if (!CanCraft())
        return;
    // Older games let whole stacks in: what is left of them comes back.
    ItemCollectionBase& cells = Trigger()->Materials();
    std::vector<ItemAmountRow> left;
    for (const CurrentBlueprintItems& part : wanted_)
        if (const std::uint32_t there = cells.GetItemCount(part.ID); there > part.amount)
            left.push_back({part.ID, there - part.amount});
    // The surplus is handed back before the cells are cleared: with 15 there and 10 wanted, 5 go
    // to the inventory. If that fails, the cells are left as they were and nothing is used up.
    if (!left.empty() && !InventoryManager::AddItems(RowsToItems(left, true)))
        return; // it told why
    cells.Clear();
    EventManager::TriggerEvent(Events::MechanismFinished);
    CloseByItself(*window);
}

} // namespace game
