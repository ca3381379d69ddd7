/*
 * Runs the window in which a kit is spent on a chosen item. A chosen kit arrives through
 * RepairKitChosen, Open fills the list with candidates, and touches on the slots change
 * currentItem_. Changes of the choice or of the item end in RepaintLayout, which derives the
 * marks, texts and button anew from currentItem_ and repairItem_. The rules of the repair itself
 * stay in RepairKit.
 */
#include "crafting/repair_kit_ui.hpp"

#include "crafting/repair_kit.hpp"
#include "inventory/slot_variants.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/math.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RepairKitUI)

void RepairKitUI::OnCreate() {
    ItemCollectionSlot::RepairKitChosen.Add(*this, [this](const ItemPtr& kit) { Open(kit); });
    // Lets go of both items, so that a late call of Repair finds nulls and changes nothing.
    window->hiddenEvent.Add(*this, [this] { repairItem_ = currentItem_ = nullptr; });
}

void RepairKitUI::Open(const ItemPtr& kit) {
    repairItem_ = kit;
    // Cleared before the list is filled, because AddItem chooses the first item it gets when
    // nothing is chosen.
    currentItem_ = nullptr;
    repairKitCollection->collection->SetItems({kit});
    items->collection->SetItems({});
    for (const ItemPtr& item : RepairKit::Candidates(*kit))
        AddItem(item);
    window->Show();
    RepaintLayout();
}

void RepairKitUI::AddItem(const ItemPtr& item) {
    ItemCollectionBase& listed = *items->collection;
    listed.AddSlots(1);
    listed.SetItem(listed.Size() - 1, item);
    if (!currentItem_)
        currentItem_ = item;
    // Slots are only listened to once: heard_ is not set back when the list is filled again, so a
    // touch does not run the same listener twice.
    for (; heard_ < items->Slots().size(); ++heard_) {
        auto* slot = dynamic_cast<ItemCollectionSlotStatic*>(items->Slots()[heard_].Get());
        slot->button->onClick.listeners.Add(*this, [this, slot] {
            // Asks the slot at the time of the touch, so one listener serves whatever item lies
            // there later.
            currentItem_ = slot->item();
            RepaintLayout();
        });
    }
}

void RepairKitUI::OnLateUpdate() {
    // The repaint turns the button off, and the test for interactable then keeps this from
    // repeating in each frame.
    if (window->shown && currentItem_ && repairButton->interactable && !RepairKit::CanRepair(*currentItem_))
        RepaintLayout(); // it broke meanwhile
}

void RepairKitUI::Repair() {
    if (!RepairKit::Repair(currentItem_, repairItem_))
        return;
    AudioManager::AudioPlayOneShot({{"repair"}});
    // A kit without a collection has been used up, so its picture goes too. While some are left,
    // the window stays ready for the next repair.
    if (!repairItem_->itemCollection)
        repairKitCollection->collection->SetItems({nullptr});
    RepaintLayout();
}

void RepairKitUI::RepaintLayout() {
    for (const ItemCollectionView* view : {items.Get(), repairKitCollection.Get()})
        for (const auto& slot : view->Slots()) {
            slot->Repaint();
            if (Object* mark = slot->object->FindPath("Selected"))
                mark->SetActive(slot->item() && slot->item() == currentItem_);
        }
    const bool can = currentItem_ && RepairKit::CanRepair(*currentItem_);
    repairItemName->SetText(currentItem_ ? currentItem_->nameLocalize()
                                         : Locale::TextOr("RepairKit_Popup/Nothing", "Nothing to repair"));
    repaireItemIcon->object->SetActive(static_cast<bool>(currentItem_));
    if (currentItem_)
        repaireItemIcon->sprite = currentItem_->definition.icon;

    std::string restores, costs;
    if (can) {
        // The gain in percent of the full life: 90 after the repair and a DurabilityPercentage of
        // 0.25 now give +65%.
        const float gain = static_cast<float>(RepairKit::LifeAfter(*currentItem_)) -
                           100 * currentItem_->DurabilityPercentage();
        restores = Locale::Fill(Locale::TextOr("RepairKit_Popup/RepairRestore_Label", ""),
                                "restoreDurability", fmt::format("+{}%", RoundHalfEven(gain)));
        costs = Locale::Fill(Locale::TextOr("RepairKit_Popup/RepairLose_Label", ""), "CategoryName",
                             currentItem_->categoryNameLocalize());
        // The loss of all repairs so far with this one, not of this one alone: an item with repair
        // at 10 shows 20%.
        costs = Locale::Fill(std::move(costs), "loseDurability",
                             fmt::format("{}%", currentItem_->repair + RepairKit::incrementRepair));
    } else if (currentItem_) {
        restores = Locale::TextOr("RepairKit_Popup/NonRepair_Label", "");
        costs = Locale::TextOr("RepairKit_Popup/MaxDurability_Label", "");
    }
    restoreDescription->SetText(restores);
    loseDescription->SetText(costs);
    // The item may still be mendable when the last kit is gone, so the kit is asked about
    // separately.
    repairButton->SetInteractable(can && repairItem_ && repairItem_->itemCollection);
}

} // namespace game
