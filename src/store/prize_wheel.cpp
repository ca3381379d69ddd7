/*
 * Holds the rules of the prize wheel apart from its display. A spin goes from Fields, which draws
 * the things from pack0, to Draw, which returns the index of the winner among those same fields,
 * and on to Give. The pool itself is not changed: things are removed from copies. The wait between
 * spins is separate and rests on one stored moment, which OnStartTimer writes and totalTime
 * compares with the clock.
 */
#include "store/prize_wheel.hpp"

#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "items/mails.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "store/loot_boxes.hpp"
#include "store/store_packs.hpp"

#include <fmt/format.h>

#include <cmath>

namespace game {
using namespace rt;

namespace {

constexpr const char* kFree = "SecretBoxTimer"; // when he may spin again
constexpr float kAlways = 100;                  // chance of what no wheel lacks

// Leaves out what has the weight kAlways, because Fields puts that on the wheel beforehand and it
// would otherwise stand there twice.
StoreItems Group(const StoreItems& pool, std::initializer_list<SecretItemGroup> groups) {
    StoreItems found;
    for (const StoreItem& thing : pool)
        if (thing.chanceBox != kAlways && std::ranges::find(groups, thing.group) != groups.end())
            found.push_back(thing);
    return found;
}

void Remove(StoreItems& from, ItemName item) {
    // Removes all entries of the item, whatever their number, so that it cannot be drawn a second
    // time from this list.
    std::erase_if(from, [item](const StoreItem& thing) { return thing.item == item; });
}

} // namespace

std::vector<ItemName> PrizeWheel::RareThings(std::size_t count) {
    StoreItems rare = Group(*StorePacks::Instance->pack0, {SecretItemGroup::red, SecretItemGroup::yellow});
    std::vector<ItemName> things;
    // Each remaining entry is picked without regard to its weight. If the rare things run out
    // first, fewer than count come back.
    while (things.size() < count && !rare.empty()) {
        things.push_back(rare[static_cast<std::size_t>(Random::Int(0, static_cast<int>(rare.size())))].item);
        Remove(rare, things.back());
    }
    return things;
}

StoreItems PrizeWheel::Fields() {
    const StoreItems& pool = *StorePacks::Instance->pack0;
    StoreItems fields;
    for (const StoreItem& thing : pool)
        if (thing.chanceBox == kAlways)
            fields.push_back(thing);
    using enum SecretItemGroup;
    // Adds up to 1 + 1 + 3 + 4 = 9 fields to the fixed ones. A group with too few different items
    // leaves the wheel smaller.
    for (const auto& [group, count] : {std::pair{red, 1}, {yellow, 1}, {green, 3}, {blue, 4}}) {
        StoreItems left = Group(pool, {group});
        for (int i = 0; i < count && !left.empty(); ++i) {
            fields.push_back(LootBoxes::Draw(left));
            Remove(left, fields.back().item);
        }
    }
    return fields;
}

std::size_t PrizeWheel::Draw(const StoreItems& fields) {
    // Running totals of the weights: 5, 3 and 2 become 5, 8 and 10. The totals keep the order of
    // the fields, so the chosen index fits both lists.
    std::vector<float> sums;
    for (const StoreItem& field : fields)
        sums.push_back((sums.empty() ? 0 : sums.back()) + field.chanceWin);
    return static_cast<std::size_t>(LootBoxes::Choose(sums));
}

void PrizeWheel::Give(const StoreItem& prize) {
    if (prize.item != ItemName::Money_Gold)
        Mails::AddMailItem(prize.item, prize.number, 0);
    else if (PlayerState* player = PlayerState::Instance.Get())
        player->Earn(static_cast<float>(prize.number));
}

void SecretBoxTimer::OnStartTimer() {
    GameDates::WriteTimestamp(kFree, TrustedClock::UtcNow().Plus(waitingTime));
    // Saved at once; otherwise quitting now could bring the free spin back.
    PlayerPrefsExtend::Save();
}

double SecretBoxTimer::totalTime() {
    const auto left = [](const DateTime& end) {
        return static_cast<double>(end.ToUtc().ticks - TrustedClock::UtcNow().ticks) /
               static_cast<double>(kTicksASecond);
    };
    const DateTime end = GameDates::ReadTimestamp(kFree, {});
    // No stored moment means that no wait has begun.
    if (!end.ticks)
        return 0;
    // A wait is never longer than waitingTime when it starts, so more than 3600 seconds left
    // cannot be right. With five hours left, the end is moved to 1800 seconds from now and the
    // countdown goes on from there.
    if (left(end) > waitingTime) { // the clock was set back
        GameDates::WriteTimestamp(kFree, TrustedClock::UtcNow().Plus(waitingTime / 2));
        return waitingTime / 2;
    }
    return std::max(0., left(end));
}

std::string SecretBoxTimer::Text(double seconds) {
    // Rounded before it is split, so 59.6 seconds become "01m 00s" and not "00m 60s".
    const int left = static_cast<int>(std::lround(seconds));
    return fmt::format("{:02}{} {:02}{}", left / 60, Locale::TextOr("Death_Popup/Minute_Char", "m"),
                       left % 60, Locale::TextOr("Death_Popup/Second_Char", "s"));
}

} // namespace game
