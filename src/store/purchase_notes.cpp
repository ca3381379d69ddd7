/*
 * Chooses the sentence that goes with a pack before, during and after its purchase. PurchaseNote
 * follows the state in Purchaser::buying and falls back on Beforehand when there is nothing to
 * report. What it says then depends on where the things go, by mail or straight to the player,
 * which ComesByMail decides. GoldWellSpent serves purchases for gold, which do not pass through
 * that state.
 */
#include "store/purchase_notes.hpp"

#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "core/time_left.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "store/loot_boxes.hpp"
#include "store/pack_preview.hpp"
#include "store/purchaser.hpp"
#include "store/store_packs.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

std::string Say(const char* term) {
    return Locale::TextOr(term, "");
}

std::string WithTimeOfBooster(const char* term) {
    constexpr std::int64_t halfAnHour = 1800; // a day that has just begun is a whole day
    // The end of the booster is compared with local time, so both have to stay on the same clock.
    // With 86,390 seconds left, TimeLeft is given 88,190, which is still more than a day.
    const std::int64_t left = PlayerState::ExperienceTime().ticks - TrustedClock::LocalNow().ticks;
    return Locale::Fill(Say(term), "time", TimeLeft(static_cast<double>(left / kTicksASecond + halfAnHour)));
}

// Gold, boosters and reanimators are the exceptions that take effect at once.
bool ComesByMail(const StoreItem& entry) {
    return entry.item != ItemName::Money_Gold && entry.item != ItemName::Resources_XpBoosters &&
           entry.item != ItemName::Heal_Reanimator;
}

// Who pays for reanimators too would look for them among the mail.
std::string ByMail(const StoreItems& pack, const char* term) {
    const bool drones = std::ranges::find(pack, ItemName::Heal_Reanimator, &StoreItem::item) != pack.end();
    return Say(term) + (drones ? " " + Say("Store/ReanimatorsAtOnce") : "");
}

// The order matters: having enough outweighs everything else, since the pack cannot be bought
// then, and one thing that comes by mail is enough for the mail note, even beside a booster. The
// pack must not be empty, because its first entry is read.
std::string Beforehand(const std::string& packID) {
    const StoreItems& pack = *StorePacks::Instance->Data(packID).pack;
    if (Purchaser::Instance->HasEnoughOf(packID))
        return Say("Store/HasEnough");
    if (std::ranges::any_of(pack, ComesByMail))
        return ByMail(pack, "Store/ComesByMail");
    if (pack.front().item == ItemName::Resources_XpBoosters && SkillsState::IsXpBoosterActive())
        return WithTimeOfBooster("Store/AddsToBooster");
    return Say("Store/AtOnce");
}

} // namespace

std::string PurchaseNote(const std::string& packID) {
    const StoreItems& pack = *StorePacks::Instance->Data(packID).pack;
    const bool box = LootBoxes::IsBox(packID), gold = PriceTag::Of(packID).gold;
    using enum Purchaser::Buying;
    // The state in Purchaser belongs to purchases for money. For a pack sold for gold it is passed
    // over, or the result of another purchase would appear here.
    switch (gold ? Nothing : Purchaser::Instance->buying) {
    case Nothing:
        return box ? Say("Store/Odds") : Beforehand(packID);
    case Waits:
        return Say("Store/Buying");
    case Given:
        // Once the bought boxes have been opened, the note goes back to the odds.
        if (box)
            return Say(LootBoxes::Unopened(packID) > 0 ? "Store/BoughtBox" : "Store/Odds");
        return std::ranges::any_of(pack, ComesByMail) ? ByMail(pack, "Store/Bought")
                                                      : Say("Store/BoughtAtOnce");
    case Unsaved:
        return Say("Store/Unsaved");
    case Unavailable:
        return Say("Store/Unavailable");
    case Cancelled:
        return Say("Store/Cancelled");
    case Declined:
        return Say("Store/Declined");
    }
    return "";
}

// Speaks of the first entry alone, so the pack needs at least one. The time of a booster is read
// now, so the call belongs after the booster has been added.
std::string GoldWellSpent(const PackData& pack) {
    const StoreItem& entry = pack.pack->front();
    if (entry.item == ItemName::Resources_XpBoosters)
        return WithTimeOfBooster("Store/BoosterRuns");
    const std::string text =
        Locale::Fill(Say("Store/GoldSpent"), "thing", ItemManager::database()[entry.item].nameLocalize());
    return Locale::Fill(text, "count", std::to_string(entry.number));
}

} // namespace game
