/*
 * Counts recent deaths from a list in memory and keeps the radio's waiting messages as a text of
 * flags in the store. Each change of a flag reads the text through GetRadioMsg, which replaces a
 * damaged one first.
 */
#include "core/run_notes.hpp"

#include "core/stored_value.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

constexpr StoredValue<std::string> kRadioMsg{"RadioMsg", "0100011"};

RunNotes::RunNotes() = default;
RunNotes::~RunNotes() = default;

void RunNotes::SetDeadTime(const DateTime& time) {
    deadTime.push_back(time);
}

int RunNotes::GetDiedStraight(int minute) const {
    if (deadTime.size() < 2)
        return static_cast<int>(deadTime.size());
    const std::int64_t since = TrustedClock::LocalNow().ticks - minute * 60 * kTicksASecond;
    int count = 0;
    // Walks back from the newest death and stops at the first one outside the window, which relies
    // on deaths being added in order of time.
    for (auto death = deadTime.rbegin(); death != deadTime.rend() && death->ticks > since; ++death)
        ++count;
    return count;
}

void RunNotes::StopCollectData() {
    deadTime.clear();
    CollectDeadsData = 0;
}

void RunNotes::RadioMsg(RadioWave wave, int send) {
    std::string waves = GetRadioMsg();
    // The enum starts at 1 and the text at 0: PlaneCrash is 5 and sets the character at index 4.
    waves.at(static_cast<std::size_t>(wave) - 1) = send > 0 ? '1' : '0';
    kRadioMsg.Set(waves);
}

std::string RunNotes::GetRadioMsg() {
    std::string waves = kRadioMsg.Get();
    // The length matters as much as the characters, for at() in RadioMsg throws when the text is
    // too short.
    if (waves.size() == 7 && waves.find_first_not_of("01") == waves.npos)
        return waves;
    Log::Warning("RadioMsg \"{}\" is damaged; the radio starts anew", waves);
    kRadioMsg.Set(kRadioMsg.otherwise);
    return kRadioMsg.otherwise;
}

} // namespace game
