#include "core/raid_state.hpp"

#include "core/number_pairs.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "enemies/raider.hpp"
#include "runtime/text/format.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {

namespace {

std::string TextOf(const std::vector<ItemsLooting>& items) {
    std::string text;
    for (const ItemsLooting& item : items)
        text += fmt::format("{}ID={}&amount={}&durability={}&repair={}", text.empty() ? "" : ";", item.ID,
                            item.amount, item.durability, item.repair);
    return text;
}

ItemsLooting ItemFrom(std::string_view record) {
    ItemsLooting item{.ID = -1};
    for (std::string_view field : PartsOf(record, '&')) {
        const std::size_t middle = std::min(field.find('='), field.size());
        const auto number = rt::ParseLong(field.substr(std::min(middle + 1, field.size())));
        const std::string_view name = field.substr(0, middle);
        if (!number)
            continue;
        if (name == "ID")
            item.ID = static_cast<int>(*number);
        else if (name == "amount")
            item.amount = static_cast<std::uint32_t>(*number);
        else if (name == "durability")
            item.durability = static_cast<int>(*number);
        else if (name == "repair")
            item.repair = static_cast<int>(*number);
    }
    return item;
}

} // namespace

bool RaidState::RaiderRober(const std::vector<BuildingItem>& roberItems) {
    if (!raiderItems.empty())
        return false;
    if (Raider::Looting)
        raiderItems = Raider::Looting(roberItems);
    PlayerPrefsExtend::SetString("RaiderItems", TextOf(raiderItems));
    return !raiderItems.empty();
}

void RaidState::RaiderFinish() {
    raiderItems.clear();
    PlayerPrefsExtend::SetString("RaiderItems", "");
}

bool RaidState::RaiderLooting() {
    PlayerPrefsX::SetBool("isRaiderAttackPassed", true);
    return true;
}

void RaidState::LoadRaiderItems() {
    const std::string stored = PlayerPrefsExtend::GetString("RaiderItems");
    raiderItems.clear();
    for (std::string_view record : PartsOf(stored, ';'))
        if (const ItemsLooting item = ItemFrom(record); item.ID >= 0)
            raiderItems.push_back(item);
}

} // namespace game
