// The mailbox: what comes by itself, and what a finger takes.
#include "store/store_mail_box.hpp"

#include "core/game_dates.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "inventory/bag_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"

using namespace game;
using enum ItemName;

// Follows the mailbox from the stored stacks to the rows on screen: how stacks join and close up,
// when rations come, and what a tap on Take moves into the bag. Tests change the mail through
// Mails and StoreMailBox, then compare either the stored state, by Mail, or the shown one, by Row
// and Reads. The mail starts with the first rations in it, so a test that needs a known content
// calls Empty first. Row indices follow the stack order and shift when a stack is gone.
class MailTest : public BagWindow {
protected:
    static constexpr double kHour = 3600, kDay = 86400;

    // Writes the stacks in their order, so one comparison covers order, amounts, joining and
    // whether a stack has a time limit.
    static std::string Mail() {
        std::string text;
        for (int i = 0; i < Mails::Count(); ++i) {
            const Mails::Entry mail = Mails::At(i);
            text += ItemManager::database()[mail.item].name + " " + std::to_string(mail.number) +
                    (mail.days ? " timed; " : "; ");
        }
        return text;
    }
    static void Empty() {
        // Later stacks move down after a deletion, so index 0 stays the right one until none is
        // left.
        while (Mails::Count())
            Mails::DeleteMailStack(0);
    }
    // Long enough for the next look at the rations.
    void Wait(double seconds) {
        // Each food is looked at once, after the whole time has passed: waiting three days means
        // one look, not three.
        rt::TrustedClock::Advance(seconds);
        for (const ItemName food : {Food_Water, Food_Conserved})
            Rations::DailyFood(food);
    }
    rt::Object& Row(std::size_t index) { return *StoreMailBox::Instance->mailContent->Children().at(index); }
    std::string Reads(std::size_t row, const char* path) {
        return Row(row).FindPath(path)->Get<rt::Text>()->text;
    }
    void OpenStore() { BagWindow::Tap(*hud->FindPath("OpenStore")); }
};

TEST_F(MailTest, WhatWaitsForEverJoinsAndTheRestClosesUp) {
    Empty();
    const auto send = [](ItemName item, int number, int days) {
        StoreMailBox::NewMailItem(item, number, days);
    };
    // Bolts without a limit join into 4. Water with a limit stays apart from water without one and
    // also from the other timed water, and zero nails make no stack, so four remain.
    send(Food_Water, 3, 5);
    send(Resources_Bolts, 2, 0);
    send(Food_Water, 1, 0);
    send(Resources_Nails, 0, 0);
    send(Resources_Bolts, 2, 0);
    send(Food_Water, 3, 5);
    const std::string water = ItemManager::database()[Food_Water].name,
                      bolts = ItemManager::database()[Resources_Bolts].name;
    EXPECT_EQ(Mail(), water + " 3 timed; " + bolts + " 4; " + water + " 1; " + water + " 3 timed; ");
    // The stack at 2 holds a single water and disappears; the one at 1 drops from 4 bolts to 3.
    // The timed water from 3 moves to 2.
    Mails::DeleteMailItem(2);
    Mails::DeleteMailItem(1);
    EXPECT_EQ(Mail(), water + " 3 timed; " + bolts + " 3; " + water + " 3 timed; ");
    // The time limit must move along with its stack, and the keys of the vacated place must be
    // gone.
    EXPECT_EQ(Mails::At(2).until.ticks, Mails::At(0).until.ticks);
    EXPECT_FALSE(PlayerPrefsExtend::HasKey("MailsItem_3") || PlayerPrefsExtend::HasKey("MailBoxTimer_3"));
}

TEST_F(MailTest, ARationFollowsADayAfterTheLastOneWentBad) {
    ASSERT_EQ(Mails::Count(), 2) << "the first one";
    Restart();
    EXPECT_EQ(Mails::Count(), 2) << "comes once";
    Wait(4.9 * kDay);
    EXPECT_EQ(Mails::Count(), 2);
    // The rations last five days and are found spoiled at 5.1. The day's pause runs from that
    // look, not from the moment they spoiled: 23 hours later, at about 6.06 days, there is still
    // nothing.
    Wait(0.2 * kDay);
    EXPECT_EQ(Mails::Count(), 0);
    Wait(23 * kHour);
    EXPECT_EQ(Mails::Count(), 0);
    Wait(2 * kHour);
    EXPECT_EQ(Mails::Count(), 2);
    EXPECT_EQ(Mails::At(0).number, 3);
    Wait(3 * kDay);
    EXPECT_EQ(Mails::Count(), 2) << "only one at a time";
}

TEST_F(MailTest, AFingerTakesAStackAtATime) {
    StoreMailBox::NewMailItem(Resources_OakLogs, 50, 0);
    Run(0.1f);
    // The badge counts stacks: two rations and the logs.
    EXPECT_EQ(hud->FindPath("OpenStore/Mail/Count")->Get<rt::Text>()->text, "3");
    OpenStore();
    std::vector<bool> reports;
    const int heard = StoreMailBox::MailOpen.Add([&](bool first) { reports.push_back(first); });
    EXPECT_EQ(Reads(0, "Timer/Left"), "5d 00h left");
    EXPECT_FALSE(Row(2).FindPath("Timer")->Active());

    // One tap moves 20 of the 50 logs, leaving 30. The bag is then filled with bats, and removing
    // 7 logs makes room for exactly 7, so the next tap leaves 23 and explains why the rest stays.
    Tap(*Row(2).FindPath("Take"));
    EXPECT_EQ(Count(Resources_OakLogs), 20u);
    EXPECT_EQ(Reads(2, "Number"), "x30");
    while (InventoryManager::CanAddItem({Weapons_Bat, 1}))
        Give(Weapons_Bat);
    InventoryManager::RemoveItem(Resources_OakLogs, 7);
    Tap(*Row(2).FindPath("Take"));
    EXPECT_EQ(Reads(2, "Number"), "x23");
    EXPECT_TRUE(Row(2).FindPath("Full")->Active()) << "he is told why";
    Run(3);
    EXPECT_FALSE(Row(2).FindPath("Full")->Active());
    EXPECT_EQ(Count(Resources_OakLogs), 20u);

    // Without the bat there is a free slot for the water. Its row goes, so the logs are found at 1
    // instead of 2.
    InventoryManager::RemoveItem(Weapons_Bat, 1);
    Tap(*Row(0).FindPath("Take"));
    EXPECT_EQ(Mails::Count(), 2);
    EXPECT_EQ(Reads(1, "Number"), "x23") << "the rows close up";
    NothingIsCutOff(*StoreMailBox::Instance->window->object);
    rt::Screen::SetSize(1280, 720);
    StoreMailBox::Instance->window->Hide();
    StoreMailBox::Instance->window->Show();
    StoreMailBox::Instance->window->Hide();
    // The listener writes into a local vector and must not outlive it.
    StoreMailBox::MailOpen.Remove(heard);
    EXPECT_EQ(reports, (std::vector{true, false, false, false}));

    Restart(); // killed: what was taken is in the bag, and only there
    EXPECT_EQ(Count(Resources_OakLogs), 20u);
    EXPECT_EQ(Mails::Count(), 2);
    Wait(23 * kHour);
    EXPECT_EQ(Mails::Count(), 2);
    Wait(2 * kHour);
    EXPECT_EQ(Mails::Count(), 3) << "the next water, a day after it was taken";
}

TEST_F(MailTest, ABackpackGoesFromTheMailOntoTheBackOfWhoseBagIsFull) {
    OpenStore();
    for (const ItemName backpack : {Clothes_BagNormal, Clothes_BagTactical}) { // the second one for the first
        Empty();
        StoreMailBox::NewMailItem(backpack, 1, 0);
        // This second backpack stays in the mail and is the one tried after the loop.
        StoreMailBox::NewMailItem(Clothes_BagNormal, 1, 0);
        while (InventoryManager::CanAddItem({Weapons_Bat, 1}))
            Give(Weapons_Bat);
        const std::uint32_t bats = Count(Weapons_Bat), slots = bag().Size();
        // The backpack is put on although no slot is free: the bag grows, and the bats must all
        // still be there.
        EXPECT_EQ(StoreMailBox::Instance->takeItem(0).moved, 1);
        EXPECT_EQ(InventoryManager::GetCurrentEquippableItem(EquipmentName::Bag)->ID(), backpack);
        EXPECT_GT(bag().Size(), slots);
        EXPECT_EQ(Count(Weapons_Bat), bats);
    }
    EXPECT_EQ(Count(Clothes_BagNormal), 1u) << "the one he wore lies in the new one";
    while (InventoryManager::CanAddItem({Weapons_Bat, 1}))
        Give(Weapons_Bat);
    // The new bag is full again, so changing to the smaller one would leave things without a
    // place. It stays in the mail.
    EXPECT_EQ(StoreMailBox::Instance->takeItem(0).moved, 0) << "a smaller one has no room for his things";
    EXPECT_EQ(Mails::Count(), 1);
}

TEST_F(MailTest, ADeadHeroIsToldToWait) {
    OpenStore();
    kDie.Set(true);
    // Comparing the whole mail shows that the refused tap changed nothing at all.
    const std::string mail = Mail();
    Tap(*Row(0).FindPath("Take"));
    EXPECT_EQ(Mail(), mail);
    EXPECT_EQ(Count(Food_Water), 0u);
    EXPECT_TRUE(Row(0).FindPath("Full")->Active());
    EXPECT_EQ(Reads(0, "Full/Text"), rt::Locale::TextOr("Mail/Dead", "?"));
    NothingIsCutOff(*StoreMailBox::Instance->window->object);
    kDie.Set(false);
    Run(3);
    Tap(*Row(0).FindPath("Take"));
    EXPECT_EQ(Count(Food_Water), 3u);
}

TEST_F(MailTest, AClockSetBackKeepsNothingForYears) {
    // The clock goes back 400 days, so the limit would lie some 405 days ahead. Instead it is cut
    // to 2 days 12 hours, half the usual five days.
    rt::TrustedClock::Advance(-400 * kDay);
    GameDates::WriteTimestamp("MailBoxDaily_" + ItemManager::database()[Food_Water].name,
                              rt::TrustedClock::UtcNow().Plus(300 * kDay));
    Run(6); // somebody looks after the rations
    OpenStore();
    EXPECT_EQ(Reads(0, "Timer/Left"), "2d 12h left");
    Mails::DeleteMailStack(0);
    // The date written 300 days ahead must not hold back the next water: 13 hours are enough here.
    Wait(13 * kHour);
    EXPECT_EQ(Mails::Count(), 2);
}
