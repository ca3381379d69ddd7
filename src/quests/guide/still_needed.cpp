#include "quests/guide/still_needed.hpp"

#include "building/building_model.hpp"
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
#include "locations/mining_object.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/pine_tree_object.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/left_there.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>
#include <array>

namespace game {

namespace {

using enum MiaQuestType;

const CraftingBlueprint* In(const CraftingCategory& category, ItemName item) {
    const auto makes = [item](const CraftingBlueprint& recipe) {
        return !recipe.isFinding && !recipe.resultItems.empty() && recipe.resultItems.front().item == item;
    };
    const auto found = std::ranges::find_if(category.blueprints, makes);
    return found == category.blueprints.end() ? nullptr : &*found;
}

constexpr std::array kStations{BlueprintCategory::CarpentryTable, BlueprintCategory::MeltingPlant,
                               BlueprintCategory::MedicalTableLaboratory, BlueprintCategory::Bonfire};

bool FromRubbish(const CraftingBlueprint& recipe) { // the fuel aside, which comes last
    if (recipe.requiredItems.empty())
        return false;
    const ItemCategory* category = ItemManager::database()[recipe.requiredItems.front().item].category;
    return category && category->name == "Trash";
}

const CraftingCategory& ListOf(BlueprintCategory station) {
    return ItemManager::database().craftingCategories[static_cast<std::size_t>(station)];
}

// Also at the stations that the story has him build or mend: no box holds charcoal. What is melted from
// rubbish is rather found as it is: nobody should look for dogs' bowls to get scrap metal. So is what he
// can't learn yet.
const CraftingBlueprint* Made(ItemName item) {
    if (const CraftingBlueprint* recipe = ByHand(item))
        return IsReachable(*recipe) ? recipe : nullptr;
    for (const BlueprintCategory station : kStations)
        if (const CraftingBlueprint* recipe = In(ListOf(station), item))
            return FromRubbish(*recipe) ? nullptr : recipe;
    return nullptr;
}

// Takes things apart until nothing is left but what he lacks; what he has serves once.
class Reckoning {
public:
    Needs lacking, stored;

    explicit Reckoning(Looks looks) {
        if (looks == Looks::InBag)
            return;
        stations_ = rt::FindAll<CraftingLayout>();
        for (const CraftingLayout* station : stations_)
            unseen_.push_back(station->MakesUnseen());
        if (rt::ActiveSceneName() == GameScenes::home)
            boxes_ = rt::FindAll<BoxTrigger>();
        else
            atHome_ = LeftAtHome();
        std::erase_if(boxes_, [](const BoxTrigger* box) { return box->firstCheck; });
    }
    void GoOnAtItsStation(const MiaQuest& step) { // also from afar, with what he has laid in
        atWork_ = LeftInStation(step);
    }

    void Take(ItemName item, std::uint32_t count) {
        if (const std::uint32_t rest = Rest(item, count); rest > 0)
            Find(item, rest);
    }
    void Make(const CraftingBlueprint& recipe, std::uint32_t count) {
        const std::uint32_t atOnce = std::max(1u, recipe.resultItems.front().amount);
        ++depth_;
        for (const ItemAmountRow& row : recipe.requiredItems)
            Take(row.item, row.amount * ((count + atOnce - 1) / atOnce));
        --depth_;
    }
    // That he has nowhere; what is only being made counts too, unless it is asked for at once.
    std::uint32_t Rest(ItemName item, std::uint32_t count, bool atOnce = false) {
        const auto [held, first] = held_.try_emplace(item);
        if (first)
            held->second = Held(item);
        const auto use = [&count](std::uint32_t& some) {
            const std::uint32_t used = std::min(some, count);
            some -= used;
            count -= used;
            return used;
        };
        if (depth_ > 0 && !atOnce) // what burns and melts already is not to be fetched once more
            use(held->second.inWork);
        use(held->second.carried);
        if (const std::uint32_t used = use(held->second.stored))
            stored[item] += used;
        if (!atOnce)
            use(held->second.inWork);
        return count;
    }

private:
    struct Stock {
        std::uint32_t carried = 0, stored = 0, inWork = 0;
    };
    Stock Held(ItemName item) const {
        Stock has{.carried = InventoryManager::GetItemCount(item)};
        if (const auto left = atHome_.find(item); left != atHome_.end())
            has.stored = left->second;
        if (const auto left = atWork_.find(item); left != atWork_.end())
            has.inWork = left->second;
        for (const CraftingLayout* station : stations_) {
            has.stored += station->Results().GetItemCount(item);
            has.inWork += station->Materials().GetItemCount(item);
        }
        for (const CraftingLayout::Output& made : unseen_)
            if (made.item == item) {
                has.stored += made.ready;
                has.inWork += made.coming;
            }
        for (const BoxTrigger* box : boxes_)
            for (const ItemPtr& one : box->items())
                if (one && one->ID() == item)
                    has.stored += one->currentStackSize;
        return has;
    }
    void Find(ItemName item, std::uint32_t count) {
        const CraftingBlueprint* recipe = depth_ < 4 ? Made(item) : nullptr;
        if (recipe && !recipe->requiredItems.empty())
            Make(*recipe, count);
        else
            lacking[item] += count;
    }
    std::vector<CraftingLayout*> stations_;
    std::vector<CraftingLayout::Output> unseen_; // of these
    std::vector<BoxTrigger*> boxes_;
    Needs atHome_, atWork_; // elsewhere
    std::map<ItemName, Stock> held_;
    int depth_ = 0;
};

std::optional<ItemName> FurnitureOf(BlueprintCategory station) {
    return rt::EnumFrom<ItemName>(std::string("Furniture_") + rt::EnumName(station));
}

std::optional<StationWork> FirstFor(Reckoning& has, const CraftingBlueprint& recipe, std::uint32_t count,
                                    int depth);

std::optional<StationWork> WorkFor(Reckoning& has, ItemName item, std::uint32_t count, int depth) {
    const std::uint32_t rest = has.Rest(item, count, true);
    const CraftingBlueprint* recipe = rest > 0 && depth < 4 ? Made(item) : nullptr;
    if (!recipe)
        return {};
    if (const auto before = FirstFor(has, *recipe, rest, depth + 1))
        return before;
    for (const BlueprintCategory station : kStations)
        if (const auto furniture = FurnitureOf(station); furniture && recipe == In(ListOf(station), item))
            return StationWork{item, *furniture, rest};
    return {};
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

const CraftingBlueprint* Tool(const MiaQuest& step) {
    return ByHand(step.type == CutDownTrees ? ItemName::Weapons_StoneAxe : ItemName::Weapons_StonePickaxe);
}

} // namespace

const CraftingBlueprint* ByHand(ItemName item) {
    for (const CraftingCategory* category : HandCategories())
        if (const CraftingBlueprint* recipe = In(*category, item))
            return recipe;
    return nullptr;
}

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
            if (const Needs kept = Split({{tool, 1}}).stored; !kept.empty())
                return kept;
    return {};
}

static Reckoning Reckon(const MiaQuest& step, Looks looks) {
    Reckoning reckoning(looks);
    if (step.brings == StoryFact::RadioWorks)
        for (const auto& [part, count] : RadioParts())
            reckoning.lacking[part] = reckoning.Rest(part, count);
    if (looks == Looks::InStoresToo)
        reckoning.GoOnAtItsStation(step);
    if (step.repairs && !IsMended(step))
        for (const auto& [part, count] : ForRepair(step.repairs))
            reckoning.lacking[part] = reckoning.Rest(part, count);
    if (LacksTool(step)) {
        reckoning.stored = ToolInBox(step.checkItems);
        if (reckoning.stored.empty())
            reckoning.Make(*Tool(step), 1);
    }
    if (step.type == Building)
        ForTheHut(reckoning);
    for (const ItemMiaQuest& wanted : step.items) {
        auto count = static_cast<std::uint32_t>(std::max(0, wanted.count - wanted.countFact));
        if (step.brings != StoryFact::None) // it may lie at home
            count = reckoning.Rest(wanted.itemId, count);
        if (step.type == ItemsInInventory)
            reckoning.Take(wanted.itemId, static_cast<std::uint32_t>(wanted.count));
        else if (const CraftingBlueprint* recipe = step.type == Pickup       ? nullptr
                                                   : wanted.blueprintId >= 0 ? ById(wanted.blueprintId)
                                                                             : Made(wanted.itemId))
            reckoning.Make(*recipe, count);
        else if (count > 0)
            reckoning.lacking[wanted.itemId] += count;
    }
    std::erase_if(reckoning.lacking, [](const auto& one) { return one.second == 0; });
    return reckoning;
}

Needs StillNeeded(const MiaQuest& step, Looks looks) {
    if (step.type == CompleteQuestAdventurer) {
        const Task* errand = Quest::Instance ? Quest::Instance->Sought() : nullptr;
        return errand ? Needs{{errand->item.index, 1}} : Needs{};
    }
    return Reckon(step, looks).lacking;
}

Needs StoredFor(const MiaQuest& step) {
    return Reckon(step, Looks::InStoresToo).stored;
}

Needs MaterialsFor(const MiaQuest& step) {
    Needs all;
    for (const ItemMiaQuest& wanted : step.items)
        if (const CraftingBlueprint* recipe = wanted.Satisfied() ? nullptr : Made(wanted.itemId))
            for (const ItemAmountRow& row : recipe->requiredItems)
                all[row.item] += row.amount;
    return all;
}

Stores Split(const Needs& wanted) {
    Reckoning reckoning(Looks::InStoresToo);
    for (const auto& [item, count] : wanted)
        if (const std::uint32_t rest = reckoning.Rest(item, count); rest > 0)
            reckoning.lacking[item] = rest;
    return {reckoning.lacking, reckoning.stored};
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
                part && IsReachable(*part) && InventoryManager::GetItemCount(row.item) < row.amount)
                return part;
    return recipe;
}

std::optional<StationWork> NextAtStation(const MiaQuest& step) {
    if ((step.type != Craft && step.type != ItemsInInventory) || !StillNeeded(step).empty())
        return {};
    Reckoning has(Looks::InStoresToo);
    for (const ItemMiaQuest& wanted : step.items) {
        const auto count = static_cast<std::uint32_t>(std::max(0, wanted.count));
        if (step.brings != StoryFact::None && has.Rest(wanted.itemId, count) == 0)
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

std::optional<ItemName> ToPlace(const MiaQuest& step) {
    const ItemName product = ProductFor(step);
    for (const BlueprintCategory station : kStations) {
        const auto item = FurnitureOf(station);
        if (item && In(ListOf(station), product) && InventoryManager::GetItemCount(*item) > 0)
            return Works(Nearby::Station(product)) ? std::nullopt : item;
    }
    return {};
}

const CraftingBlueprint* OwnStation(const MiaQuest& step) {
    const ItemName product = ProductFor(step);
    for (const BlueprintCategory station : kStations) {
        const auto item = In(ListOf(station), product) ? FurnitureOf(station) : std::nullopt;
        const CraftingBlueprint* recipe = item ? ByHand(*item) : nullptr;
        if (recipe && IsReachable(*recipe) &&
            std::ranges::all_of(recipe->requiredItems, [](const ItemAmountRow& row) {
                return InventoryManager::GetItemCount(row.item) >= row.amount;
            }))
            return recipe;
    }
    return nullptr;
}

bool LiesInBoxes(const Needs& lacking) {
    return std::ranges::any_of(
        lacking, [](const auto& need) { return need.first != ItemName::Resources_BrainsOfZombies; });
}

bool Serves(const MiaQuest& step, const Needs& needs, const IInteractable& thing) {
    if (WaitsForLevel(step))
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
