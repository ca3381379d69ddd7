/*
 * Turns an item into the text of its card. GetInfo2 builds rows of title and value from the
 * definition's stats, the slots the item adds and what it demands of the player. ItemCard::Repaint
 * joins them into one text and fills the icon, name, category and description beside it. A null
 * item empties the card and hides the icon.
 */
#include "core/boosters_state.hpp"
#include "inventory/booster_timers.hpp"
#include "inventory/info_box.hpp"
#include "items/item_definition.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ItemCard)

namespace {

bool IsAny(const std::string& stat, std::initializer_list<const char*> names) {
    return std::ranges::any_of(names, [&](const char* name) { return stat == name; });
}

// The stat's name decides first: Invulnerability is shown as a time and a booster as a percentage.
// For the rest the effect picks the sign.
std::string ValueOf(const StatDecorator& decorator) {
    const std::string& stat = decorator.stat->statName;
    const float value = decorator.floatValue();
    if (stat == StatNames::Invulnerability) {
        // The fraction is cut off and the seconds are padded: 65.8 becomes "1:05".
        const int seconds = static_cast<int>(value);
        return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
    }
    std::string text = FormatNumber(value, "0.##");
    if (std::ranges::any_of(kBoosters, [&](Booster booster) { return stat == StatOf(booster); }))
        return "+" + text + " %";
    switch (decorator.actionEffect) {
    case ActionEffect::Restore:
        return "+" + text;
    case ActionEffect::Decrease:
        return "-" + text;
    default:
        return text;
    }
}

} // namespace

std::vector<InfoRow> GetInfo2(const InventoryItemBase& item) {
    std::vector<InfoRow> rows;
    for (const StatDecorator& decorator : item.definition.stats) {
        // The & belongs to `stat` alone; `title` is a string of its own.
        const std::string &stat = decorator.stat->statName, title = decorator.stat->nameLocalize();
        // Durability is read from this very item, not from its definition, since two of a kind can
        // be worn differently. A share of 0.5 gives "50 %", and a negative one is shown as 0.
        if (stat == StatNames::Durability)
            rows.push_back(
                {title, fmt::format("{:.0f} %", std::max(0.f, item.DurabilityPercentage()) * 100)});
        else if (!IsAny(stat, {StatNames::WeaponType, StatNames::Coins, StatNames::ReputationCoins}))
            rows.push_back({title, ValueOf(decorator)});
    }
    if (item.definition.extendBySlots > 0)
        rows.push_back(
            {Locale::TextOr("Stats/Slots", "Slots"), "+" + std::to_string(item.definition.extendBySlots)});
    for (const StatDecorator& needed : item.definition.usageRequirement) {
        const Stat* stat = PlayersStat(needed.stat->statName.c_str());
        // A stat that the player doesn't have counts as not enough, so its row gets the second
        // colour.
        const bool enough = stat && stat->currentValue() >= needed.floatValue();
        rows.push_back({Locale::TextOr("Bag/Needs", "Needs"),
                        fmt::format("<color={}>{} {}</color>", enough ? "#8BE06BFF" : "#F07A68FF",
                                    needed.stat->nameLocalize(), needed.value)});
    }
    return rows;
}

void ItemCard::Repaint(const ItemPtr& item) {
    if (uiIcon) {
        uiIcon->sprite = item ? item->definition.icon : Asset<Sprite>();
        uiIcon->object->SetActive(static_cast<bool>(item));
    }
    const auto show = [](const Ref<Text>& text, std::string value) {
        if (text)
            text->SetText(std::move(value));
    };
    // One text holds the rows; the line break goes before each row but the first, so none is left
    // over at the end.
    std::string rows;
    if (item)
        for (const InfoRow& row : GetInfo2(*item))
            rows += fmt::format("{}<color=#9FB0CCFF>{}</color>  {}", rows.empty() ? "" : "\n", row.title,
                                row.text);
    const bool usedUp = item && item->definition.kind != ItemKind::Equippable; // food is a material too
    // The note on its use comes last and brings a line break only if rows stand above it. An empty
    // note adds nothing.
    if (const std::string use = usedUp ? UsedFor(item->definition) : ""; !use.empty())
        rows += (rows.empty() ? "" : "\n") + use;
    show(uiName, item ? item->nameLocalize() : "");
    show(uiCategory, item ? item->categoryNameLocalize() : "");
    show(uiDescription, item ? item->description() : "");
    show(uiRows, rows);
}

} // namespace game
