/*
 * Works out which day of the row the player has reached and pays that day's gift. GiveReward
 * derives the day from the date of the last gift and the stored count, then grants the matching
 * entry of dataRewards. Draw keeps each result in the preferences, so a gift displayed earlier is
 * the one that is paid.
 */
#include "store/daily_reward.hpp"

#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "inventory/loot_generator.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "quests/daily/straight_days.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/load_once.hpp"
#include "store/sales.hpp"

namespace game {

namespace {

constexpr StoredValue<int> kLastDay{"DayRodaEntered"}; // since 1970, by the player's calendar

struct DailyRewards {
    std::vector<LootGeneratorSettings> rewards; // a day each, of which one thing is drawn
    DESCRIBE(DailyRewards, (), rewards)
    static const std::vector<LootGeneratorSettings>& Get() {
        static const auto* const table = rt::LoadRecordOnce<DailyRewards>("store", "daily");
        static const std::vector<LootGeneratorSettings> none;
        // Without the table the list is empty, and GiveReward then pays nothing.
        return table ? table->rewards : none;
    }
};

DataDailyReward Draw(std::size_t day) {
    const std::string number = std::to_string(day);
    const std::string item = "DailyReward_ID_" + number, amount = "DailyReward_Amount_" + number;
    const DataDailyReward kept{ItemName{PlayerPrefsExtend::GetInt(item)}, PlayerPrefsExtend::GetInt(amount)};
    // A kept draw counts only while its amount is positive and the database still knows the item;
    // otherwise the day is drawn again and overwritten.
    if (PlayerPrefsExtend::HasKey(item) && kept.amount > 0 && ItemManager::database().Find(kept.itemID))
        return kept;
    ItemList drawn;
    // A draw may bring nothing, so it is repeated. Each day's settings must be able to yield
    // something, or this never ends.
    while (drawn.empty())
        drawn = DrawLoot(DailyRewards::Get()[day], 1);
    const DataDailyReward reward{drawn.front()->ID(), static_cast<int>(drawn.front()->currentStackSize)};
    PlayerPrefsExtend::SetInt(item, NumberOf(reward.itemID));
    PlayerPrefsExtend::SetInt(amount, reward.amount);
    return reward;
}

void Grant(const DataDailyReward& reward) {
    PlayerState& player = *PlayerState::Instance;
    if (reward.itemID == ItemName::Money_Gold)
        player.Earn(static_cast<float>(reward.amount));
    else if (reward.itemID == ItemName::Heal_Reanimator)
        Sales::GiveReanimator(reward.amount);
    else
        Mails::AddMailItem(reward.itemID, reward.amount, 0);
}

} // namespace

std::vector<DataDailyReward> DailyReward::dataRewards() {
    std::vector<DataDailyReward> rewards;
    for (std::size_t day = 0; day < DailyRewards::Get().size(); ++day)
        rewards.push_back(Draw(day));
    return rewards;
}

bool DailyReward::GiveReward() {
    const int days = static_cast<int>(DailyRewards::Get().size());
    const int today = GameDates::CurrentDateLocal() / rt::kSecondsADay, last = kLastDay.Get();
    // If today is day 20000, a last gift on 20000 or 20001 means he had it, which covers a
    // calendar that slipped back by a day. One on 20005 doesn't block him, and the row begins
    // anew.
    const bool had = last == today || last == today + 1; // farther ahead he would wait for as long
    if (had || !PlayerState::Instance || days == 0)
        return false;
    const PlayerPrefsExtend::OneCommit together;
    // With ten days, a count of 9 from yesterday gives 10, and a count of 10 gives 1. A gap gives
    // 1 as well.
    const int day = last == today - 1 ? kStraightDays.Get() % days + 1 : 1;
    kLastDay.Set(today);
    kStraightDays.Set(day);
    // Old draws must go before dataRewards is called. Deleting the ids is enough, as Draw looks
    // for that key first; the keys count from 0, the days from 1.
    if (day == 1)
        for (int i = 0; i < days; ++i)
            PlayerPrefsExtend::DeleteKey("DailyReward_ID_" + std::to_string(i));
    Grant(dataRewards()[static_cast<std::size_t>(day - 1)]);
    if (day == days)
        PlayerState::ProlongExperienceTime(1);
    PlayerPrefsExtend::Save();
    return true;
}

} // namespace game
