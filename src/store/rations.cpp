/*
 * Keeps free food coming by mail. For each food a stored timestamp says when the next parcel is
 * due, and zero means that one is still in the mailbox. The component's check calls DailyFood for
 * both foods: it throws out a spoiled parcel, sends a due one or restarts a lost schedule. Taken
 * also leads from waiting back to a schedule.
 */
#include "store/rations.hpp"

#include "core/game_dates.hpp"
#include "core/item_names.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/mails.hpp"
#include "runtime/services/clock.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(RationDelivery)

namespace {

constexpr StoredValue<int> kFirstFood{"FirstFood"};
constexpr ItemName kFoods[] = {ItemName::Food_Water, ItemName::Food_Conserved};
constexpr int kUnits = 3, kFeedingDays = 5;

// When the next one comes; 0: not before the one in the mailbox is gone.
std::string NextKey(ItemName item) {
    return "MailBoxDaily_" + ItemManager::database()[item].name;
}
void ScheduleNext(ItemName item, double seconds) {
    GameDates::WriteTimestamp(NextKey(item), TrustedClock::UtcNow().Plus(seconds));
}
// False for a zero time, so neither an unscheduled parcel nor an undated mail counts as past.
bool Past(const DateTime& time) {
    return time.ticks && time.ToUtc().ticks < TrustedClock::UtcNow().ticks;
}

void HealClock(ItemName item) { // it may have run ahead when the last one was taken
    const DateTime next = GameDates::ReadTimestamp(NextKey(item), {});
    // A due time three days ahead becomes twelve hours from now; a regular wait of one day is left
    // alone.
    if (next.ticks && next.ToUtc().ticks > TrustedClock::UtcNow().Plus(kSecondsADay).ticks)
        ScheduleNext(item, kSecondsADay / 2);
}

void Send(ItemName item) {
    Mails::AddMailItem(item, kUnits, kFeedingDays);
    GameDates::WriteTimestamp(NextKey(item), {});
}

} // namespace

void Rations::FirstFreeFood() {
    // Any value but zero blocks a second gift.
    if (kFirstFood.Get())
        return;
    for (const ItemName food : kFoods)
        Send(food);
    kFirstFood.Set(4);
}

void Rations::DailyFood(ItemName item) {
    HealClock(item);
    int waiting = Mails::Count() - 1;
    // Ends at -1 when no such mail is there. Bought food comes with zero days and is passed over,
    // so it doesn't hold back the free parcel.
    for (; waiting >= 0; --waiting)
        if (const Mails::Entry mail = Mails::At(waiting); mail.item == item && mail.days > 0)
            break;
    const DateTime next = GameDates::ReadTimestamp(NextKey(item), {});
    if (waiting >= 0 && Past(Mails::At(waiting).until)) {
        Mails::DeleteMailStack(waiting);
        ScheduleNext(item, kSecondsADay);
    } else if (Past(next)) {
        Send(item);
    } else if (waiting < 0 && !next.ticks) { // a damaged save: else he would never get any more
        ScheduleNext(item, kSecondsADay);
    }
}

void Rations::Taken(ItemName item) {
    ScheduleNext(item, kSecondsADay);
}

void RationDelivery::OnStart() {
    CallEvery("Check", 5, chekTime);
}

void RationDelivery::Check() {
    for (const ItemName food : kFoods)
        Rations::DailyFood(food);
}

} // namespace game
