#include "quests/guide/still_needed.hpp"

#include "building/building_model.hpp"
#include "core/difficulty_type.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/learning.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/mining_object.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/for_raiders.hpp"
#include "quests/guide/left_there.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/guide/recipes.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/scene/world.hpp"
#include "trade/deal.hpp"

#include <algorithm>
#include <array>

namespace game {

namespace {

using enum MiaQuestType;

std::optional<StationWork> FirstFor(Reckoning& has, const CraftingBlueprint& recipe, std::uint32_t count,
                                    int depth);

std::optional<StationWork> WorkFor(Reckoning& has, ItemName item, std::uint32_t count, int depth) {
    const std::uint32_t rest = has.Rest(item, count, true);
    const CraftingBlueprint* recipe = rest > 0 && depth < 4 ? Made(item) : nullptr;
    if (!recipe)
        return {};
    if (const auto before = FirstFor(has, *recipe, rest, depth + 1))
        return before;
    const auto station = StationFor(*recipe);
    const auto furniture = station ? FurnitureOf(*station) : std::nullopt;
    return furniture ? std::optional(StationWork{item, *furniture, rest}) : std::nullopt;
}

std::optional<StationWork> FirstFor(Reckoning& has, const CraftingBlueprint& recipe, std::uint32_t count,
                                    int depth) {
    const std::uint32_t atOnce = std::max(1u, recipe.resultItems.front().amount);
    for (const ItemAmountRow& row : recipe.requiredItems)
        if (const auto work = WorkFor(has, row.item, row.amount * ((count + atOnce - 1) / atOnce), depth))
            return work;
    return {};
}

const CraftingBlueprint* ById(int id) {
    for (const CraftingCategory* category : HandCategories())
        for (const CraftingBlueprint& recipe : category->blueprints)
            if (recipe._ID == id)
                return &recipe;
    return nullptr;
}

const CraftingBlueprint* RecipeOf(const ItemMiaQuest& wanted) {
    return wanted.blueprintId >= 0 ? ById(wanted.blueprintId) : Made(wanted.itemId);
}

void ForTheHut(Reckoning& reckoning) {
    const auto* home = BuildingModel::Instance.Get();
    const auto isDoor = [](const BuildingItem& built) {
        const CraftingBlueprint* part = built.BuildingInventoryItem();
        return part &&
               std::string_view(rt::EnumName(part->resultItems.front().item)).starts_with("Building_Door");
    };
    const int floors = home ? home->GetFloorCount() : 0, walls = home ? home->GetConstructionCount() : 0;
    const int doors = home && std::ranges::any_of(home->GetAllBuildingItems(), isDoor) ? 0 : 1;
    for (const auto& [part, count] :
         {std::pair{"Building_Floor1", 4 - floors}, std::pair{"Building_Door1", std::min(doors, 8 - walls)},
          std::pair{"Building_Wall1", 8 - walls - doors}})
        if (const auto* recipe = InventoryManager::GetBuildingBlueprint(part); recipe && count > 0)
            reckoning.Make(*recipe, static_cast<std::uint32_t>(count));
}

const bool answersTheStory = MiaQuests::Lacks.Answer(
    [](const MiaQuest& step, ItemName item) { return StillNeeded(step).contains(item); });

bool IsBrokenHere(const std::string& station) {
    return std::ranges::any_of(rt::FindAll<CraftObject>(), [&](const CraftObject* one) {
        const auto* bench = one->object->Get<CraftingLayout>();
        return bench && bench->_uniqueName == station && one->IsBroken();
    });
}

// Of the thing that stands in another place. What a laboratory lacks lies beside it, and he needs only what
// lies there no more: who finds the place new needs nothing.
void TakeForRepair(Reckoning& has, const MiaQuest& step) {
    const PlaceAsLeft& there = AsLeft(step.way);
    const bool isWhole = std::ranges::find(there.whole, step.station) != there.whole.end();
    const bool isLaboratory = step.type == CraftInPlant, isHere = isLaboratory && IsHere(step.way);
    if (isHere ? !IsBrokenHere(step.station) : isWhole || (isLaboratory && !there.isKnown))
        return;
    Needs lies = isHere ? AllHere() : isLaboratory ? there.inBoxes : Needs();
    for (const auto& [part, count] : ForRepair(step.repairs))
        has.lacking[part] = has.Rest(part, count - std::min(count, lies[part]));
}

const CraftingBlueprint* Tool(const MiaQuest& step) {
    return ByHand(step.type == CutDownTrees ? ItemName::Weapons_StoneAxe : ItemName::Weapons_StonePickaxe);
}

} // namespace

Needs ForRepair(int id) {
    Needs all;
    for (const CraftingBlueprint& repair : InventoryManager::GetBlueprints(BlueprintCategory::Repair))
        if (repair._ID == id)
            for (const ItemAmountRow& needed : repair.requiredItems)
                all[needed.item] = needed.amount;
    return all;
}

bool LacksTool(const MiaQuest& step) {
    return (step.type == CutDownTrees || step.type == HarvestStoneNodes) && !HasAlready(step.checkItems);
}

Needs ToolInBox(MiaQuestCheckItems kind) {
    if (rt::ActiveSceneName() == GameScenes::home)
        for (const ItemName tool : ThatServeAs(kind))
            if (Nearby::HisWith({{tool, 1}}))
                return {{tool, 1}};
    return {};
}

bool TakesHisOwn(const MiaQuest& step) {
    return !step.items.empty() && (step.brings != StoryFact::None ||
                                   (step.type == Craft && step.checkItems != MiaQuestCheckItems::None));
}

Reckoning Reckon(const MiaQuest& step, Looks looks) {
    Reckoning has(looks);
    if (step.type == CraftInPlant)
        has.at = step.way.scene;
    if (step.brings == StoryFact::RadioWorks)
        for (const auto& [part, count] : RadioParts())
            has.lacking[part] = has.Rest(part, count);
    if (step.repairs)
        TakeForRepair(has, step);
    if (LacksTool(step)) {
        const Needs kept = ToolInBox(step.checkItems);
        if (kept.empty())
            has.Make(*Tool(step), 1);
        else
            has.Rest(kept.begin()->first, 1);
    }
    if (step.type == Building)
        ForTheHut(has);
    if (const Quest* his = step.type == CompleteQuestAdventurer ? Quest::Instance.Get() : nullptr) {
        if (const Task* errand = his->Sought())
            has.lacking[errand->item.index] = has.Rest(errand->item.index, 1);
        else if (const auto lost = his->Lost()) // he still takes it, if it lies where the hero fell
            has.Rest(his->book[*lost].item.index, 1);
    }
    if (const CraftingBlueprint* deal = step.type == ExchangeWithTrader ? Deal::Said("Trader") : nullptr) {
        std::uint32_t rest = 0;
        for (const ItemAmountRow& asked : deal->requiredItems)
            rest += has.Rest(asked.item, asked.amount);
        if (rest > 0) // he gathers that first, wherever he likes
            has.taken.clear();
    }
    if (step.type == RaidersShare && step.opens == ItemWindow::raider && TimeToShare())
        TakeShare(has);
    if (IsForRaiders(step)) // what he has for them; for what he lacks there is a step: ToMakeForRaiders
        for (const QuestBook& book = RaiderQuests::Instance->book; const int i : book.Numbers())
            if (book[i].Running() && Seeks(book[i]))
                has.Rest(book[i].item.index, static_cast<std::uint32_t>(book[i].count));
    for (const ItemMiaQuest& wanted : step.items) {
        auto count = static_cast<std::uint32_t>(std::max(0, wanted.count - wanted.countFact));
        if (TakesHisOwn(step) || (step.type == CraftInPlant && !step.station.empty()))
            count = has.Rest(wanted.itemId, count); // he may have it somewhere
        else if (step.type == CraftInPlant)
            count -= std::min(count, has.Unseen(wanted.itemId));
        if (step.type == ItemsInInventory)
            has.Take(wanted.itemId, static_cast<std::uint32_t>(wanted.count));
        else if (const CraftingBlueprint* recipe = step.type == Pickup ? nullptr : RecipeOf(wanted))
            has.Make(*recipe, count);
        else if (count > 0)
            has.lacking[wanted.itemId] += count;
    }
    std::erase_if(has.lacking, [](const auto& one) { return one.second == 0; });
    return has;
}

Needs StillNeeded(const MiaQuest& step, Looks looks) {
    return Reckon(step, looks).lacking;
}

Needs StoredFor(const MiaQuest& step) {
    return Reckon(step).Stored();
}

Needs MaterialsFor(const MiaQuest& step) {
    Needs all;
    for (const ItemMiaQuest& wanted : step.items)
        if (const CraftingBlueprint* recipe = wanted.Satisfied() ? nullptr : RecipeOf(wanted))
            for (const ItemAmountRow& row : recipe->requiredItems)
                all[row.item] += row.amount;
    return all;
}

Stores Split(const Needs& wanted) {
    Reckoning has;
    for (const auto& [item, count] : wanted)
        if (const std::uint32_t rest = has.Rest(item, count); rest > 0)
            has.lacking[item] = rest;
    return {has.lacking, has.Stored(), has.taken};
}

std::optional<QuestLocation> KeptAt(const Needs& wanted) {
    const Stores his = Split(wanted);
    const Kept* there = his.lacking.empty() ? FirstToVisit(his.taken) : nullptr;
    return there ? std::optional(there->place) : std::nullopt;
}

const CraftingBlueprint* RecipeFor(const MiaQuest& step) {
    if (LacksTool(step))
        return ToolInBox(step.checkItems).empty() ? Tool(step) : nullptr;
    for (const ItemMiaQuest& wanted : step.items) {
        if (wanted.Satisfied() || (step.type != Craft && step.type != ItemsInInventory))
            continue;
        if (const CraftingBlueprint* recipe =
                wanted.blueprintId >= 0 ? ById(wanted.blueprintId) : ByHand(wanted.itemId))
            return recipe;
    }
    return nullptr;
}

const CraftingBlueprint* FirstByHand(const CraftingBlueprint* recipe) {
    if (recipe)
        for (const ItemAmountRow& row : recipe->requiredItems)
            if (const CraftingBlueprint* part = ByHand(row.item);
                part && CanMake(*part) && InventoryManager::GetItemCount(row.item) < row.amount)
                return part;
    return recipe;
}

std::optional<StationWork> NextAtStation(const MiaQuest& step) {
    if ((step.type != Craft && step.type != ItemsInInventory) || !StillNeeded(step).empty())
        return {};
    Reckoning has;
    for (const ItemMiaQuest& wanted : step.items) {
        const auto count = static_cast<std::uint32_t>(std::max(0, wanted.count));
        if (TakesHisOwn(step) && has.Rest(wanted.itemId, count) == 0)
            continue;
        const CraftingBlueprint* recipe = step.type == Craft ? RecipeFor(step) : nullptr;
        if (const auto work = recipe ? FirstFor(has, *recipe, 1, 0) : WorkFor(has, wanted.itemId, count, 0))
            return work;
    }
    return {};
}

// What a station has to make for it, now.
static ItemName ProductFor(const MiaQuest& step) {
    const auto work = NextAtStation(step);
    return work                                               ? work->item
           : step.type == CraftInPlant && !step.items.empty() ? step.items.front().itemId
                                                              : kNoItem;
}

static bool Works(const rt::Object* station) {
    const auto* bench = station ? station->Get<CraftObject>() : nullptr;
    return station && !(bench && bench->IsBroken());
}

// The one that has always stood at home: whole, or all that its repair takes is his. Rather than mend it he
// places his own, wherever that lies: the map leads him to that, too.
static bool OldOneServes(BlueprintCategory station, ItemName product) {
    if (rt::ActiveSceneName() != GameScenes::home)
        return std::ranges::none_of(LocationSaverLoader::Left(GameScenes::home, DifficultyType::None),
                                    [station](const SaveObject& left) {
                                        return left.name == rt::EnumName(station) && left.isBroken;
                                    });
    const rt::Object* old = Nearby::Station(product);
    const auto own = FurnitureOf(station);
    return Works(old) || (old && !(own && Split({{*own, 1}}).lacking.empty()) &&
                          Split(ForRepair(old->Get<CraftObject>()->repairOptions)).lacking.empty());
}

static bool StandsAtHome(BlueprintCategory station, ItemName product) {
    const auto item = FurnitureOf(station);
    return (item && CheckInstalledBuild(std::array{*item})) || OldOneServes(station, product);
}

std::optional<ItemName> ToPlace(const MiaQuest& step) {
    const bool isAway = rt::ActiveSceneName() != GameScenes::home;
    const ItemName product = ProductFor(step);
    for (const BlueprintCategory station : StationsFor(product)) {
        const auto item = FurnitureOf(station);
        if (item && InventoryManager::GetItemCount(*item) > 0)
            return Works(Nearby::Station(product)) || (isAway && StandsAtHome(station, product))
                       ? std::nullopt
                       : item;
    }
    return {};
}

std::optional<ItemName> MissingStation(const MiaQuest& step) {
    if (step.type == CraftInPlant && step.way.scene != GameScenes::home)
        return {};
    std::optional<ItemName> missing;
    const ItemName product = ProductFor(step);
    for (const BlueprintCategory station : StationsFor(product)) {
        const auto item = FurnitureOf(station);
        if (!item || CheckInventory(std::array{*item}) || StandsAtHome(station, product))
            return {};
        missing = item;
    }
    return missing;
}

bool LiesInBoxes(const Needs& lacking) {
    return std::ranges::any_of(
        lacking, [](const auto& need) { return need.first != ItemName::Resources_BrainsOfZombies; });
}

bool Serves(const MiaQuest& step, const Needs& needs, const IInteractable& thing) {
    if (WaitsForLevel(step) && needs.empty())             // else he gathers for his axe first
        return dynamic_cast<const ResourceNode*>(&thing); // each blow brings experience
    if (LacksTool(step)) {
        const auto* find = dynamic_cast<const PickUpObject*>(&thing);
        return find && needs.contains(find->pickupItem);
    }
    if (step.type == CutDownTrees)
        return dynamic_cast<const PineTreeObject*>(&thing);
    if (step.type == HarvestStoneNodes)
        return dynamic_cast<const MiningObject*>(&thing) && !dynamic_cast<const IronMineObject*>(&thing);
    if (const auto* find = dynamic_cast<const PickUpObject*>(&thing))
        return needs.contains(find->pickupItem);
    const auto* node = dynamic_cast<const ResourceNode*>(&thing);
    return node && needs.contains(node->LootItem);
}

} // namespace game
