/*
 * Reads the clock in whole seconds and keeps moments in the store as the decimal text of a
 * DateTime's binary form. The functions that work with stored dates all go through ReadTimestamp
 * and WriteTimestamp, so this form is known only there.
 */
#include "core/game_dates.hpp"

#include "core/player_prefs_extend.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

constexpr StoredValue<std::string> kBorn{"dateLiveInGame"};

int GameDates::CurrentDate() {
    return static_cast<int>(TrustedClock::Seconds());
}
int GameDates::CurrentDateLocal() {
    return static_cast<int>((TrustedClock::LocalNow().ticks - kTicksAt1970) / kTicksASecond);
}

DateTime GameDates::ReadTimestamp(const std::string& key, const DateTime& defaultValue) {
    const std::string text = PlayerPrefsExtend::GetString(key, "0");
    const auto packed = ParseLong(text);
    if (!packed)
        Log::Warning("{} \"{}\" is no date", key, text);
    // A missing key reads as "0" and, like text that is no number, gives the default; only the
    // latter is logged.
    return packed.value_or(0) ? DateTime::FromBinary(*packed) : defaultValue;
}
void GameDates::WriteTimestamp(const std::string& key, const DateTime& time) {
    PlayerPrefsExtend::SetString(key, std::to_string(time.ToBinary()));
}
std::optional<std::int64_t> GameDates::SecondsSince(const std::string& key) {
    const DateTime then = ReadTimestamp(key, {}), now = TrustedClock::LocalNow();
    if (!then.ticks)
        return {};
    // If the stored moment lies 50 seconds ahead, it is moved to now and the result is 0; a call
    // 10 seconds later gives 10.
    if (then.ticks > now.ticks)
        WriteTimestamp(key, now);
    return std::max<std::int64_t>(0, now.ticks - then.ticks) / kTicksASecond;
}

DateTime GameDates::dateLiveInGame() {
    const DateTime now = TrustedClock::LocalNow();
    // The first call stores the present moment, so a mere question for the date can write to the
    // store.
    if (!kBorn.Exists() || ReadTimestamp(kBorn.key, now).ToUnix() > now.ToUnix()) // the clock was wrong then
        SetDateLiveInGame(now);
    return ReadTimestamp(kBorn.key, now);
}
void GameDates::SetDateLiveInGame(const DateTime& time) {
    WriteTimestamp(kBorn.key, time);
}

int GameDates::TimeRodaSaveOnDevice() {
    return kTimeOfSave.Get();
}
void GameDates::SetTimeRodaSaveOnDevice(int time) {
    kTimeOfSave.Set(time);
}

} // namespace game
