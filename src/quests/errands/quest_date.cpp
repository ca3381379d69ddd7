/*
 * Stores moments as text in the player prefs and turns them into seconds left by TrustedClock;
 * SecondsLeft also rewrites a date that lies too far ahead.
 */
#include "quests/errands/quest_date.hpp"

#include "core/player_prefs_extend.hpp"

namespace game::QuestDate {
using namespace rt;

std::optional<DateTime> Read(const std::string& key) {
    auto date = DateTime::Parse(PlayerPrefsExtend::GetString(key));
    if (date)
        date->kind = DateTime::Kind::Local;
    return date;
}

void Write(const std::string& key, const DateTime& local) {
    PlayerPrefsExtend::SetString(key, local.Format());
}

void WriteIn(const std::string& key, double seconds) {
    Write(key, TrustedClock::LocalNow().Plus(seconds));
}

void Forget(const std::string& key) {
    PlayerPrefsExtend::SetString(key, "");
}

std::optional<double> SecondsLeft(const std::string& key, double most, double instead) {
    const auto date = Read(key);
    if (!date)
        return {};
    const auto left = static_cast<double>(date->ticks - TrustedClock::LocalNow().ticks) /
                      static_cast<double>(kTicksASecond);
    if (left <= most)
        return left;
    // The replacement is stored too, so the next call counts down from it: with most 100 and
    // instead 50, a date 120 seconds ahead becomes 50.
    WriteIn(key, instead);
    return instead;
}

} // namespace game::QuestDate
