/*
 * Shows what a broken object needs for its repair, and takes the materials when the player agrees.
 * RepairTrigger::Asked brings the object and the recipe's number to Show, which looks up the
 * recipe and picks the texts. While the window is shown, OnLateUpdate renews the counts and the
 * button each frame, so a change in the inventory needs no signal of its own. Repair asks
 * CanRepair once more before it takes anything.
 */
#include "crafting/repair_ui.hpp"

#include "core/saving.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/recipe_item.hpp"
#include "items/inventory_manager.hpp"
#include "locations/doors/repair_trigger.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {

REGISTER_COMPONENT(RepairUI)

void RepairUI::OnCreate() {
    if (!Instance)
        Instance = this;
    RepairTrigger::Asked.Add(*this, [this](IInteractable& broken, int recipe) {
        // Each RepairUI listens, but only the first one created answers, so one request does not
        // open two windows.
        if (Instance == this)
            Show(broken, recipe);
    });
}

void RepairUI::Show(IInteractable& broken, int blueprintID) {
    const auto& repairs = InventoryManager::GetBlueprints(BlueprintCategory::Repair);
    const auto found = std::ranges::find_if(repairs, [&](const CraftingBlueprint& repair) {
        return repair.playerLearnedBlueprint && repair._ID == blueprintID;
    });
    // Points into the list from GetBlueprints, which must therefore outlive the use of it here.
    // Null when the recipe is unknown or not learned: the window opens all the same, with no rows
    // and the button off.
    currentBlueprint_ = found == repairs.end() ? nullptr : &*found;
    interactable_ = broken;
    const auto* station = ObjectOf(broken).Get<CraftingLayout>();
    const auto* trigger = ObjectOf(broken).Get<RepairTrigger>();
    // With about set to Door, the terms are Repair/Door for the title, Repair/Door_Does for the
    // promise and Repair/Door_Command for the button.
    const std::string about = trigger && !trigger->about.empty() ? "Repair/" + trigger->about : "";
    if (title)
        title->SetTerm(about.empty() ? "Crafting_Popup/Broken" : about);
    // Comes after SetTerm, since a station's own name is to replace the general title.
    if (title && station)
        title->object->Get<rt::Text>()->SetText(station->Category().nameLocalize());
    if (promise)
        promise->SetTerm(about.empty() ? "Repair/Works" : about + "_Does");
    if (command)
        command->SetTerm(rt::Locale::Text(about + "_Command") ? about + "_Command" : "Crafting_Popup/Repair");
    window->Show();
}

bool RepairUI::CanRepair() const {
    return interactable_ && currentBlueprint_ &&
           std::ranges::all_of(currentBlueprint_->requiredItems, [](const ItemAmountRow& needed) {
               return InventoryManager::GetItemCount(needed.item) >= needed.amount;
           });
}

void RepairUI::Repair() {
    if (!CanRepair())
        return;
    // Lives to the end of the function, so it spans the removals, Repaired and Save.
    const PlayerPrefsExtend::OneCommit together; // the bench and what it cost
    for (const ItemAmountRow& needed : currentBlueprint_->requiredItems)
        InventoryManager::RemoveItem(needed.item, needed.amount);
    interactable_->Repaired();
    rt::CloseByItself(*window);
    PlayerPrefsExtend::Save();
}

void RepairUI::OnLateUpdate() {
    if (!window->shown)
        return;
    std::size_t items = 0;
    if (currentBlueprint_)
        for (const ItemAmountRow& needed : currentBlueprint_->requiredItems) {
            const std::uint32_t held = InventoryManager::GetItemCount(needed.item);
            // The rows count up from 0 in each frame and reuse the same cells. With 3 held of 5 a
            // cell reads 3/5 in the colour for too few.
            Row(*needs, *needItem, items++)
                .Get<RecipeItem>()
                ->Show(needed.item, fmt::format("{}/{}", held, needed.amount), held >= needed.amount);
        }
    HideRows(*needs, items);
    repairButton->SetInteractable(CanRepair());
}

} // namespace game
