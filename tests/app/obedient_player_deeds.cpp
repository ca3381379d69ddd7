// What he does where the guide has led him.
#include "app/obedient_player.hpp"
#include "building/anothers_wall_object.hpp"
#include "building/building_assistant.hpp"
#include "building/mechanism.hpp"
#include "core/skills_state.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/crafting_window_standard.hpp"
#include "crafting/repair_ui.hpp"
#include "crafting/transport_trigger.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_tools.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/grid_recipes.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/doors/door_pc_lock.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/resource_node.hpp"
#include "locations/town/shift_hero_position.hpp"
#include "quests/errands/quest.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/raiders/raider_ui.hpp"
#include "trade/deal.hpp"
#include "worldmap/location_exit.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// Does the deed itself once the guide has brought the player to a thing, a button or a partner.
// Use asks the object for its components in a fixed order, and the first that fits decides what
// happens; broken benches, plain finds and things to be struck are left for its end. What counts
// as progress goes through Done, which adds a deed and forgets the journeys in vain, while a path
// that returns without it leaves that count alone. Goods move by way of InventoryManager, and the
// lists in NextGoal say which of them matter to the story.
static std::uint32_t Held(ItemName item) {
    return InventoryManager::GetItemCount(item);
}

// Being named in one of the three lists is enough, whatever the amount. Things outside them may
// still go into the bag, but taking them is no deed.
static bool Wants(const NextGoal& goal, ItemName item) {
    return goal.lacking.contains(item) || goal.forRepair.contains(item) || goal.stored.contains(item);
}

// Copies go into the bag, and what it refuses stays in the box as the same object. Empty slots
// match neither branch and are dropped.
void ObedientPlayer::TakeFrom(BoxTrigger& box, const NextGoal& goal) {
    ItemList rest;
    // Read before it is cleared below: a box opened for the first time adds one, a known box adds
    // nothing.
    searched_ += box.firstCheck;
    for (const ItemPtr& item : box.items())
        if (item && !InventoryManager::AddItem(item->Copy()))
            rest.push_back(item);
        else if (item && Wants(goal, item->ID()))
            Done();
    // Search is given the box with only the leftovers in it, but with firstCheck still as it was
    // found.
    box.SetItems(rest);
    Search(box);
    box.firstCheck = false;
}

// Looks through the materials as well as the results. Only what RemoveItem reports as taken is
// given to him, and true tells WorkAt that this visit has had its use.
bool ObedientPlayer::TakeOut(CraftingLayoutTrigger& station, const NextGoal& goal) {
    bool any = false;
    for (const auto& [item, count] : goal.stored)
        for (ItemCollectionBase* all : {&station.Materials(), &station.Results()})
            if (const std::uint32_t taken = all->RemoveItem(item, count); taken > 0) {
                Give(item, taken);
                Done();
                any = true;
            }
    return any;
}

// The button named by the goal chooses between three deeds: placing a piece, emptying the mailbox,
// or making a recipe by hand.
void ObedientPlayer::Craft(const NextGoal& goal) {
    if (std::string_view(goal.button).ends_with("Build")) {
        const ItemName what = ToPlace(goal.step).value_or(ItemName::Furniture_Radio);
        // With nothing of the kind in the bag there is nothing to place, and no deed is counted.
        if (InventoryManager::RemoveItem(what, 1) == 0)
            return;
        Place(what);
        LookIntoTheBuildingWindow();
        return Done();
    }
    if (std::string_view(goal.button) == "OpenStore") { // and there his mailbox
        // From the last to the first, so that deleting stack i can't shift those still to be
        // looked at.
        for (int i = Mails::Count() - 1; i >= 0; --i)
            if (const Mails::Entry mail = Mails::At(i); Wants(goal, mail.item)) {
                Give(mail.item, static_cast<std::uint32_t>(mail.number));
                Mails::DeleteMailStack(i);
                Done();
            }
        return;
    }
    const CraftingBlueprint* recipe = goal.recipe;
    if (!recipe) // he may hold all, and it is counted once a second
        return Live(1.5f);
    // The point is added before the materials are counted, so he gets it even when he can't make
    // the thing yet.
    SkillsState::Instance->AddBlueprintPoints(recipe->_ID, 1);
    if (std::ranges::any_of(recipe->requiredItems,
                            [](const ItemAmountRow& row) { return Held(row.item) < row.amount; }))
        return;
    auto& list = *CraftingWindowStandard::Instance;
    list.window->Show();
    list.SetCraftingBlueprint(*recipe);
    list.OnCraftButtonClicked();
    // One second beyond the recipe's own time, so that a craft of 4 seconds has 5 to finish before
    // the window is hidden.
    Play(recipe->craftingTimeDuration + 1);
    list.window->Hide();
    Done();
}

void ObedientPlayer::Place(ItemName furniture) {
    BuildingAssistant& base = *BuildingAssistant::Instance;
    // Five pieces to a row, two cells apart, and rows three apart: piece 0 goes to (4, 8), piece 4
    // to (12, 8), and piece 5 begins the next row at (4, 11). The grid must have the cell, as the
    // result is used at once.
    const Cell cell = *base.model()->grid.Find(4 + 2 * (built_ % 5), 8 + 3 * (built_ / 5));
    ++built_;
    // The floor is added before the furniture, on the same cell.
    for (const std::string part : {"Building_Floor1", EnumName(furniture)})
        base.model()->AddItemToCollection({"", *InventoryManager::GetBuildingBlueprint(part), cell, 0});
    base.ResetBuildingContainer();
    base.DrawBuildedItems();
    Play(1);
}

void ObedientPlayer::WorkAt(CraftingLayout& station, const NextGoal& goal) { // it is done at once
    if (TakeOut(station, goal))
        return;
    const auto work = NextAtStation(goal.step);
    // A step without items yields an empty request, so front is never asked of an empty list.
    const ItemMiaQuest asked = goal.step.items.empty() ? ItemMiaQuest() : goal.step.items.front();
    const ItemName product = work ? work->item : asked.itemId;
    // Without work named by the guide he makes what is still missing: 10 asked and 4 counted leave
    // 6.
    const std::uint32_t count =
        work ? work->count : static_cast<std::uint32_t>(asked.count - asked.countFact);
    for (const CraftingBlueprint& recipe : station.Category().blueprints) {
        if (recipe.isFinding || recipe.resultItems.empty() || recipe.resultItems.front().item != product)
            continue;
        // Rounded up to whole batches: for 7 pieces at 3 a batch, (7 + 2) / 3 gives 3 batches, and
        // he receives 9.
        const std::uint32_t each = recipe.resultItems.front().amount, batches = (count + each - 1) / each;
        const auto has = [&](const CraftingBlueprintLayout& layout) { // of all fuels the one that he has
            return std::ranges::all_of(NeededCells(layout), [&](const auto& cell) {
                return Held(cell.item) >= cell.amount * batches;
            });
        };
        const auto layout = std::ranges::find_if(recipe.blueprintLayouts, has);
        // He must hold the cells of one layout for all batches together. Otherwise he makes
        // nothing, and no later recipe for the same product is tried.
        if (layout == recipe.blueprintLayouts.end())
            return;
        for (const NeededCell& cell : NeededCells(*layout))
            InventoryManager::RemoveItem(cell.item, cell.amount * batches);
        Give(product, each * batches);
        // Announced by hand, because the goods were exchanged in the bag without the station doing
        // any work.
        OnItemCrafted({station.Category(), recipe, product, each * batches, false});
        return Done();
    }
}

void ObedientPlayer::Assemble(MechanismTrigger& machine) {
    for (const ItemAmountRow& part : machine.mechanismBlueprint()->requiredItems)
        if (InventoryManager::RemoveItem(part.item, part.amount) < part.amount)
            return;
    // The machine is finished between Use and UnUse, while he is still at it.
    machine.Use();
    machine.MechanismFinished();
    machine.UnUse();
    Done();
}

void ObedientPlayer::TalkToRaiders() {
    TalkToTheBoss();
    // When they ask for their share, paying it is all that this talk does; errands and the raid
    // wait for another one.
    if (auto* share = FindFirst<RaiderUI>(); share && share->window->shown) {
        const auto slots = share->bag->Slots();
        const auto slot = std::ranges::find_if( // not a card: it is worth nothing to them
            slots, [](const auto& one) { return one->item() && one->item()->Coins() > 0; });
        share->Tapped(*(*slot)->object->template Get<ShopSlot>());
        Play(0.1f);
        return share->OnCraftButtonClicked();
    }
    // A proposed raid is not answered with Ok but with Agree, at the end.
    if (Status() != RaiderStatus::RaidProposed)
        RaiderDialog::Instance->Ok();
    QuestBook& book = RaiderQuests::Instance->book;
    for (const int i : book.Numbers())
        if (book[i].Running() && book[i].type == QuestType::TakeItem &&
            Held(book[i].item.index) >= static_cast<std::uint32_t>(book[i].count))
            RaiderQuests::Instance->RaiderQuestFinish(i, true);
    // Asked anew, since Ok and the errands handed in above may have changed the status.
    if (Status() == RaiderStatus::RaidProposed)
        RaiderDialog::Instance->Agree();
}

void ObedientPlayer::Talk(const NextGoal& goal) { // the guide only says to whom
    // Counted before the branches, so that the talk is a deed whichever of them returns.
    Done();
    if (goal.step.opens == ItemWindow::radio)
        return goal.step.type == MiaQuestType::FindPasswordBunker ? Do(goal.step) : AnswerTheirCall();
    if (goal.step.opens == ItemWindow::raider)
        return TalkToRaiders();
    if (goal.step.type == MiaQuestType::ExchangeWithTrader)
        return Do(goal.step);
    if (!Deal::Today("Quest").Trade()) {
        Quest::Instance->ChekQuestTask();
        Quest::Instance->Accept(Quest::Instance->Current().value_or(0));
    }
}

// The order of the questions matters, since one object may carry several of these components.
void ObedientPlayer::Use(Object& thing, const NextGoal& goal) {
    auto* bench = thing.Get<CraftObject>();
    auto* used = thing.Get<InteractionObject>();
    const auto* node = thing.Get<ResourceNode>();
    if (auto* exit = thing.Get<LocationExit>())
        return Leave(*exit);
    if (thing.Get<ShiftHeroPosition>())
        return Live(3); // till he is on the other floor
    if (auto* enemy = thing.Get<EnemyCharacterController>()) {
        enemy->Die();
        return Done();
    }
    if (auto* machine = thing.Get<MechanismTrigger>())
        return Assemble(*machine);
    if (auto* keypad = thing.Get<LockedDoorObject>())
        return keypad->onUnlock.Invoke();
    if (auto* gate = thing.Get<DoorPCLock>()) // its terminal wants a word
        return gate->OpenDoor();
    // A resource node that is also a box is not emptied here but struck further down.
    if (auto* box = thing.Get<BoxTrigger>(); box && !node)
        return TakeFrom(*box, goal);
    if (auto* vehicle = thing.Get<TransportTrigger>())
        return void(TakeOut(*vehicle, goal));
    if (goal.step.opens != ItemWindow::None && thing.Get<TriggerBase>())
        return Talk(goal);
    // Only a door with a card ends here, opened or not; other doors go on to be used like plain
    // things. The card is spent on opening.
    if (auto* locked = dynamic_cast<CardAccessObject*>(thing.Get<DoorObject>())) {
        if (InventoryManager::RemoveItem(locked->AccessCard, 1) > 0)
            locked->OpenDoor();
        return;
    }
    // A broken bench is passed over, so that the code below can bring up its repair.
    if (bench && !bench->IsBroken() && thing.Get<CraftingLayout>())
        return WorkAt(*thing.Get<CraftingLayout>(), goal);
    if (!used)
        return;
    const auto* find = thing.Get<PickUpObject>();
    // Judged before the blows, while the node or the find is sure to be there to ask.
    if ((node && Wants(goal, node->LootItem)) || (find && Wants(goal, find->pickupItem)))
        Done();
    auto& hero = *PlayerMainCharacterController::Instance;
    const Ref<AnothersWallObject> wall = thing.Get<AnothersWallObject>();
    // A wall's count of blows goes before a node's, and anything else is used once. The hero is
    // asked before each blow, so the loop ends early when he can't go on.
    for (int blows = wall   ? wall->HitCount
                     : node ? node->HitCount
                            : 1;
         blows > 0 && hero.CanInteract(*used); --blows) {
        hero.Tools().LooseInteractionDurability(*used);
        Work(*used);
    }
    Live(1);
    if (!RepairUI::Instance->window->shown)
        return;
    // The window is hidden in either case, but only a repair he can pay for is a deed.
    if (RepairUI::Instance->CanRepair()) {
        RepairUI::Instance->Repair();
        Done();
    }
    RepairUI::Instance->window->Hide();
}

} // namespace game
