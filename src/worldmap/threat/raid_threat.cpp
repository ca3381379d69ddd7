/*
 * Keeps in stored values which neighbour has been provoked and when his people will strike. A
 * neighbour's key is absent until Provoke sets it to 1, and TakeNews turns that into 0, so a
 * provocation is told once. Begin starts a strike, which ends either in BuyOff or in the handler
 * that runs when the hero comes home.
 */
#include "worldmap/threat/raid_threat.hpp"

#include "core/game_dates.hpp"
#include "core/move_hero.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raid_state.hpp"
#include "core/saving.hpp"
#include "core/visited_place.hpp"
#include "runtime/math/random.hpp"
#include "runtime/services/clock.hpp"

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<int> kHours{"randomeAttackHouse"};
constexpr StoredValue<std::string> kSince{"ShowPopupAttackTime"};
constexpr StoredValue<int> kAskedFrom{"RaidThreatAskedFrom"}; // gold; none: he has answered

std::string NewsKey(const std::string& neighbour) {
    return "isPlayerBeganRaiding" + neighbour;
}

void End() {
    kAskedFrom.Forget();
    kHours.Forget();
    kSince.Forget();
}

} // namespace

bool RaidThreat::Looms(const std::string& neighbour) {
    return !PlayerPrefsExtend::HasKey(NewsKey(neighbour));
}

void RaidThreat::Provoke(const std::string& neighbour) {
    if (Looms(neighbour))
        PlayerPrefsExtend::SetInt(NewsKey(neighbour), 1);
}

void RaidThreat::Forget(const std::string& neighbour) {
    PlayerPrefsExtend::DeleteKey(NewsKey(neighbour));
}

bool RaidThreat::TakeNews() {
    for (const std::string& neighbour : {std::string(), kNairborRoda.Get()})
        if (PlayerPrefsExtend::GetInt(NewsKey(neighbour)) == 1) {
            PlayerPrefsExtend::SetInt(NewsKey(neighbour), 0);
            return true;
        }
    return false;
}

void RaidThreat::Begin() {
    GameDates::WriteTimestamp(kSince.key, TrustedClock::LocalNow());
    kHours.Set(Random::Int(1, 25));
    // No gold at all is enough for this, so the question is open at once.
    kAskedFrom.Set(0);
}

bool RaidThreat::AwaitsAnswer() {
    return kAskedFrom.Exists() && PlayerState::Instance->gold >= static_cast<float>(kAskedFrom.Get());
}

void RaidThreat::LetThemCome(int price) {
    // BuyOff has already ended the strike when its window hides. Without this check a payer left
    // with too little gold would be asked again.
    if (!Pending())
        return;
    if (PlayerState::Instance->gold < static_cast<float>(price))
        kAskedFrom.Set(price);
    else
        kAskedFrom.Forget();
}

float RaidThreat::SecondsLeft() {
    // Counts from a full day, not from the drawn hours: with 5 drawn and 2 gone it still gives 22
    // hours.
    return static_cast<float>(kSecondsADay - GameDates::SecondsSince(kSince.key).value_or(0));
}

bool RaidThreat::Pending() {
    return kHours.Exists();
}

bool RaidThreat::BuyOff(int price) {
    const PlayerPrefsExtend::OneCommit together;
    if (!PlayerState::Instance->Pay(static_cast<float>(price)))
        return false;
    End();
    PlayerPrefsExtend::Save();
    return true;
}

static const int settles = HeroComesHome.Add([] {
    if (!RaidThreat::Pending())
        return;
    const auto since = GameDates::SecondsSince(kSince.key);
    // With 5 hours drawn, nothing happens before 18000 seconds have passed. A missing timestamp
    // counts as due.
    if (since && *since < kHours.Get() * 3600)
        return;
    RaidState::Instance->RaiderLooting();
    End();
});

} // namespace game
