/*
 * Holds the player's values in fields and mirrors them in the store. A saver for a need brings the
 * value within bounds, sets the field and calls Keep, which stores it and raises StatSaved. Values
 * act on each other: radiation lowers the most health he can have, and experience leads through
 * SaveLVL to skill points. LoadStats has to fill the fields first, because the savers work from
 * them.
 */
#include "core/player_state.hpp"

#include "core/event_manager.hpp"
#include "core/game_dates.hpp"
#include "core/messenger.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/skills_state.hpp"
#include "core/stored_value.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

namespace {

constexpr float kFull = 100, kMostGold = 1e9f;
constexpr int kMostLevel = 9999, kMostExperience = 1'000'000, kMostCounted = 1'000'000'000;

// The number after each key equals the field's initial value in PlayerState; change the two
// together.
constexpr StoredValue<float> kGold{"Gold", 25, 0, kMostGold}, kHP{"HP", kFull, 0, kFull},
    kLVL{"LVL", 1, 1, kMostLevel}, kExperience{"Experience", 0, 0, kMostExperience},
    kRadiation{"Radiation", 0, 0, kFull}, kHunger{"Hunger", kFull, 0, kFull},
    kWater{"Water", kFull, 0, kFull};
constexpr StoredValue<int> kPoints{"Points", 1, 0, kMostCounted};
constexpr StoredValue<int> kReanimator{"Reanimator", 1, 0, kMostCounted};
constexpr StoredValue<int> kReputation{"Reputation"};
constexpr StoredValue<std::string> kExperienceTime{"ExperienceTime", "1/1/2000"};

// Skill points that a level brings.
int PointsOfLevel(int level) {
    // Must stay in rising order for the binary search. Level 6 brings 3 points, level 7 brings 1.
    static constexpr int rich[] = {2, 6, 10, 14, 16, 18, 22, 28, 32, 34, 40, 46, 52, 58, 64, 70, 76, 82, 88};
    if (level <= 0)
        return 0;
    return std::ranges::binary_search(rich, level) ? 3 : 1;
}

} // namespace

void PlayerState::Keep(PlayerStat stat, const char* key, float value, bool fireEvents) {
    // Stored before the signal, so a listener that reads the store finds the new value.
    PlayerPrefsExtend::SetFloat(key, value);
    StatSaved(stat, value, fireEvents);
}

void PlayerState::SaveGold(float value) {
    gold = std::clamp(value, 0.f, kMostGold);
    Keep(PlayerStat::Gold, kGold.key, gold, false);
    Messenger<>::Broadcast(MapEvents::UPDATE_COIN_ENERGY, DONT_REQUIRE_LISTENER);
}

bool PlayerState::Pay(float price) {
    if (gold < price)
        return false;
    SaveGold(gold - price);
    return true;
}

// Radiation alone leaves the last point: only what hurts him kills.
float PlayerState::MostHP() const {
    // Radiation 30 leaves 70; radiation 100 leaves 1.
    return std::max(1.f, kFull - radiation);
}
// Whoever has 0 is dead, whatever the way there: food and medicine no longer help him, only Recover() does.
void PlayerState::SaveHP(float value, bool fireEvents) {
    if (HP <= 0)
        return;
    HP = std::clamp(value, 0.f, MostHP());
    if (HP < 1) // he reads whole points
        HP = MustLive() ? 1 : 0;
    Keep(PlayerStat::HP, kHP.key, HP, fireEvents);
}

void PlayerState::SaveRadiation(float value, bool fireEvents) {
    const float before = std::exchange(radiation, std::clamp(value, 0.f, kFull));
    Keep(PlayerStat::Radiation, kRadiation.key, radiation, fireEvents);
    // Compares values within bounds: from 95 to a requested 110 the rise is 5, and at 100 there is
    // none.
    if (fireEvents && radiation > before)
        Suffers({PlayerStat::Radiation, static_cast<int>(radiation - before)});
    // Health must follow the lowered limit: with 80 health, radiation 40 cuts it to 60.
    if (HP > MostHP())
        SaveHP(HP, fireEvents);
}

void PlayerState::SaveHunger(float value, bool fireEvents) {
    hunger = std::clamp(value, 0.f, kFull);
    Keep(PlayerStat::Hunger, kHunger.key, hunger, fireEvents);
    // Tests the value asked for, as the field never falls below 0; reaching exactly 0 does not
    // hurt yet. If water is used up as well, the damage is 2 and SaveWater stays silent.
    if (fireEvents && value < 0)
        Suffers({PlayerStat::Hunger, water > 0 ? 1 : 2}); // for both
}
void PlayerState::SaveWater(float value, bool fireEvents) {
    water = std::clamp(value, 0.f, kFull);
    Keep(PlayerStat::Water, kWater.key, water, fireEvents);
    if (fireEvents && value < 0 && hunger > 0) // else hunger alone hurts
        Suffers({PlayerStat::Water, 1});
}

void PlayerState::Recover() {
    GameDates::SetDateLiveInGame(TrustedClock::LocalNow());
    // Set directly, because SaveHP turns away whoever has 0.
    HP = kFull;
    SaveRadiation(0, true); // first: it limits health
    SaveHP(kFull, true);
    SaveHunger(kFull, true);
    SaveWater(kFull, true);
}

void PlayerState::SaveLVL(float level, bool fireEvents) {
    LVL = std::clamp(ToInt(level), 1, kMostLevel);
    Keep(PlayerStat::LVL, kLVL.key, static_cast<float>(LVL), fireEvents);
    ChangePoints(PointsOfLevel(LVL));
    EventManager::TriggerEvent(Events::ChangeCountBlueprintsNotLearning);
}

void PlayerState::SaveExperience(float experience, bool fireEvents) {
    Experience = std::clamp(ToInt(experience), 0, kMostExperience);
    // One gain can bring several levels: at level 1, 1200 experience pays 500, then 600, and
    // leaves 100 at level 3. The cost is taken off before SaveLVL, which raises it. From level
    // 9997 on, the cost exceeds kMostExperience, so the loop ends.
    while (Experience >= ExperienceForLevel()) {
        Experience -= ExperienceForLevel();
        SaveHP(kFull, true);
        SaveLVL(static_cast<float>(LVL + 1), true);
    }
    Keep(PlayerStat::Experience, kExperience.key, static_cast<float>(Experience), fireEvents);
}

void PlayerState::AddExperience(int deltaExp) {
    if (deltaExp < 0)
        return;
    if (SkillsState::IsXpBoosterActive())
        deltaExp = std::min(deltaExp, kMostExperience) * 2;
    SaveExperience(static_cast<float>(Experience) + static_cast<float>(deltaExp), true);
    ExperienceAdded(deltaExp);
}

void PlayerState::ChangePoints(int pointsAddOrSub) {
    points = std::clamp(points + pointsAddOrSub, 0, kMostCounted);
    kPoints.Set(points);
}

int PlayerState::Reanimator() {
    return kReanimator.Get();
}
void PlayerState::SaveReanimator(int count) {
    kReanimator.Set(count);
    StatSaved(PlayerStat::Reanimator, static_cast<float>(count), false);
}

void PlayerState::SetReputation(int value) {
    reputation = std::clamp(value, 0, kMostCounted);
    kReputation.Set(reputation);
}

DateTime PlayerState::ExperienceTime() {
    const std::string text = kExperienceTime.Get();
    if (const auto end = DateTime::Parse(text))
        return *end;
    Log::Warning("ExperienceTime \"{}\" is no date; the booster counts as over", text);
    SetExperienceTime(DateTime::Of(2000, 1, 1)); // said once, not at every gain
    return DateTime::Of(2000, 1, 1);
}
void PlayerState::SetExperienceTime(const DateTime& end) {
    kExperienceTime.Set(end.Format());
}
void PlayerState::ProlongExperienceTime(int days) {
    DateTime end = TrustedClock::LocalNow();
    // Adds to the later of now and the present end: with 2 days left, 7 more make 9; after the
    // end, they count from now.
    end.ticks = std::max(end.ticks, ExperienceTime().ticks) + days * kSecondsADay * kTicksASecond;
    SetExperienceTime(end);
    ExperienceTimeProlonged();
}

void PlayerState::LoadStats() {
    gold = kGold.Get();
    Messenger<>::Broadcast(MapEvents::UPDATE_COIN_ENERGY, DONT_REQUIRE_LISTENER);
    // Levels and experience are stored as floats, so they are rounded back to whole numbers.
    LVL = ToInt(std::nearbyint(kLVL.Get()));
    Experience = ToInt(std::nearbyint(kExperience.Get()));
    radiation = kRadiation.Get();
    // Needs the radiation loaded above, since MostHP depends on it.
    HP = std::min(kHP.Get(), MostHP());
    hunger = kHunger.Get();
    water = kWater.Get();
    points = kPoints.Get();
    // Stands after all the loading, which would otherwise overwrite what Recover sets.
    if (HP <= 0 || kDie.Get()) // nobody begins dead; what he carries is what was stored
        Recover();
    if (Experience >= ExperienceForLevel()) // gained by a version that left the level to the screen
        SaveExperience(static_cast<float>(Experience), false);
}

void PlayerState::LoadReputation() {
    // Going through the setter brings a stored value within bounds and writes it back.
    SetReputation(kReputation.Get());
}

} // namespace game
