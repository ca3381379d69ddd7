// What is bought is there exactly once, whatever happens in between.
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "full_disk.hpp"
#include "items/mails.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/practice_purchases.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/json_tree.hpp"
#include "store/loot_boxes.hpp"
#include "store/purchaser.hpp"
#include "store/sales.hpp"
#include "store/store_packs.hpp"

#include <chrono>
#include <optional>
#include <set>
#include <sys/time.h>
#include <sys/wait.h>

using namespace game;
using Choice = rt::PracticePurchases::Choice;

// Buys packs for gold and for practice money, opens loot boxes, and then checks that gold, mail
// and boxes add up. Start puts a practice provider on the ledger file before it builds the world,
// Answer settles what that provider is told when it asks, and Run passes the frames in which a
// purchase is handed over. Restart tears the world down and builds it again, so what is read
// afterwards has come through storage. The last test does this with child processes that are
// really killed.
class SalesTest : public testing::Test {
protected:
    QuietDevice device;
    std::optional<rt::World> world;
    // The path lies beside the folder and not in it. SetUp removes the file, as purchases left
    // there by another test would be counted in this one.
    const std::string ledger = device.folder + "-purchases.json";
    int asked = 0;

    void SetUp() override {
        rt::Files::Remove(ledger);
        Start();
    }
    void TearDown() override {
        rt::PracticePurchases::Asked.Remove(asked);
        world.reset();
        rt::Purchases::Replace(nullptr);
    }
    // The provider comes first, so that whatever GameManager starts finds it in place. It is a new
    // one on the same file each time, and payments from before a restart have to reach it through
    // that file.
    void Start() {
        rt::Purchases::Replace(std::make_unique<rt::PracticePurchases>(ledger));
        world.emplace();
        rt::Instantiate(*rt::LoadTemplate("GameManager"));
        Run(3);
    }
    void Restart() {
        world.reset();
        device.Restart();
        Start();
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            world->Frame(0.02f);
    }
    static rt::PracticePurchases& Provider() {
        return dynamic_cast<rt::PracticePurchases&>(*rt::Purchases::Service());
    }
    // Takes the earlier listener off, so that one choice holds at a time. The provider is looked
    // up when the question comes, because Start may have replaced it since.
    void Answer(Choice choice) {
        rt::PracticePurchases::Asked.Remove(asked);
        asked = rt::PracticePurchases::Asked.Add([choice](const rt::Product&) { Provider().Choose(choice); });
    }
    static int Waiting(ItemName item) {
        int number = 0;
        for (int i = 0; i < Mails::Count(); ++i)
            if (Mails::At(i).item == item)
                number += Mails::At(i).number;
        return number;
    }
    static float Gold() { return PlayerState::Instance->gold; }
};

TEST_F(SalesTest, GoldBuysOnlyWhatLeavesTheLastCoin) {
    PlayerState::Instance->SaveGold(75);
    int refused = 0;
    const int heard = Sales::TooLittleGold.Add([&](const PackData&) { ++refused; });
    EXPECT_FALSE(Sales::BuyPackForGold("pack_4"));
    EXPECT_EQ(refused, 1);
    // 176 less 75 for pack_4 leaves 101, and pack_11 takes 100 of that: the one coin read after
    // the restart.
    PlayerState::Instance->SaveGold(176);
    EXPECT_TRUE(Sales::BuyPackForGold("pack_4"));
    EXPECT_TRUE(Sales::BuyPackForGold("pack_11"));
    EXPECT_FALSE(Sales::BuyPackForGold("pack_39")) << "sold for money";
    Sales::TooLittleGold.Remove(heard);
    Restart();
    EXPECT_EQ(Gold(), 1);
    EXPECT_EQ(Waiting(ItemName::Resources_CanisterWithGasoline), 10);
    const auto left = PlayerState::ExperienceTime().ToUtc().ticks - rt::TrustedClock::UtcNow().ticks;
    EXPECT_NEAR(static_cast<double>(left) / rt::kTicksASecond, 86400, 1);
}

TEST_F(SalesTest, MoneyBuysGoodsBoxesAndNothingTwice) {
    Answer(Choice::Buy);
    const float gold = Gold();
    std::string paid;
    const int heard = Purchaser::Paid.Add([&](const Payment& payment) {
        paid += payment.product.id + " " + std::to_string(payment.number) + "; ";
    });
    Provider().twice = true;
    Purchaser::Instance->BuyPack("PACK_30_1");
    // No frame has passed since the last call, so the first purchase is still under way and this
    // one is dropped: the list of payments lacks it.
    Purchaser::Instance->BuyPack("pack_31_1"); // one at a time
    Run(3);
    Purchaser::Instance->BuyPack("pack_26_2");
    Run(3);
    Purchaser::Instance->BuyPack("pack_37_1");
    Run(3);
    Purchaser::Paid.Remove(heard);
    EXPECT_EQ(paid, "bunker.pack_30_1 1; bunker.pack_26_2 5; bunker.pack_37_1 1; ");
    const int reanimators = PlayerState::Reanimator();
    Restart();
    EXPECT_EQ(Gold(), gold + 70);
    EXPECT_EQ(LootBoxes::Unopened("pack_26"), 5);
    EXPECT_EQ(PlayerState::Reanimator(), reanimators);
    EXPECT_EQ(PlayerPrefsExtend::GetInt("BoughtReanimator"), 2);
    EXPECT_EQ(Waiting(ItemName::Heal_Bandage), 2);
    EXPECT_EQ(PlayerPrefsExtend::GetInt("PurchasersCountHaveBought"), 3);
}

TEST_F(SalesTest, ARefusedPurchaseCostsNothingAndSaysSo) {
    const float gold = Gold();
    for (const auto& [choice, said] : {std::pair{Choice::Cancel, Purchaser::Buying::Cancelled},
                                       {Choice::Fail, Purchaser::Buying::Declined}}) {
        Answer(choice);
        Purchaser::Instance->BuyPack(Pack::pack_30_1);
        Run(3);
        EXPECT_EQ(Purchaser::Instance->buying, said);
    }
    Purchaser::Instance->BuyPack(Pack::pack_4_1);
    EXPECT_EQ(Purchaser::Instance->buying, Purchaser::Buying::Unavailable) << "sold for gold";
    EXPECT_EQ(Gold(), gold);
}

TEST_F(SalesTest, WhatAFullDiskRefusedComesWithTheNextStart) {
    Answer(Choice::Buy);
    const float gold = Gold();
    Purchaser::Instance->BuyPack(Pack::pack_30_1); // paid
    {
        const FullDisk disk;
        Run(3);
    }
    EXPECT_EQ(Purchaser::Instance->buying, Purchaser::Buying::Unsaved);
    Restart();
    EXPECT_EQ(Gold(), gold + 70);
    // The first restart makes up for what the disk refused. The second shows that this was noted
    // as done: still 70 more, not 140.
    Restart();
    EXPECT_EQ(Gold(), gold + 70);
}

TEST_F(SalesTest, OnlyWhatIsKeptIsConfirmed) { // or whoever took the money forgets it
    const float gold = Gold();
    const rt::Purchase paid{"7", "bunker.pack_30_1"};
    {
        const FullDisk disk;
        EXPECT_EQ(Purchaser::Instance->ProcessPurchase(paid), rt::PurchaseAnswer::Pending);
    }
    // The same purchase with the same id once more. The refused try must leave no trace: an id
    // noted then would cost him the gold now, and gold kept from then would make it 140.
    EXPECT_EQ(Purchaser::Instance->ProcessPurchase(paid), rt::PurchaseAnswer::Complete);
    EXPECT_EQ(Gold(), gold + 70);
}

TEST_F(SalesTest, WithoutAProviderNothingIsSold) {
    rt::Purchases::Replace(nullptr);
    Purchaser::Instance->BuyPack(Pack::pack_30_1);
    EXPECT_EQ(Purchaser::Instance->buying, Purchaser::Buying::Unavailable);
}

TEST_F(SalesTest, ABoxGivesDifferentThingsAndIsGone) {
    EXPECT_TRUE(LootBoxes::Open("pack_24", 4).empty()) << "there is none";
    LootBoxes::Add("pack_24", 50);
    for (int i = 0; i < 49; ++i) {
        std::set<ItemName> things;
        for (const StoreItem& entry : LootBoxes::Open("pack_24", 4))
            things.insert(entry.item);
        ASSERT_EQ(things.size(), 4u);
    }
    EXPECT_EQ(LootBoxes::Unopened("pack_24"), 1);

    // Running sums, so the weights are 10, 0 and 20. The first sum above the draw is chosen: 10
    // passes over the second entry, which weighs nothing, and gives 2. No sum is above 30, and it
    // still gives the last entry, not an index past the end.
    const std::vector<float> sums{10, 10, 30};
    for (const auto& [draw, chosen] : {std::pair{9.99f, 0}, {10.f, 2}, {30.f, 2}, {0.f, 0}})
        EXPECT_EQ(LootBoxes::ChoiceAt(sums, draw), chosen);

    // What is said of the odds is what happens.
    const StoreItems& pack = *StorePacks::Instance->Data("pack_28").pack;
    const std::vector<float> odds = LootBoxes::Odds(pack, 4);
    std::vector<int> drawn(pack.size());
    constexpr int boxes = 20'000;
    for (int i = 0; i < boxes; ++i) {
        // Copied anew for each box but shared by its four draws, while pack stays whole for
        // finding the index.
        StoreItems left = pack;
        for (int thing = 0; thing < 4; ++thing) {
            const ItemName item = LootBoxes::Draw(left).item;
            ++drawn[static_cast<std::size_t>(std::ranges::find(pack, item, &StoreItem::item) - pack.begin())];
        }
    }
    for (std::size_t i = 0; i < pack.size(); ++i)
        EXPECT_NEAR(odds[i], 100.f * static_cast<float>(drawn[i]) / boxes, 1.5f) << i;
}

// A child buys for money and for gold and opens boxes, and is killed somewhere in it.
TEST_F(SalesTest, AKillLosesNothingAndDoublesNothing) {
    constexpr int kKills = 300, kBoxes = 10'000, kThings = 4;
    // A float holds whole numbers exactly up to 16,777,216, so the gold can be compared to the
    // coin at the end.
    constexpr float kGold = 1'000'000;
    PlayerState::Instance->SaveGold(kGold);
    LootBoxes::Add("pack_28", kBoxes);
    Device::Save();
    // Times one restart. The kills are drawn from about that span, so that they can fall at
    // different stages of a start, on a slow machine as on a fast one.
    const auto begun = std::chrono::steady_clock::now();
    Restart();
    using Microseconds = std::chrono::duration<float, std::micro>;
    const float starting = Microseconds(std::chrono::steady_clock::now() - begun).count();
    int killed = 0;
    for (int round = 0; round < kKills; ++round) {
        world.reset();
        rt::ValueStore::Close();
        enum { Starting, Buying, Richer };
        const int begins = round % 3; // from when on it can be killed
        itimerval timer{};
        // At least 1, because a timer set to zero is switched off, and the child's loop has no
        // other end than the signal.
        const int after = rt::Random::Int(1, 1 + int(starting));
        timer.it_value = {after / 1'000'000, after % 1'000'000};
        const pid_t child = fork();
        if (child == 0) {
            const auto killSoon = [&timer] { setitimer(ITIMER_REAL, &timer, nullptr); }; // without a word
            if (begins == Starting) // which hands over what was paid last
                killSoon();
            device.Restart();
            Start();
            if (begins == Buying)
                killSoon();
            Answer(Choice::Buy);
            for (bool first = true;; first = false) {
                Purchaser::Instance->BuyPack(Pack::pack_42_1);
                Run(1);
                Sales::BuyPackForGold("pack_4");
                LootBoxes::Open("pack_28", kThings);
                Run(1);
                if (first && begins == Richer) // by all three, however slow the machine is
                    killSoon();
            }
        }
        int result = 0;
        waitpid(child, &result, 0);
        // Only the alarm counts: a child that crashes or exits by itself leaves the sum short of
        // kKills.
        killed += WIFSIGNALED(result) && WTERMSIG(result) == SIGALRM;
    }
    EXPECT_EQ(killed, kKills);
    Restart();
    const rt::Json book = rt::TryParseJson(rt::Files::Read(ledger).value());
    const int paid = book.at("count"), canisters = Waiting(ItemName::Resources_CanisterWithGasoline);
    EXPECT_GT(paid, 0);
    EXPECT_TRUE(book.at("unfinished").empty());
    EXPECT_EQ(Waiting(ItemName::Resources_PineLogs), 50 * paid);
    // pack_4 brings 10 canisters for 75 gold, so 30 canisters mean 225 gold gone. Gold taken
    // without its mail, or mail without its price, would break this.
    EXPECT_EQ(Gold(), kGold - static_cast<float>(canisters / 10 * 75));
    EXPECT_GT(canisters, 0);
    int things = 0;
    // Pieces divided by what one draw brings give the number of draws: 15 pieces of an entry of 5
    // are 3. This needs pack_28 to share no item with the other two packs bought here.
    for (const StoreItem& entry : *StorePacks::Instance->Data("pack_28").pack)
        things += Waiting(entry.item) / entry.number;
    EXPECT_EQ(things, kThings * (kBoxes - LootBoxes::Unopened("pack_28")));
    EXPECT_GT(things, 0);
}
