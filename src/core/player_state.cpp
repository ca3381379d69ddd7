#include "core/player_state.hpp"

#include "core/event_manager.hpp"
#include "core/messenger.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/skills_state.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

namespace {

// Skill points that a level brings.
int PointsOfLevel(int level) {
    static constexpr int rich[] = {2, 6, 10, 14, 16, 18, 22, 28, 32, 34, 40, 46, 52, 58, 64, 70, 76, 82, 88};
    if (level <= 0)
        return 0;
    return std::ranges::binary_search(rich, level) ? 3 : 1;
}

} // namespace

void PlayerState::Keep(PlayerStat stat, const char* key, float value, bool fireEvents) {
    PlayerPrefsExtend::SetFloat(key, value);
    StatSaved(stat, value, fireEvents);
}

void PlayerState::SaveGold(float value) {
    gold = value;
    Keep(PlayerStat::Gold, "Gold", gold, false);
    Messenger<>::Broadcast("UPDATE_COIN_ENERGY", DONT_REQUIRE_LISTENER);
}
void PlayerState::SaveHP(float value, bool fireEvents) {
    HP = std::min(value, 100 - radiation);
    Keep(PlayerStat::HP, "HP", HP, fireEvents);
}
void PlayerState::SaveRadiation(float value, bool fireEvents) {
    radiation = value;
    Keep(PlayerStat::Radiation, "Radiation", radiation, fireEvents);
}
void PlayerState::SaveHunger(float value, bool fireEvents) {
    hunger = value;
    Keep(PlayerStat::Hunger, "Hunger", hunger, fireEvents);
}
void PlayerState::SaveWater(float value, bool fireEvents) {
    water = value;
    Keep(PlayerStat::Water, "Water", water, fireEvents);
}

void PlayerState::SaveLVL(float level, bool fireEvents) {
    LVL = ToInt(level);
    Keep(PlayerStat::LVL, "LVL", level, fireEvents);
    ChangePoints(PointsOfLevel(LVL));
    EventManager::TriggerEvent("ChangeCountBlueprintsNotLearning");
}

void PlayerState::SaveExperience(float experience, bool fireEvents) {
    Experience = ToInt(experience);
    Keep(PlayerStat::Experience, "Experience", experience, fireEvents);
}

void PlayerState::AddExperience(int deltaExp) {
    if (deltaExp < 0)
        return;
    if (SkillsState::IsXpBoosterActive())
        deltaExp *= 2;
    SaveExperience(static_cast<float>(Experience) + static_cast<float>(deltaExp), true);
    ExperienceAdded(deltaExp);
}

void PlayerState::ChangePoints(int pointsAddOrSub) {
    points = std::max(points + pointsAddOrSub, 0);
    PlayerPrefsExtend::SetInt("Points", points);
}

int PlayerState::Reanimator() {
    return PlayerPrefsExtend::GetInt("Reanimator", 1);
}
void PlayerState::SaveReanimator(int count) {
    PlayerPrefsExtend::SetInt("Reanimator", count);
    StatSaved(PlayerStat::Reanimator, static_cast<float>(count), false);
}

void PlayerState::SetReputation(int value) {
    reputation = std::max(value, 0);
    PlayerPrefsExtend::SetInt("Reputation", reputation);
}

DateTime PlayerState::ExperienceTime() {
    const std::string text = PlayerPrefsExtend::GetString("ExperienceTime", "1/1/2000");
    if (const auto end = DateTime::Parse(text))
        return *end;
    Log::Warning("ExperienceTime \"{}\" is no date; the booster counts as over", text);
    SetExperienceTime(DateTime::Of(2000, 1, 1)); // said once, not at every gain
    return DateTime::Of(2000, 1, 1);
}
void PlayerState::SetExperienceTime(const DateTime& end) {
    PlayerPrefsExtend::SetString("ExperienceTime", end.Format());
}
void PlayerState::ProlongExperienceTime(int days) {
    DateTime end = TrustedClock::LocalNow();
    end.ticks = std::max(end.ticks, ExperienceTime().ticks) + days * 86400 * kTicksASecond;
    SetExperienceTime(end);
    ExperienceTimeProlonged();
}

void PlayerState::LoadStats() {
    gold = PlayerPrefsExtend::GetFloat("Gold", 25);
    Messenger<>::Broadcast("UPDATE_COIN_ENERGY", DONT_REQUIRE_LISTENER);
    HP = PlayerPrefsExtend::GetFloat("HP", 100);
    LVL = ToInt(std::nearbyint(PlayerPrefsExtend::GetFloat("LVL", 1)));
    Experience = ToInt(std::nearbyint(PlayerPrefsExtend::GetFloat("Experience")));
    radiation = PlayerPrefsExtend::GetFloat("Radiation");
    hunger = PlayerPrefsExtend::GetFloat("Hunger", 100);
    water = PlayerPrefsExtend::GetFloat("Water", 100);
    points = PlayerPrefsExtend::GetInt("Points", 1);
}

void PlayerState::LoadReputation() {
    SetReputation(PlayerPrefsExtend::GetInt("Reputation"));
}

} // namespace game
