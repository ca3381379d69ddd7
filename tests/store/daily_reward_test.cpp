// A gift a day, whatever happens in between.
#include "store/daily_reward.hpp"

#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "inventory/household.hpp"
#include "items/mails.hpp"
#include "quests/daily/straight_days.hpp"

#include <limits>

using namespace game;
using enum ItemName;

namespace {

// Hands out the daily gift under a clock moved by hand and checks what the player gets, how the
// straight days count, and what survives a restart or damaged saves. GiveReward returns whether
// there was a gift; its effect is read as a difference in gold, revivals, mail or experience.
// Mailed adds up amounts rather than stacks, since equal items can share a stack, and Drawn turns
// the whole draw into one string, so that a redraw shows as a difference.
struct DailyRewardTest : testing::Test, Household {
    static constexpr double kDay = 86400;
    static int Mailed() {
        int number = 0;
        for (int i = 0; i < Mails::Count(); ++i)
            number += Mails::At(i).number;
        return number;
    }
    static std::string Drawn() {
        std::string text;
        for (const DataDailyReward& reward : DailyReward::dataRewards())
            text += std::to_string(NumberOf(reward.itemID)) + "x" + std::to_string(reward.amount) + " ";
        return text;
    }
};

TEST_F(DailyRewardTest, TenDaysInARowBringOneGiftEach) {
    std::string drawn;
    for (int day = 1; day <= 11; ++day) {
        SCOPED_TRACE(day);
        const float gold = PlayerState::Instance->gold;
        const int mailed = Mailed(), revivals = PlayerState::Reanimator();
        const auto experience = PlayerState::ExperienceTime().ticks;
        EXPECT_TRUE(DailyReward::GiveReward());
        // Restarting between the two calls proves that the gift and its date were saved at once;
        // otherwise the second call would give again.
        Restart(); // killed at once
        EXPECT_FALSE(DailyReward::GiveReward());
        EXPECT_EQ(kStraightDays.Get(), day == 11 ? 1 : day);
        if (day == 1)
            drawn = Drawn();
        // Both sides are truths: the draw must stay the same through day 10 and must differ on day
        // 11.
        EXPECT_EQ(Drawn() == drawn, day <= 10) << "drawn once for all ten";

        // Day 1 reads entry 0, day 10 entry 9, and day 11 entry 0 again. It is read after the
        // gift, so day 11 sees the new draw.
        const DataDailyReward today = DailyReward::dataRewards()[static_cast<std::size_t>((day - 1) % 10)];
        const bool purse = today.itemID == Money_Gold, revives = today.itemID == Heal_Reanimator;
        EXPECT_EQ(PlayerState::Instance->gold - gold, day == 5 ? 20 : day == 8 ? 40 : 0);
        EXPECT_EQ(PlayerState::Reanimator() - revivals, revives ? today.amount : 0);
        // Gold and revivals go straight to the player; other gifts arrive by mail in their full
        // amount.
        EXPECT_EQ(Mailed() - mailed, purse || revives ? 0 : today.amount);
        EXPECT_EQ(PlayerState::ExperienceTime().ticks > experience, day == 10);
        rt::TrustedClock::Advance(kDay);
    }
}

TEST_F(DailyRewardTest, AMissedDayBeginsAnewAndAClockSetBackWaits) {
    struct Case {
        double later; // days
        bool gift;
        int straight;
    };
    // The steps add up. Gifts come on days 0, 1 and 2; going back to 1, on to 2 and back to 1
    // gives none. Two days on is day 3, right after the last gift, so the count goes to 4. The
    // next step reaches day 5, skips day 4 and starts again at 1.
    for (const Case& c : {Case{0, true, 1},
                          {1, true, 2},
                          {1, true, 3},
                          {-1, false, 3},
                          {1, false, 3},
                          {-1, false, 3},
                          {2, true, 4},
                          {2, true, 1},
                          {1, true, 2}}) {
        rt::TrustedClock::Advance(c.later * kDay);
        EXPECT_EQ(DailyReward::GiveReward(), c.gift);
        EXPECT_EQ(kStraightDays.Get(), c.straight);
    }
    // With either extreme as the last day, a gift still comes, the count restarts, and a sound
    // date replaces the damaged one, as the refused second call shows.
    for (const int damaged : {std::numeric_limits<int>::min(), std::numeric_limits<int>::max()}) {
        PlayerPrefsExtend::SetInt("DayRodaEntered", damaged);
        EXPECT_TRUE(DailyReward::GiveReward());
        EXPECT_FALSE(DailyReward::GiveReward());
        EXPECT_EQ(kStraightDays.Get(), 1);
    }
}

TEST_F(DailyRewardTest, ADamagedGiftIsDrawnAnew) {
    DailyReward::GiveReward();
    // Entry 1 is the gift of the second day, the one due after the clock moves.
    PlayerPrefsExtend::SetInt("DailyReward_ID_1", 99999);
    rt::TrustedClock::Advance(kDay);
    const int before = Mailed();
    EXPECT_TRUE(DailyReward::GiveReward());
    EXPECT_GT(Mailed(), before);
    EXPECT_NE(static_cast<int>(DailyReward::dataRewards()[1].itemID), 99999);
}

} // namespace
