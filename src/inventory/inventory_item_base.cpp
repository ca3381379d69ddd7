/*
 * Answers questions about an item from the stats of its definition, with a fallback where a stat
 * or category is missing. Copy has the database create a new item of the same ID and stack size,
 * then carries over durability and repair, which belong to the single item.
 */
#include "inventory/inventory_item_base.hpp"

#include "inventory/item_database.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {

namespace {

// Cuts toward zero, so 2.9 counts as 2; a missing stat gives 0.
int Truncated(const StatDecorator* decorator) {
    return decorator ? static_cast<int>(decorator->floatValue()) : 0;
}

} // namespace

const std::string& InventoryItemBase::categoryName() const {
    static const std::string none;
    return definition.category ? definition.category->name : none;
}

std::string InventoryItemBase::categoryNameLocalize() const {
    return rt::Locale::TextOr("Category_Name/" + categoryName() + "_Label", categoryName());
}

int InventoryItemBase::MaxDurability() const {
    const StatDecorator* limit = definition.FindStat(StatNames::Durability);
    return limit ? rt::RoundHalfEven(limit->floatValue()) : 100;
}

// The share by which durability falls short of the limit, not what is left: 30 of 100 gives 0.7. A
// limit of 0 or less gives 1 and avoids the division.
float InventoryItemBase::DurabilityPercentage() const {
    const auto limit = static_cast<float>(MaxDurability());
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

ItemPtr InventoryItemBase::Copy() const {
    ItemPtr copy = ItemManager::database().Create(ID(), currentStackSize);
    copy->durability = durability;
    copy->repair = repair;
    return copy;
}

} // namespace game
