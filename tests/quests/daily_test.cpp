// Three small tasks a day.
#include "quests/daily/daily_task_list.hpp"
#include "quests/daily/straight_days.hpp"
#include "runtime/text/locale.hpp"

#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "crafting/learning.hpp"
#include "inventory/bag_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/item_database.hpp"
#include "quests/errands/quest.hpp"
#include "quests/windows/quest_list.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/letters.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"

#include <set>

using namespace game;

// Moves the clock from day to day and looks at the tasks drawn: what they ask for, how long they
// stay, what is paid and how the page shows them. A new day is reached in two ways, by a restart
// or by calling OnCreate in the running game. tasks() looks up the instance at each call, so a
// test can go on using it after a restart. The clock, the straight days and the level have to be
// set before the draw that is to see them.
class DailyTest : public BagWindow {
protected:
    static constexpr double kDay = 86400;
    DailyTasks& tasks() { return *DailyTasks::Instance; }
    std::string Asked() {
        std::string asked;
        for (const DailyTask& task : tasks().taskList())
            asked += task.questID.substr(0, task.questID.rfind('_')) + std::to_string(NumberOf(task.itemID)) +
                     "x" + std::to_string(task.count) + " ";
        return asked;
    }
    // The clock moves first, so the game that starts again already finds itself a day later; the
    // save comes before the restart, as the running game ends there.
    void NextDay() {
        rt::TrustedClock::Advance(kDay);
        Device::Save();
        Restart();
    }
};

TEST_F(DailyTest, EachCountOfAnItemIsATaskOfItsOwn) {
    const DailyKind kind{.name = "stock",
                         .message = "",
                         .items = {{ItemName::Resources_InsulatingTape, {2, 4}, ""},
                                   {ItemName::Resources_PieceofCloth, {6, 8, 10}, ""}}};
    // The counts of both items are numbered in one row: 2 for tape and 3 for cloth make 5. Index 3
    // lies past the two of tape and is the second of cloth, so 8 pieces. The quest ID carries this
    // running index, not the place among the counts of cloth.
    EXPECT_EQ(kind.Size(), 5);
    const DailyTask cloth = kind.Task(2, 3);
    EXPECT_EQ(cloth.itemID, ItemName::Resources_PieceofCloth);
    EXPECT_EQ(cloth.count, 8);
    EXPECT_EQ(cloth.questID, "Daily_stock_3");
    for (const DailyKind& shipped : DailyTables::Get().kinds)
        for (int i = 0; i < shipped.Size(); ++i)
            EXPECT_GT(shipped.Task(1, i).count, 0) << shipped.name << i;
}

TEST_F(DailyTest, WhoeverKeepsComingGetsSomeOfEverything) {
    std::set<std::string> kinds;
    // The step sets the new count of days before NextDay draws, so after day 3 the count is 4 when
    // the fourth list is made.
    for (int day = 1; day <= 10; kStraightDays.Set(++day), NextDay()) { // the daily gift counts them
        ASSERT_EQ(tasks().taskList().size(), 3u);
        // Sets drop duplicates, so their sizes tell how many different messages and quest IDs the
        // day has.
        std::set<std::string> today, entries;
        for (const DailyTask& task : tasks().taskList()) {
            today.insert(task.message);
            entries.insert(task.questID);
            EXPECT_GT(task.reward, 0);
        }
        EXPECT_EQ(entries.size(), 3u);
        // On days 1 to 3 the tasks share one message; from day 4 on, the three have different
        // ones.
        EXPECT_EQ(today.size(), day <= 3 ? 1u : 3u) << day;
        // merge moves entries out of today, so it has to come after the size was checked.
        kinds.merge(today);
    }
    EXPECT_GT(kinds.size(), 3u);
}

TEST_F(DailyTest, ADayAsksForDifferentThings) {
    for (int day = 0; day < 100; ++day) { // drawn blindly, every ninth would ask twice for one thing
        // One second more than a day puts the old list past its time, so OnCreate draws a new one
        // without a restart.
        rt::TrustedClock::Advance(kDay + 1);
        tasks().OnCreate();
        std::set<ItemName> asked;
        for (const DailyTask& task : tasks().taskList())
            asked.insert(task.itemID);
        ASSERT_EQ(asked.size(), 3u) << "day " << day;
    }
}

TEST_F(DailyTest, NothingIsAskedForThatHeNeitherReadsWhereToFindNorCanMakeYet) {
    kStraightDays.Set(4);
    for (const int level : {5, 9}) { // 9: where the story ends
        PlayerState::Instance->SaveLVL(level, false);
        // Gathered anew for each level, after the level is set. Recipes without a result are
        // passed over before front() is called, which needs a list that is not empty.
        std::set<ItemName> made;
        for (const CraftingCategory* category : HandCategories())
            for (const CraftingBlueprint& recipe : category->blueprints)
                if (!recipe.resultItems.empty() && IsReachable(recipe))
                    made.insert(recipe.resultItems.front().item);
        for (int day = 0; day < 100; ++day) {
            rt::TrustedClock::Advance(kDay + 1);
            tasks().OnCreate();
            ASSERT_EQ(tasks().taskList().size(), 3u);
            for (const DailyTask& task : tasks().taskList())
                EXPECT_TRUE(!DailyTables::Get().WhereToFind(task.itemID).empty() ||
                            made.contains(task.itemID))
                    << rt::EnumName(task.itemID) << " at level " << level;
        }
    }
}

TEST_F(DailyTest, LeatherIsAskedOfWhoCanBuildADryingRack) {
    for (const auto& [level, points] : {std::pair{1.f, 1}, {5.f, 0}, {5.f, 1}}) {
        PlayerState::Instance->SaveLVL(level, false);
        // ChangePoints takes a difference, not a total: if he had 4 and should have 1, it gets -3.
        // It follows SaveLVL, so the total is right whatever the level did to the points.
        PlayerState::Instance->ChangePoints(points - PlayerState::Instance->points);
        int asked = 0;
        for (int day = 0; day < 100; ++day) {
            rt::TrustedClock::Advance(kDay + 1);
            tasks().OnCreate();
            asked += std::ranges::count(tasks().taskList(), ItemName::Resources_Leather, &DailyTask::itemID);
        }
        // Checks both directions: leather has to turn up at least once in 100 days at level 5 with
        // a point, and not once if either the level or the point is lacking.
        EXPECT_EQ(asked > 0, level >= 5 && points > 0) << asked << " of 100 days at level " << level;
    }
}

TEST_F(DailyTest, TheyStayForADayAndAreRenewedWhileHePlays) {
    rt::TrustedClock::Advance(kDay / 2);
    Device::Save();
    std::string before = PlayerPrefsExtend::GetString("DailyTasks");
    Restart();
    EXPECT_EQ(PlayerPrefsExtend::GetString("DailyTasks"), before);
    EXPECT_NEAR(tasks().totalTime(), kDay / 2, 1);
    rt::TrustedClock::Advance(-30 * kDay); // the clock was set back
    Restart();
    // With half a day left, 30 days back would make 30.5 days by plain subtraction. The time left
    // is held at one day, and the tasks stay as they were.
    EXPECT_NEAR(tasks().totalTime(), kDay, 1);
    EXPECT_EQ(PlayerPrefsExtend::GetString("DailyTasks"), before);

    Device::Save();
    // One second is left at the restart, and Run(2) lets it pass in the running game, so the
    // renewal does not depend on starting anew.
    rt::TrustedClock::Advance(kDay - 1);
    Restart();
    Run(2);
    EXPECT_NE(PlayerPrefsExtend::GetString("DailyTasks"), before);
    EXPECT_GT(tasks().totalTime(), kDay - 10);

    const std::string whole = PlayerPrefsExtend::GetString("DailyTasks");
    // Spoils the first closing tag in a copy of the stored text. One task is lost with it and the
    // other two are still read, so the list is not drawn anew.
    PlayerPrefsExtend::SetString("DailyTasks", std::string(whole).replace(whole.find("</"), 1, "("));
    Device::Save();
    Restart();
    EXPECT_EQ(tasks().taskList().size(), 2u) << "one wrong byte";

    PlayerPrefsExtend::SetString("DailyTasks", "<DailyTasks><Tasks><task index=\"1\"><mess");
    Device::Save();
    Restart();
    EXPECT_EQ(tasks().taskList().size(), 3u) << "a damaged list is drawn anew";
}

TEST_F(DailyTest, AFingerIsPaidOnce) {
    // Copied, as it is still needed after the reward is paid and the game restarted.
    const DailyTask task = tasks().taskList()[1];
    Quest::OpenListWnd(ToggleType::Task);
    Run(0.3f);
    DailyTaskList& page = *DailyTaskList::Instance;
    ASSERT_TRUE(page.object->Active());
    const rt::Text& open = *rt::FindFirst<QuestList>()->tasksCounter; // on the page's tab
    EXPECT_EQ(open.text, "3");
    const rt::Object& take = *page.content->Children()[1]->FindPath("Take");
    const float gold = PlayerState::Instance->gold;
    Tap(take);
    EXPECT_EQ(PlayerState::Instance->gold, gold) << "he holds nothing yet";

    rt::Locale::SetLanguage("en");
    Give(static_cast<ItemName>(task.itemID), static_cast<std::uint32_t>(task.count));
    NothingIsCutOff(*page.object);
    rt::Screen::SetSize(1280, 720);
    Run(0.1f);
    // Two fingers at once, before anything is drawn anew.
    auto& row = *page.content->Children()[1]->Get<DailyTaskItem>();
    // There is no Run between the two calls, so the row still shows the paid task at the second
    // one, and that call must add no gold.
    row.GetReward();
    row.GetReward();
    EXPECT_EQ(PlayerState::Instance->gold, gold + static_cast<float>(task.reward));
    // As many as were given are still there: he has to hold the things to be paid, but they are
    // not taken from him.
    EXPECT_EQ(Count(static_cast<ItemName>(task.itemID)), static_cast<std::uint32_t>(task.count));
    EXPECT_EQ(tasks().NumberTasks(), 2);
    Run(0.1f);
    EXPECT_FALSE(page.content->Children()[2]->Active());
    Run(1);
    EXPECT_EQ(open.text, "2");
    // The test does not call Device::Save here, so the gold and the shorter list must have been
    // stored without its help.
    Restart();
    EXPECT_EQ(PlayerState::Instance->gold, gold + static_cast<float>(task.reward));
    EXPECT_EQ(tasks().NumberTasks(), 2);
}

TEST_F(DailyTest, WhoHasDoneThemAllSeesHisQuestsFirst) {
    for (std::size_t i = 0; i < tasks().taskList().size(); ++i) {
        const DailyTask task = tasks().taskList()[i];
        Give(static_cast<ItemName>(task.itemID), static_cast<std::uint32_t>(task.count));
        ASSERT_TRUE(tasks().GetReward(i));
    }
    Quest::OpenListWnd(ToggleType::Task);
    Run(0.3f);
    EXPECT_TRUE(DailyTaskList::Instance->object->Active()) << "nothing else is asked of him";
    // An accepted quest is what turns the choice: the same call now opens with the daily page
    // hidden.
    Quest::Instance->book.SetStatus(0, QuestStatus::Agree);
    Quest::OpenListWnd(ToggleType::Task);
    Run(0.3f);
    EXPECT_FALSE(DailyTaskList::Instance->object->Active());
}

TEST_F(DailyTest, EachTaskHasRoom) {
    Quest::OpenListWnd(ToggleType::Task);
    Run(0.3f);
    auto& row = *DailyTaskList::Instance->content->Children()[1]->Get<DailyTaskItem>();
    const rt::Vec2 room = row.description->object->Get<rt::UiRect>()->Size();
    for (const char* language : {"en", "ru"}) {
        rt::Locale::SetLanguage(language);
        for (const DailyKind& kind : DailyTables::Get().kinds)
            for (int i = 0; i < kind.Size(); ++i) {
                // One row shows each possible task in turn, measured against the room it had at
                // first; 5 units over the height are let pass.
                row.Show(0, kind.Task(1, i));
                EXPECT_LE(row.description->LayoutIn(room)->size.y, room.y + 5) << row.description->text;
                EXPECT_EQ(row.description->text.find("))"), std::string::npos) << row.description->text;
            }
    }
    rt::Locale::SetLanguage("en");
}

TEST_F(DailyTest, WhatNobodyMakesAtHomeNamesThePlaceOfItsLaboratory) {
    Quest::OpenListWnd(ToggleType::Task);
    Run(0.3f);
    auto& row = *DailyTaskList::Instance->content->Children()[1]->Get<DailyTaskItem>();
    DailyTask stimulant;
    stimulant.message = "Quest_popup/DailyQuest_11";
    stimulant.itemID = ItemName::Heal_GreenStimulants;
    row.Show(0, stimulant);
    EXPECT_NE(row.description->text.find("large military bunker"), std::string::npos)
        << row.description->text;
}

TEST_F(DailyTest, TheTimeLeftIsShort) {
    // Hours appear above 3600 seconds, so exactly 3600 is still "60m 00s", while minutes begin at
    // 60 itself. A day stays "24h", and time below zero is shown as "00s".
    const struct {
        float seconds;
        const char* text;
    } cases[] = {{86400, "24h 00m 00s"}, {3601, "01h 00m 01s"}, {3600, "60m 00s"},
                 {60, "01m 00s"},        {59, "59s"},           {-3, "00s"}};
    for (const auto& c : cases)
        EXPECT_EQ(DailyTaskList::TimeText(c.seconds), c.text);
}
