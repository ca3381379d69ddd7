/*
 * Shows the mail as rows and moves entries into the bag. Opening the window first drops broken
 * entries and repairs dates, then OnLateUpdate binds row i to entry i in each frame. A row's
 * takeItem passes its index to the mailbox, where Move does the transfer in one commit; the result
 * goes to the Took listeners and back to the row, which explains a shortfall. Indexes are valid
 * only until the next deletion, so nothing should keep one for longer.
 */
#include "store/store_mail_box.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/stored_value.hpp"
#include "core/time_left.hpp"
#include "crafting/recipe_item.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(StoreMailBox)
REGISTER_COMPONENT(MailItem)

namespace {

constexpr StoredValue<int> kGiftBox{"GiftBox"}; // 1: a day of double experience waits; 2: he has had it

// A clock that was set back would keep things for years.
void HealClocks() {
    const DateTime now = TrustedClock::UtcNow();
    for (int i = 0; i < Mails::Count(); ++i)
        if (const Mails::Entry mail = Mails::At(i); mail.days > 0) {
            // DailyFood can't throw out an undated entry, so such a one gets its full days from
            // now. A date 30 days ahead is cut to two and a half.
            if (!mail.until.ticks)
                Mails::Prolong(i, now.Plus(double(mail.days) * kSecondsADay));
            else if (mail.until.ToUtc().ticks > now.Plus(5 * kSecondsADay).ticks)
                Mails::Prolong(i, now.Plus(2.5 * kSecondsADay));
        }
}

const bool readAlready = MiaQuests::MailboxEmpty.Answer([] { return Mails::Count() == 0; });

// A damaged entry could be neither taken nor removed.
void DropBroken() {
    // Runs backwards because a deletion shifts the entries behind it.
    for (int i = Mails::Count() - 1; i >= 0; --i)
        if (const Mails::Entry mail = Mails::At(i);
            mail.number < 1 || !ItemManager::database().Find(mail.item)) {
            Log::Warning("Mail {} of the unknown item {} is gone", mail.number, mail.item);
            Mails::DeleteMailStack(i);
        }
}

} // namespace

void StoreMailBox::OnCreate() {
    Instance = this;
    if (window) {
        window->shownEvent.Add(*this, [this] { OpenMailBox(true); });
        window->hiddenEvent.Add(*this, [this] { CloseMailBox(); });
    }
}

void StoreMailBox::OnStart() {
    FirstFreeFood();
    // Moving from 1 to 2 makes sure that the day is given once, however often a scene starts.
    if (kGiftBox.Get() == 1) {
        PlayerState::ProlongExperienceTime(1);
        kGiftBox.Set(2);
    }
}

void StoreMailBox::OpenMailBox(bool value) {
    // Still set only if nothing was tried since opening. Open, take, take, close thus gives true,
    // false and then no further signal.
    if (!value && checkMail)
        MailOpen(false);
    checkMail = value;
    if (!value)
        return;
    // Comes before any row is drawn, since rows look up their item in the database without
    // checking that it exists.
    DropBroken();
    HealClocks();
}

int StoreMailBox::Move(const Entry& mail, int index, int wanted) {
    int fit = wanted;
    // Finds the largest number that fits: if 10 are wanted and 6 have room, it stops after four
    // steps down.
    while (fit > 0 && !InventoryManager::CanAddItem({mail.item, static_cast<std::uint32_t>(fit)}))
        --fit;
    const PlayerPrefsExtend::OneCommit together;
    if (fit == 0) { // who buys a backpack because his bag is full can only put it on
        // Only an item that adds slots can skip the bag, and not while he is dead. A negative
        // result of Use means it wasn't put on, so the mail stays.
        if (kDie.Get() || ItemManager::database()[mail.item].extendBySlots == 0 ||
            NewItem(mail.item)->Use() < 0)
            return 0;
        fit = 1;
    } else if (!InventoryManager::AddItem(NewItem(mail.item, static_cast<std::uint32_t>(fit)))) {
        return 0;
    }
    // Units are removed one by one only after they were handed over. The caller's copy in mail
    // keeps the old number, which the next check needs.
    for (int i = 0; i < fit; ++i)
        DeleteMailItem(index);
    // A partly taken parcel still waits in the mailbox, so the next one is scheduled only when its
    // last unit goes.
    if (mail.days > 0 && fit == mail.number)
        Rations::Taken(mail.item);
    PlayerPrefsExtend::Save();
    return fit;
}

StoreMailBox::Take StoreMailBox::takeItem(int index) {
    if (index < 0 || index >= Count())
        return {};
    Take take{At(index)};
    const ItemDefinition& item = ItemManager::database()[take.mail.item];
    // With 120 units and a stack of 50, 50 are wanted. A stack size of zero counts as one.
    take.wanted = std::min(take.mail.number, static_cast<int>(std::max(1u, item.maxStackSize)));
    take.moved = Move(take.mail, index, take.wanted);
    // From here on everything also runs when nothing found room, so listeners of Took must look at
    // moved.
    Took(take);
    CloudSaveController::SaveGame(true);
    MailOpen(std::exchange(checkMail, false));
    return take;
}

void StoreMailBox::OnLateUpdate() {
    if (!window || !window->shown)
        return;
    const auto count = static_cast<std::size_t>(Count());
    for (std::size_t i = 0; i < count; ++i)
        Row(*mailContent, *mailItem, i).Get<MailItem>()->Show(static_cast<int>(i));
    HideRows(*mailContent, count);
    empty->SetActive(count == 0);
}

// --- a row

void MailItem::Show(int index) {
    ID = index;
    const Mails::Entry mail = Mails::At(index);
    icon->Show(mail.item, "");
    descrition->SetText(ItemManager::database()[mail.item].nameLocalize());
    number->SetText("x" + std::to_string(mail.number));
    timer->object->Parent()->SetActive(mail.days > 0);
    // The time left is counted in ticks and turned into seconds for the text. For mail without a
    // limit the timer's parent is hidden.
    const auto left = static_cast<double>(mail.until.ToUtc().ticks - TrustedClock::UtcNow().ticks);
    timer->SetText(Locale::Fill(Locale::TextOr("Mail/Left", "{[time]} left"), "time",
                                TimeLeft(left / static_cast<double>(kTicksASecond))));
    message->SetActive(Time().unscaledNow < fullUntil_);
    message->GetInChildren<LocalisedText>(true)->SetTerm(kDie.Get() ? "Mail/Dead" : "Mail/Full");
}

void MailItem::takeItem() {
    const StoreMailBox::Take take = StoreMailBox::Instance->takeItem(ID);
    // Also after a partial take: 20 moved of 50 wanted still shows the message. An invalid index
    // gives zero for both and shows none.
    if (take.moved < take.wanted)
        fullUntil_ = Time().unscaledNow + 3;
}

} // namespace game
