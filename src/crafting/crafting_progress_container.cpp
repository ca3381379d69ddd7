/*
 * Makes things by hand from what the player carries, one order at a time. CraftItem checks the
 * order and starts a countdown; OnUpdate runs it down, checks again, and then Make takes the
 * materials and hands over the results. This repeats until left_ is used up or CancelActiveCraft
 * ends it. Because the bag may change between start and end, the checks at the start promise
 * nothing for the moment when a thing is done.
 */
#include "crafting/crafting_progress_container.hpp"

#include "core/game_scenes.hpp"
#include "core/player_death.hpp"
#include "items/character_ui.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace game {

REGISTER_COMPONENT(CraftingProgressContainer)

namespace {

// Gives the first need that is not met, or null. Without a player every need counts as unmet,
// while a blueprint without needs still passes.
const StatDefinition* UnmetNeed(const CraftingBlueprint& blueprint) {
    InventoryPlayer* player = PlayerManager::currentInventory();
    for (const CraftingBlueprint::StatNeed& need : blueprint.usageRequirement) {
        const Stat* stat = player ? player->stats.Get(*need.stat) : nullptr;
        if (!stat || stat->currentValue() < need.least)
            return need.stat;
    }
    return nullptr;
}

// Works on its own copy, so the blueprint's rows stay as they are: 2 of an item, three times, make
// 6.
std::vector<ItemAmountRow> Times(std::vector<ItemAmountRow> rows, int times) {
    for (ItemAmountRow& row : rows)
        row.amount *= static_cast<std::uint32_t>(times);
    return rows;
}

// With a full bag a single thing may still go straight onto the body.
bool CanBeWornAtOnce(const CraftingBlueprint& blueprint, int times) {
    // Exactly one thing may be worn, and its place on the body must be free.
    if (times != 1 || blueprint.resultItems.size() != 1 || blueprint.resultItems.front().amount != 1)
        return false;
    const ItemDefinition& made = ItemManager::database()[blueprint.resultItems.front().item];
    const InventoryPlayer* player = PlayerManager::currentInventory();
    return made.equipmentType && player && player->characterUI &&
           !player->characterUI->Worn(made.equipmentType->name);
}

// Says why not.
bool CanCraftBlueprint(const CraftingBlueprint& blueprint, const CraftingCategory& category, int amount) {
    LangDatabase& texts = InventoryManager::langDatabase();
    const std::string name = blueprint.nameLocalize(), about = blueprint.description();
    const bool bank = category.alsoScanBankForRequiredItems;
    // The order of the checks decides which notice is shown, since the first failure ends it. Each
    // return shows its text and then yields false through the comma.
    if (const StatDefinition* unmet = UnmetNeed(blueprint))
        return texts.craftingCannotStatNotValid.Show({name, about, unmet->nameLocalize()}), false;
    for (const ItemAmountRow& row : blueprint.requiredItems)
        if (const ItemDefinition& item = ItemManager::database()[row.item];
            InventoryManager::GetItemCount(row.item, bank) < row.amount * static_cast<std::uint32_t>(amount))
            return texts.craftingDontHaveRequiredItems.Show(
                       {item.nameLocalize(), item.descriptionLocalize(), name}),
                   false;
    // Room for one or room for the whole amount is enough. In a full bag with a last stack of 5
    // ore, one bar out of one ore finds no place, but five bars out of all the ore take the place
    // of the stack.
    if (!CraftingProgressContainer::HasRoom(blueprint, 1) &&
        !CraftingProgressContainer::HasRoom(blueprint, amount))
        return texts.collectionFull.Show({name, about, FullBagText()}), false;
    const float cost = blueprint.craftingCost * static_cast<float>(amount);
    if (cost > 0 && !InventoryManager::CanRemoveCurrency(cost, bank))
        return texts.userNotEnoughGold.Show({name, about, std::to_string(amount), fmt::format("{:g}", cost)}),
               false;
    return true;
}

void Make(const CraftingBlueprint& blueprint, const CraftingCategory& category, int times) {
    // Materials go first, because the results may need the room that they leave.
    for (const ItemAmountRow& row : Times(blueprint.requiredItems, times))
        InventoryManager::RemoveItem(row.item, row.amount, category.alsoScanBankForRequiredItems);
    if (blueprint.craftingCost > 0)
        InventoryManager::RemoveCurrency(blueprint.craftingCost * static_cast<float>(times));
    const std::vector<ItemAmountRow> results = Times(blueprint.resultItems, times);
    const ItemList made = RowsToItems(results, true);
    // This must be asked before anything is handed over, while the place on the body is still as
    // it was.
    const bool wear = CanBeWornAtOnce(blueprint, times);
    bool delivered = InventoryManager::CanAddItems(results) && InventoryManager::AddItems(made);
    // Use stands first so that it is tried even when the bag took the thing. If it fails,
    // delivered keeps the bag's answer.
    if (wear)
        delivered = made.front()->Use() >= 0 || delivered;
    if (!delivered) // whatever came between: it waits for him
        for (const ItemPtr& item : made)
            Mails::Send({item->State()});
}

// All that is left, where only the last material makes room for it.
int MadeAtOnce(const CraftingBlueprint& blueprint, int left) {
    using Hands = CraftingProgressContainer;
    // With the 5 ore of a full bag, making one bar has no room but making five has, so all five
    // are made in one go. Otherwise it is one at a time.
    return !Hands::HasRoom(blueprint, 1) && Hands::HasRoom(blueprint, left) ? left : 1;
}

} // namespace

void CraftingProgressContainer::OnCreate() {
    HeroFell.Add(*this, [this](rt::Vec3) { CancelActiveCraft(); });
}

bool CraftingProgressContainer::HasRoom(const CraftingBlueprint& blueprint, int times) {
    return InventoryManager::CanRemoveItemsThenAdd(Times(blueprint.resultItems, times),
                                                   Times(blueprint.requiredItems, times)) ||
           (CanBeWornAtOnce(blueprint, times) && !kDie.Get()); // his things lie in his body already
}

bool CraftingProgressContainer::CraftItem(const CraftingBlueprint& blueprint,
                                          const CraftingCategory& category, int amount) {
    // While something is being made a new order is turned down.
    if (blueprint_ || amount < 1 || !CanCraftBlueprint(blueprint, category, amount))
        return false;
    // Pointers are kept, so blueprint and category must outlive the order. All fields are set
    // before OnCraftStart, so that listeners find the order complete.
    blueprint_ = &blueprint;
    category_ = &category;
    left_ = amount;
    atOnce_ = MadeAtOnce(blueprint, amount);
    // Several made at once take the time of all: five of 10 s each take 50 s.
    duration_ = remaining_ = blueprint.craftingTimeDuration * static_cast<float>(atOnce_);
    OnCraftStart(blueprint);
    return true;
}

void CraftingProgressContainer::End() {
    blueprint_ = nullptr;
    left_ = 0;
}

void CraftingProgressContainer::CancelActiveCraft() {
    if (!blueprint_)
        return;
    // End clears the pointer, so the blueprint is held here for the signal. Listeners are told
    // when the maker is idle already.
    const CraftingBlueprint& stopped = *blueprint_;
    End();
    OnCraftCancelled(stopped);
}

float CraftingProgressContainer::Progress() const {
    return blueprint_ && duration_ > 0 ? 1 - std::clamp(remaining_ / duration_, 0.f, 1.f) : 0;
}

void CraftingProgressContainer::OnUpdate() {
    // While a place loads nobody is there who counts what he makes.
    if (!blueprint_ || !GameScenes::IsPlayScene(rt::ActiveSceneName()) ||
        (remaining_ -= rt::Time().delta) > 0)
        return;
    const CraftingBlueprint& made = *blueprint_;
    if (!CanCraftBlueprint(made, *category_, atOnce_)) // he used something up meanwhile
        return CancelActiveCraft();
    const bool succeeds = rt::Random::Float(0, 1) <= made.successChanceFactor;
    // A failed attempt takes no materials and no gold, but it counts towards left_ like a success.
    if (succeeds) {
        Make(made, *category_, atOnce_);
        for (const ItemAmountRow& row : Times(made.resultItems, atOnce_))
            OnItemCrafted({*category_, made, row.item, row.amount, true});
        OnCraftSuccess(made);
    } else {
        OnCraftFailed(made);
    }
    // If a listener has cancelled meanwhile, left_ is 0 and falls below it here, so the order
    // ends.
    left_ -= atOnce_;
    if (left_ <= 0)
        return End();
    // Each further thing divides the last duration by the factor: 8 s with a factor of 2 go on as
    // 4, 2 and 1 s. The clamp keeps a factor below 1 from making it longer than the blueprint's
    // time. What is divided is the time of a single thing, since making the whole rest at once
    // ends the order.
    atOnce_ = MadeAtOnce(made, left_); // the first ones may have filled up the last stack
    // A factor of 0 takes the full time.
    duration_ = remaining_ =
        std::clamp(duration_ / made.craftingTimeSpeedupFactor, 0.f, made.craftingTimeDuration) *
        static_cast<float>(atOnce_);
}

} // namespace game
