/*
 * Schedules local notifications when the game is paused or quits, and cancels them when it comes
 * back. OnStart notes whether this is the first play; NotificationIsWork later combines that with
 * the tutorial's state to pick one or two of the series below. Each pick goes through Schedule,
 * which turns hours into seconds, and the ids in the tables are what Cancel uses to take
 * everything back.
 */
#include "analytics/reminders.hpp"

#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"
#include "start/config.hpp"

#include <span>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TestPush)

namespace {

struct Reminder {
    int id;
    double hours;
    const char* message;
    bool repeats = false; // every two days from then on
};

constexpr Reminder kTutorialSeries[] = {{30, 0.5, "Push_Tutorial"},
                                        {30, 24, "Push_Tutorial"},
                                        {30, 72, "Push_Tutorial"},
                                        {30, 120, "Push_Tutorial"}};
// This series runs together with kFirstPlay, so their ids must differ. Between them they call
// after 24, 48, 72 and 96 hours and so on.
constexpr Reminder kFirstPlayAfterTutorial[] = {{24, 24, "Starving_Message"},
                                                {72, 72, "HumanitarianAid_Message"},
                                                {120, 120, "SOSFromAnotherBase_Message"}};
constexpr Reminder kFirstPlay[] = {
    {45, 0.75, "ZombieAttack_Message"}, {2, 2, "NightIsComming_Message"},
    {48, 48, "MilitaryTruck_Message"},  {96, 96, "SOSFromAnotherBase_Messag"},
    {144, 144, "FindWeapon_Message"},   {168, 168, "MilitaryTruck_Message", true}};
constexpr Reminder kReturning[] = {
    {12, 12, "FindWeapon_Message"},      {36, 36, "ZombieAttack_Message"},
    {60, 60, "NightIsComming_Message"},  {84, 84, "SOSFromAnotherBase_Message"},
    {108, 108, "MilitaryTruck_Message"}, {132, 132, "NightIsComming_Message"},
    {156, 156, "Starving_Message"},      {180, 180, "SOSFromAnotherBase_Messag"},
    {204, 204, "Walk_Message", true}};
// Cancel knows only the series listed here; one left out would stay pending after the player is
// back.
constexpr std::span<const Reminder> kSeries[] = {kTutorialSeries, kFirstPlayAfterTutorial, kFirstPlay,
                                                 kReturning};

// Before the key is first written the player counts as being in the tutorial.
bool IsTutorial() {
    return !kTutorial.Exists() || kTutorial.Get();
}

std::string Say(const std::string& name) {
    return Locale::TextOr("Notification_Messages/" + name, "");
}

void Schedule(std::span<const Reminder> series) {
    // Both are in seconds: 0.75 hours become 2700, and the repeat is 172800. An interval of 0
    // marks a message that comes once.
    constexpr double hour = 3600, twoDays = 48 * hour;
    for (const Reminder& reminder : series)
        Notifications::Schedule(
            {reminder.id, Say("AllPush_Title"), Say(reminder.message), reminder.repeats ? twoDays : 0},
            reminder.hours * hour);
}

void Cancel() {
    for (const auto& series : kSeries)
        for (const Reminder& reminder : series)
            Notifications::Cancel(reminder.id);
}

} // namespace

void TestPush::OnStart() {
    // Read once at the start and kept, since the key may be written during play; asked later, a
    // first play could no longer be told from a return.
    isFirstPlay_ = !kTutorial.Exists();
    Log::Info("{} - tutorial", IsTutorial());
    Log::Info("{} - first", isFirstPlay_);
}

void TestPush::OnPause(bool paused) {
    paused ? NotificationIsWork() : Cancel();
}

void TestPush::NotificationIsWork() {
    // The old series goes even if reminders are switched off, so that switching them off also
    // removes what was pending.
    Cancel();
    if (!Config::Reminders())
        return;
    const bool isTutorial = IsTutorial();
    if (isTutorial)
        Schedule(kTutorialSeries);
    if (isFirstPlay_ && !isTutorial)
        Schedule(kFirstPlayAfterTutorial);
    // One of these two is set up in any case, on top of a series chosen above. The explicit span
    // gives the two arrays, which differ in length, a common type.
    Schedule(isFirstPlay_ ? std::span<const Reminder>(kFirstPlay) : kReturning);
}

} // namespace game
