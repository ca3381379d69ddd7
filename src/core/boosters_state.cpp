/*
 * Holds the running boosters in memory and in the stored preferences at once: the setters write
 * both, and LoadBoosters fills the array from the store. One booster takes three keys, its plain
 * name for the value and that name with "Date" and "Icon" added.
 */
#include "core/boosters_state.hpp"

#include "core/player_prefs_extend.hpp"

#include <limits>

namespace game {

namespace {

// The enum's number picks the key, so both lists must keep the same order; a key that changes
// loses what is stored under it.
std::string KeyOf(Booster booster) {
    static constexpr const char* keys[] = {"ResistanceDamage", "DamageColdWeapons", "InvisibleGenom",
                                           "HealthRegenerator", "SpeedAccelerator"};
    return keys[static_cast<std::size_t>(booster)];
}

} // namespace

void BoostersState::SaveValue(Booster booster, float value) {
    boosters_[static_cast<std::size_t>(booster)].value = value;
    PlayerPrefsExtend::SetFloat(KeyOf(booster), value);
}
void BoostersState::SaveDate(Booster booster, int date) {
    boosters_[static_cast<std::size_t>(booster)].date = date;
    PlayerPrefsExtend::SetInt(KeyOf(booster) + "Date", date);
}
void BoostersState::SaveIcon(Booster booster, ItemName icon) {
    boosters_[static_cast<std::size_t>(booster)].icon = icon;
    PlayerPrefsExtend::SetInt(KeyOf(booster) + "Icon", NumberOf(icon));
}

// Writes the empty values through the setters, so the booster doesn't come back with the next
// load.
void BoostersState::Clear(Booster booster) {
    SaveValue(booster, 0);
    SaveDate(booster, 0);
    SaveIcon(booster, kNoItem);
}

void BoostersState::LoadBoosters() {
    for (Booster booster : kBoosters)
        boosters_[static_cast<std::size_t>(booster)] = {
            PlayerPrefsExtend::GetFloatWithin(KeyOf(booster), 0, 0, 1000),
            PlayerPrefsExtend::GetIntWithin(KeyOf(booster) + "Date", 0, 0, std::numeric_limits<int>::max()),
            ItemName{PlayerPrefsExtend::GetInt(KeyOf(booster) + "Icon", -1)}};
}

} // namespace game
