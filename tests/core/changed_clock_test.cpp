// The clock ran ahead for a while and was corrected: whatever began meanwhile takes no longer for that.
#include "core/game_dates.hpp"
#include "core/horde_schedule.hpp"
#include "core/hub.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raid_countdown.hpp"
#include "core/raider_status.hpp"
#include "core/shops_state.hpp"
#include "core/travel_state.hpp"
#include "items/mails.hpp"
#include "runtime/services/clock.hpp"
#include "store/daily_reward.hpp"
#include "store/energy_refill.hpp"
#include "store/rations.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/houses/neighbor_location.hpp"
#include "worldmap/travel/journey.hpp"

using namespace game;

namespace {

constexpr double kHour = 3600, kDay = 24 * kHour;

using ChangedClock = WithHub;

} // namespace

TEST_F(ChangedClock, WhatBeganWhileItRanAheadComesInTime) {
    const EventPlace& vendor = kEventPlaces[kVendor];
    // One thing that takes time: begins starts it, came asks whether it is over, and takes is how
    // long that needs by a correct clock. Asking can itself do the work, as with the gift, which
    // is given by the same call that answers.
    struct Row {
        const char* what;
        double takes; // seconds
        std::function<void()> begins;
        std::function<bool()> came;
    };
    const Row rows[] = {
        {"two points of energy", 600, [] { TravelState::Instance->SetEnergy(40); },
         [] { return TravelState::Instance->Energy() > 41.9f; }},
        {"the end of a walk", 100,
         [] {
             // The journey is stored while the clock is ahead and read back from the store later,
             // so the elapsed time has to be worked out from what was stored.
             Journey way;
             way.destination = "Far";
             way.Store();
         },
         [] { return Journey::Stored()->elapsed >= 100; }},
        {"the next event place", 1500,
         [&] {
             PlayerState::Instance->SaveLVL(5);
             EventCalendar::Note(vendor);
             EventLife(vendor).Restore();
         },
         [] {
             // Choosing is what makes the next place appear, so it has to be called before looking
             // whether there is one.
             EventCalendar::ChooseNext();
             return kNextEvent.Exists();
         }},
        {"the end of an event place", 1000, [&] { EventLife(vendor).Save(1000); },
         [&] { return EventLife(vendor).Left().value_or(1) <= 0; }},
        {"the next ration", kDay + 1, [] { Rations::Taken(ItemName::Food_Water); },
         [] {
             // The ration arrives as mail, and only when it is asked for, so the count is read
             // after the call.
             Rations::DailyFood(ItemName::Food_Water);
             return Mails::Count() > 0;
         }},
        {"the next gift", 2 * kDay, [] { DailyReward::GiveReward(); },
         [] { return DailyReward::GiveReward(); }},
        {"the trader's next visit", kDay + 1, [] { ShopsState::Instance->SaveTrader("Trader", 930); },
         [] { return ShopsState::Instance->GetTrader("Trader") == 1; }},
        {"new tips for energy", kDay, [] { EnergyRefill::CountVideo(); },
         [] { return EnergyRefill::VideosLeft() == EnergyRefill::mostVideos; }},
        {"the horde", kHordeNeeds, [] { HordeComesIn(kHordeNeeds); }, [] { return SecondsToHorde() <= 0; }},
        {"the raiders", kRaidersNeed,
         [] {
             // The raiders are offended first, so that the countdown is set for a raid that is
             // really due.
             kRaiderStatus.Set(RaiderStatus::Offended);
             RaidersComeIn(kRaidersNeed);
         },
         [] { return SecondsToRaid() <= 0; }},
        {"a neighbour's next step", 8 * kHour,
         [] { PlayerPrefsExtend::SetInt("NeighborBobRodaOpenTime", GameDates::CurrentDate()); },
         [] { return GameDates::CurrentDate() - NeighborLocation::OpenTime("Bob") >= 8 * kHour; }},
    };
    for (const double ahead : {kDay, 365 * kDay})
        for (const Row& row : rows) {
            SCOPED_TRACE(std::string(row.what) + " after " + std::to_string(ahead / kDay) + " days");
            // Each row starts from an empty store and a new hub. Otherwise mail or dates left by
            // the row before could answer for this one.
            PlayerPrefsExtend::DeleteAll();
            Restart();
            // The order matters: the thing begins while the clock is ahead, and then the clock
            // goes back. With one day ahead, its start lies 86400 seconds in the future, and a
            // plain subtraction after a walk of 100 seconds would give -86300.
            rt::TrustedClock::Advance(ahead);
            row.begins();
            rt::TrustedClock::Advance(-ahead);
            // Some things may count as over as soon as the clock is corrected, which is allowed.
            // The answer is kept because asking again could change it: a gift already given isn't
            // given twice. The || below doesn't ask a second time once this was true.
            const bool atOnce = row.came();
            rt::TrustedClock::Advance(row.takes);
            EXPECT_TRUE(atOnce || row.came());
        }
}
