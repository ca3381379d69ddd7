/*
 * Keeps the waiting items as numbered sets of four stored keys, with the count stored beside them.
 * An entry exists only while its index is below that count, so adding writes the entry first and
 * raises the count after. Deleting closes the gap by moving later entries down one place, which
 * makes any index held from before stale.
 */
#include "items/mails.hpp"

#include "core/game_dates.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/stored_value.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <cstdint>
#include <limits>

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<int> kCount{"MailsCount", 0, 0, 10'000};

// The days an entry was given stand under MailsTimer_, the moment it ends under MailBoxTimer_. The
// prefixes must stay as they are, or mail already stored is no longer found.
struct Keys {
    std::string item, number, days, until;
    explicit Keys(int index)
        : item("MailsItem_" + std::to_string(index)), number("MailsNumber_" + std::to_string(index)),
          days("MailsTimer_" + std::to_string(index)), until("MailBoxTimer_" + std::to_string(index)) {}
};

void Write(int index, const Mails::Entry& entry) {
    const Keys keys(index);
    PlayerPrefsExtend::SetInt(keys.item, NumberOf(entry.item));
    PlayerPrefsExtend::SetInt(keys.number, entry.number);
    PlayerPrefsExtend::SetInt(keys.days, entry.days);
    GameDates::WriteTimestamp(keys.until, entry.until);
}

} // namespace

int Mails::Count() {
    return kCount.Get();
}

Mails::Entry Mails::At(int index) {
    const Keys keys(index);
    return {ItemName{PlayerPrefsExtend::GetInt(keys.item)}, PlayerPrefsExtend::GetInt(keys.number),
            PlayerPrefsExtend::GetInt(keys.days), GameDates::ReadTimestamp(keys.until, {})};
}

// Only entries without a time limit are merged. A timed one gets an entry of its own, because each
// has its own end.
void Mails::AddMailItem(ItemName item, int number, int days) {
    if (number < 1)
        return;
    const int count = Count();
    if (days <= 0)
        for (int i = 0; i < count; ++i)
            if (Entry held = At(i); held.item == item && held.days == 0) {
                constexpr int most = std::numeric_limits<int>::max();
                // Stops at the greatest int instead of overflowing: 5 held and 3 more make 8, but
                // 3 more on top of most - 1 give most. A negative stored number counts as 0.
                held.number = held.number > most - number ? most : std::max(held.number, 0) + number;
                Write(i, held);
                return Changed();
            }
    const DateTime until = days > 0 ? TrustedClock::UtcNow().Plus(double(days) * kSecondsADay) : DateTime{};
    Write(count, {item, number, std::max(days, 0), until});
    kCount.Set(count + 1);
    Changed();
}

void Mails::Send(const std::vector<ItemState>& items) {
    for (const ItemState& item : items)
        if (item.ID != kNoItem)
            AddMailItem(item.ID, static_cast<int>(std::max(1u, item.amount)), 0);
    // One message for the whole list, however many entries it made; an empty list stays silent.
    if (!items.empty())
        News::Urgent(
            Locale::TextOr(kDie.Get() ? "Mail/SentToDead" : "Mail/Sent", "The rest waits in your mailbox"));
}

// The last unit takes the whole entry with it. While more remain, the entry keeps its index and
// Changed isn't raised.
void Mails::DeleteMailItem(int index) {
    Entry entry = At(index);
    if (entry.number <= 1)
        return DeleteMailStack(index);
    --entry.number;
    Write(index, entry);
}

void Mails::DeleteMailStack(int index) {
    const int last = Count() - 1;
    if (index < 0 || index > last)
        return;
    // Must run upwards, so that each entry is read before it is overwritten. With 4 entries and
    // index 1, entry 2 goes to 1 and 3 to 2; then the keys of 3 are deleted and the count becomes
    // 3.
    for (int i = index; i < last; ++i)
        Write(i, At(i + 1));
    const Keys gone(last);
    for (const std::string& key : {gone.item, gone.number, gone.days, gone.until})
        PlayerPrefsExtend::DeleteKey(key);
    kCount.Set(last);
    Changed();
}

// Moves the end only; the days that the entry was given stay as stored.
void Mails::Prolong(int index, const DateTime& until) {
    GameDates::WriteTimestamp(Keys(index).until, until);
}

} // namespace game
