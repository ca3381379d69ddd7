/*
 * Turns the stored texts of stats and items into numbers and into words in the player's language.
 * Names and descriptions fall back on the text in the definition when the locale has none, while
 * description2 reports that it has none.
 */
#include "items/item_definition.hpp"

#include "items/stat_definition.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {

std::string StatDefinition::nameLocalize() const {
    return rt::Locale::TextOr("Stats/" + statName, statName);
}

int StatDecorator::intValue() const {
    return rt::ParseInt(value).value_or(0);
}

float StatDecorator::floatValue() const {
    return rt::ParseFloat(value).value_or(0);
}

std::string ItemDefinition::nameLocalize() const {
    return rt::Locale::TextOr("Items_Name/Item_" + std::to_string(NumberOf(ID)), name);
}

std::string ItemDefinition::descriptionLocalize() const {
    return rt::Locale::TextOr("Items_Desc/Item_" + std::to_string(NumberOf(ID)), description);
}

std::optional<std::string> ItemDefinition::description2() const {
    return rt::Locale::Text("Items_Desc2/Item_" + std::to_string(NumberOf(ID)));
}

// Follows d.stat without a null check, so a decorator must have its stat before it enters the
// list. The result points into stats and is valid while that list is unchanged.
const StatDecorator* ItemDefinition::FindStat(std::string_view statName) const {
    const auto found =
        std::ranges::find_if(stats, [&](const StatDecorator& d) { return d.stat->statName == statName; });
    return found == stats.end() ? nullptr : &*found;
}

} // namespace game
