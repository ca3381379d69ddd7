/*
 * Runs the timers of the boosters and lets them outlast a restart. A stat that rises from nothing
 * starts one in StatChanged, TinctureTimers counts it down and Stop ends it. In memory a timer
 * holds the seconds left; BoostersState holds the value and the date of the end, from which
 * RestartTinctureTimers builds the timers again.
 */
#include "inventory/booster_timers.hpp"

#include "core/boosters_state.hpp"
#include "core/game_dates.hpp"
#include "core/saving.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"

namespace game {

const char* StatOf(Booster booster) {
    // The booster's number is the index, so the names must stand in the order of the enum, and a
    // new booster needs one here.
    static constexpr const char* names[] = {StatNames::ResistanceDamage, StatNames::DamageColdWeapons,
                                            StatNames::InvisibleGenom, StatNames::HealthRegenerator,
                                            StatNames::SpeedAccelerator};
    return names[static_cast<std::size_t>(booster)];
}

void BoosterTimers::ConnectBoosters(rt::Component& owner) {
    for (Booster booster : kBoosters)
        if (Stat* stat = PlayersStat(StatOf(booster)))
            stat->OnValueChanged.Add(owner,
                                     [this, booster](const Stat& changed) { StatChanged(booster, changed); });
    // This sets stats that are already being listened to. StatChanged lets them pass, since the
    // stored value of a running booster is above zero.
    RestartTinctureTimers();
    PlayerPrefsExtend::Saving.Add(owner, [this] { StoreEnds(); });
}

void BoosterTimers::SetBoosterStats() {
    const BoostersState* hub = BoostersState::Instance.Get();
    for (Booster booster : kBoosters)
        if (Stat* stat = hub ? PlayersStat(StatOf(booster)) : nullptr)
            stat->SetCurrentValueRaw(hub->Get(booster).value);
}

void BoosterTimers::StatChanged(Booster booster, const Stat& stat) {
    BoostersState* hub = BoostersState::Instance.Get();
    // Starts a booster only if none of its kind is stored as running and the stat is above zero.
    if (!hub || hub->Get(booster).value > 0 || stat.currentValue() <= 0)
        return;
    // Stored first: from here on, further changes of this stat count as those of a running
    // booster.
    hub->SaveValue(booster, stat.currentValue());
    if (Stat* duration = PlayersStat(StatNames::Invulnerability))
        duration->SetCurrentValueRaw(0, false);
    // Dates are in whole seconds: 90 seconds begun at 1000 end at 1090.
    hub->SaveDate(booster, GameDates::CurrentDate() + static_cast<int>(TotalTime(booster)));
    Of(booster).running = true;
    TimeLeft(booster, TotalTime(booster));
}

void BoosterTimers::TinctureTimers(float seconds) {
    for (Booster booster : kBoosters) {
        Timer& timer = Of(booster);
        if (!timer.running)
            continue;
        timer.totalTime -= seconds;
        if (timer.totalTime <= 0)
            Stop(booster);
        else
            TimeLeft(booster, timer.totalTime);
    }
}

// The game may have stood still since one began: minimised, or for a window.
void BoosterTimers::StoreEnds() {
    if (BoostersState* hub = BoostersState::Instance.Get())
        for (Booster booster : kBoosters)
            if (const Timer& timer = Of(booster); timer.running)
                hub->SaveDate(booster, GameDates::CurrentDate() + static_cast<int>(timer.totalTime));
}

void BoosterTimers::Stop(Booster booster) {
    if (Stat* stat = PlayersStat(StatOf(booster)))
        stat->SetCurrentValueRaw(0); // while the stored value still says that it runs
    if (BoostersState::Instance)
        BoostersState::Instance->Clear(booster);
    Of(booster) = {};
    // The final 0 comes from here alone, as TinctureTimers passes on only what is above zero.
    TimeLeft(booster, 0);
}

void BoosterTimers::RestartTinctureTimers() {
    BoostersState* hub = BoostersState::Instance.Get();
    if (!hub)
        return;
    for (Booster booster : kBoosters) {
        Timer& timer = Of(booster);
        // Time away from the game counts: an end at 1090 leaves 60 seconds at 1030, while at 1100
        // the result is -10 and the booster is cleared below.
        timer.totalTime = static_cast<float>(hub->Get(booster).date - GameDates::CurrentDate());
        const ItemDefinition* drunk = ItemManager::database().Find(hub->Get(booster).icon);
        const StatDecorator* lasts = drunk ? drunk->FindStat(StatNames::Invulnerability) : nullptr;
        // No more can be left than the drink lasts in all. With an end at 5000, the date now 1000
        // and a length of 300, the timer gets 300 and the end becomes 1300. If the item isn't
        // found, there is no such limit.
        if (lasts && timer.totalTime > lasts->floatValue()) { // the clock ran ahead then
            timer.totalTime = lasts->floatValue();
            hub->SaveDate(booster, GameDates::CurrentDate() + static_cast<int>(timer.totalTime));
        }
        if (timer.totalTime > 0) {
            timer.running = true;
        } else {
            timer.totalTime = 0;
            hub->Clear(booster);
        }
    }
    // Comes after the loop, so that the stats follow what is still stored once the expired ones
    // are cleared.
    SetBoosterStats();
}

} // namespace game
