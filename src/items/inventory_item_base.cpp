/*
 * Carries out what a single stack of items can do: it reads fixed properties from its definition,
 * tracks wear and cooldown, and decides whether it may be used or dropped. Use asks CanUse and
 * then raises Used; the cooldown starts only with NotifyItemUsed. The times of use live in one
 * table outside the stacks, so using one stack holds up others of the same kind or category.
 * Repaints, drops and uses are passed on to the owning collection, if there is one.
 */
#include "items/inventory_item_base.hpp"

#include "core/item_state.hpp"
#include "core/player_state.hpp"
#include "items/full_bag.hpp"
#include "items/inventory_manager.hpp"
#include "items/inventory_message.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <unordered_map>

namespace game {

namespace {

// When it was last used, in the world's time. Categories and items share one table: an item's own id counts
// below 0.
std::unordered_map<std::int64_t, double> lastUses;

// Id 0 becomes -1 and id 5 becomes -6, so items do not meet categories numbered from 0 up.
// Widening before the subtraction keeps the sign.
std::int64_t UseKey(const ItemDefinition& item) {
    return item.useCategoryCooldown && item.category ? item.category->ID
                                                     : -1 - static_cast<std::int64_t>(item.ID);
}

// Cuts the fraction off, so 2.9 gives 2. A missing stat counts as 0.
int Truncated(const StatDecorator* decorator) {
    return decorator ? static_cast<int>(decorator->floatValue()) : 0;
}

} // namespace

ItemPtr NewItem(ItemName item, std::uint32_t amount) {
    return ItemManager::database().Create(item, amount);
}
ItemPtr NewItem(const ItemState& kept) {
    return ItemManager::database().Create(kept);
}

// The definition is held by reference and has to outlive the stack. The two limits are copies, so
// they can be changed for one stack.
InventoryItemBase::InventoryItemBase(const ItemDefinition& of)
    : definition(of), maxRepair(of.maxRepair), maxStackSize(of.maxStackSize) {}

ItemName InventoryItemBase::ID() const {
    return definition.ID;
}
const std::string& InventoryItemBase::name() const {
    return definition.name;
}
std::string InventoryItemBase::nameLocalize() const {
    return definition.nameLocalize();
}
std::string InventoryItemBase::description() const {
    return definition.descriptionLocalize();
}
std::optional<std::string> InventoryItemBase::description2() const {
    return definition.description2();
}

const std::string& InventoryItemBase::categoryName() const {
    // The method returns a reference, so the empty name has to outlive the call.
    static const std::string none;
    return definition.category ? definition.category->name : none;
}

std::string InventoryItemBase::categoryNameLocalize() const {
    // The key for "Food" is "Category_Name/Food_Label"; without a text for it, the plain category
    // name is shown.
    return rt::Locale::TextOr("Category_Name/" + categoryName() + "_Label", categoryName());
}

int InventoryItemBase::MaxDurability() const {
    const StatDecorator* limit = definition.FindStat(StatNames::Durability);
    return limit ? rt::RoundHalfEven(limit->floatValue()) : 100;
}

float InventoryItemBase::DurabilityPercentage() const {
    const auto limit = static_cast<float>(MaxDurability());
    // With a limit of 100 and a wear of 25 this gives 0.75. A limit of 0 or less counts as new and
    // is not divided by.
    return limit > 0 ? (limit - static_cast<float>(durability)) / limit : 1;
}

float InventoryItemBase::Coins() const {
    const StatDecorator* worth = definition.FindStat(StatNames::Coins);
    return worth ? worth->floatValue() : 0;
}

int InventoryItemBase::ReputationCoins() const {
    return Truncated(definition.FindStat(StatNames::ReputationCoins));
}

int InventoryItemBase::CountRepair() const {
    return Truncated(definition.FindStat(StatNames::CountRepair));
}

ItemState InventoryItemBase::State() const {
    return {ID(), currentStackSize, durability, repair};
}

ItemPtr InventoryItemBase::Copy() const {
    // Goes through State, so a limit changed on this stack alone is not carried over.
    return NewItem(State());
}

void InventoryItemBase::ChangeDurability(int value) {
    const StatDecorator* decorator = definition.FindStat(StatNames::Durability);
    // The default is 0 here and not the 100 of MaxDurability, so items without the stat leave at
    // the next test and do not wear.
    const int limit = decorator ? rt::RoundHalfEven(decorator->floatValue()) : 0;
    if (limit < 1)
        return;
    // The value is subtracted: -5 raises a wear of 10 to 15, and 5 lowers it to 5. It cannot fall
    // below 0.
    durability = std::max(0, durability - value);
    if (!itemCollection)
        return;
    if (durability >= limit)
        itemCollection->NotifyItemDropped(shared_from_this());
    else
        itemCollection->OnRepaint(index);
}

// Has to choose between category and item just as UseKey does, or the length would not belong to
// the stored time.
float InventoryItemBase::cooldownTime() const {
    return definition.useCategoryCooldown && definition.category ? definition.category->cooldownTime
                                                                 : definition.cooldownTime;
}

// 0 for a use in an earlier scene, and for one that lies ahead: that was in an earlier world.
float InventoryItemBase::rodaUsageTime() const {
    const auto found = lastUses.find(UseKey(definition));
    // Turns world time into scene time. With a scene start of 100, a use at 130 gives 30 and one
    // at 90 gives -10, which ends as 0. If only 20 seconds of the scene have passed, 30 lies ahead
    // and gives 0 too.
    const float time =
        found == lastUses.end() ? 0 : static_cast<float>(found->second - rt::Time().sceneStart);
    return time > rt::Time().SinceSceneLoad() ? 0 : std::max(0.f, time);
}

void InventoryItemBase::SetRodaUsageTime(float time) {
    lastUses[UseKey(definition)] = rt::Time().sceneStart + time;
}

void InventoryItemBase::ForgetUses() {
    lastUses.clear();
}

bool InventoryItemBase::isInCooldown() const {
    // 0 stands for no use in this scene and has to be ruled out first. Otherwise the first seconds
    // after loading would look like a cooldown.
    return rodaUsageTime() > 0 && cooldownFactor2() < cooldownTime();
}

float InventoryItemBase::cooldownFactor() const {
    // 4 seconds after a use with a cooldown of 10 this is 0.4. It is not capped and grows past 1.
    return cooldownTime() > 0 ? cooldownFactor2() / cooldownTime() : 1;
}

bool InventoryItemBase::isInCooldown2() const {
    return rodaUsageTime() > 0 && cooldownFactor2() < 1;
}

float InventoryItemBase::cooldownFactor2() const {
    // In seconds, not a fraction. Without a use in this scene it is the time since loading.
    return rt::Time().SinceSceneLoad() - rodaUsageTime();
}

bool InventoryItemBase::Equals(const InventoryItemBase& other, bool checkLocation) const {
    return ID() == other.ID() &&
           (!checkLocation || (itemCollection == other.itemCollection && index == other.index));
}

bool InventoryItemBase::VerifyCustomUseConditionals() const {
    return std::ranges::all_of(customUseConditionals, [&](const auto& allows) { return allows(*this); });
}

bool InventoryItemBase::CanUse() const {
    if (PlayerState::Instance && PlayerState::Instance->HP <= 0)
        return false; // he falls: it would be spent for nothing
    LangDatabase& texts = InventoryManager::langDatabase();
    if (PlayerState::Instance &&
        static_cast<std::uint32_t>(PlayerState::Instance->LVL) < definition.requiredLevel) {
        texts.itemCannotBeUsedLevelToLow.Show(
            {nameLocalize(), description(), std::to_string(definition.requiredLevel)});
        return false;
    }
    for (const StatDecorator& needed : definition.usageRequirement) {
        // A stat that the player does not have counts as not met. The first unmet one is shown and
        // ends the check.
        const Stat* stat = PlayersStat(needed.stat->statName.c_str());
        if (stat && stat->currentValue() >= needed.floatValue())
            continue;
        texts.itemCannotBeUsedToLowStat.Show(
            {nameLocalize(), description(), needed.stat->nameLocalize(), needed.value});
        return false;
    }
    if (isInCooldown()) {
        texts.itemIsInCooldown.Show({nameLocalize(), description()});
        return false;
    }
    // Comes last, so these conditions are asked only once level, stats and cooldown allow the use.
    return VerifyCustomUseConditionals();
}

int InventoryItemBase::Use() {
    // The collection goes first: if it handles the use itself, CanUse is not asked and shows no
    // message. The caller gets -2 in both cases.
    if ((itemCollection && itemCollection->OverrideUseMethod(*this)) || !CanUse())
        return -2;
    Used(*this);
    return 0;
}

void InventoryItemBase::NotifyItemUsed(std::uint32_t amount, bool alsoNotifyCollection) {
    // Starts the cooldown for a loose stack as well; only the notice below needs a collection.
    SetRodaUsageTime(rt::Time().SinceSceneLoad());
    if (alsoNotifyCollection && itemCollection)
        itemCollection->NotifyItemUsed(shared_from_this(), amount);
}

bool InventoryItemBase::PickupItem() {
    return InventoryManager::AddItem(shared_from_this());
}

bool InventoryItemBase::Drop() {
    // Asked before the other conditions; when it holds the item back, no itemCannotBeDropped
    // message follows.
    if (TellItIsNeeded(*this, nullptr))
        return false;
    if (!itemCollection || !itemCollection->canDropFromCollection || !definition.isDroppable) {
        InventoryManager::langDatabase().itemCannotBeDropped.Show({nameLocalize(), description()});
        return false;
    }
    itemCollection->NotifyItemDropped(shared_from_this());
    return true;
}

} // namespace game
