// What quests and the first steps want to know of the player's things.
#include "inventory/box_trigger.hpp"
#include "inventory/consumable_inventory_item.hpp"
#include "inventory/item_collection_slot.hpp"
#include "inventory/promised.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/still_needed.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "runtime/interface/rect.hpp"

namespace game {

namespace {

// Without an errand book nothing is wanted.
const bool wantedThings = BoxTrigger::IsWanted.Answer(
    [](ItemName item) { return Quest::Instance && Quest::Instance->IsFoundQuestItem(item); });

// Adds up what three sources claim of one item. If the story step takes 2, one errand asks for it
// and a running raider task wants 3, the answer is 2 + 1 + 3 = 6.
const bool promisedThings = Promised::Count.Answer([](ItemName item) {
    std::uint32_t count = 0;
    // The step may be null even when the story exists, and it claims materials only while its
    // status is Agree.
    if (const MiaQuest* step = MiaQuests::Instance ? MiaQuests::Instance->CurrentQuest() : nullptr;
        step && step->status == MiaQuestStatus::Agree)
        count += MaterialsFor(*step)[item];
    // The comparison is added as 0 or 1, so each matching errand claims one piece, while a raider
    // task below claims its whole count.
    if (Quest::Instance)
        for (const Task& errand : Quest::Instance->book.taskList)
            count += errand.status == QuestStatus::TakeItem && errand.item.index == item;
    if (RaiderQuests::Instance)
        for (const Task& task : RaiderQuests::Instance->book.taskList)
            if (task.type == QuestType::TakeItem && task.Running() && task.item.index == item)
                count += static_cast<std::uint32_t>(task.count);
    return count;
});

// The box's own name is what identifies the step here, so no type is given.
const int searched = BoxTrigger::Closed.Add([](const BoxTrigger& box) {
    if (MiaQuests::Instance)
        MiaQuests::Instance->CloseQuest(box._uniqueName, MiaQuestType::None);
});

const int choices = ItemCollectionSlot::Chosen.Add([](const InventoryItemBase& item) {
    if (Tutorial4BunkerStarting::Instance)
        Tutorial4BunkerStarting::Instance->ClickOnItem(item.ID());
});

const int uses = ItemCollectionSlot::UsePressed.Add([](const InventoryItemBase&) {
    if (Tutorial4BunkerStarting::Instance)
        Tutorial4BunkerStarting::Instance->ClickOnUse();
});

// Only the category "Heal" counts as medicine; other things consumed are passed over.
const int medicines = ConsumableInventoryItem::Consumed.Add([](const InventoryItemBase& item) {
    if (Tutorial4BunkerStarting::Instance && item.categoryName() == "Heal")
        Tutorial4BunkerStarting::Instance->TakeMedecine();
});

} // namespace

} // namespace game
