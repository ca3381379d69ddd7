// The rules of errands and of the raiders' quests, without any place or window.
#include "core/device.hpp"
#include "core/difficulty_type.hpp"
#include "core/event_manager.hpp"
#include "core/item_names.hpp"
#include "core/make_hub.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/time_left.hpp"
#include "quests/errands/quest.hpp"
#include "quests/errands/quest_keys.hpp"
#include "quests/errands/quest_tables.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

#include <algorithm>
#include <optional>
#include <set>

using namespace rt;
using namespace game;

namespace {

// A small stage for errands: a device that keeps its storage, a world that can be torn down and
// built again, and two listeners that catch what the quest giver says. The tests speak through
// Talk() and Do(), and look into the two books through Book() and Raiders().
struct QuestRules : testing::Test {
    Device device;
    // Optional, so that Enter() can end one world and begin the next while the device lives on.
    std::optional<World> world;
    int offered = -1;
    std::string said;
    // The handles that Add returned; the destructor needs them to take the same two listeners off
    // again.
    int listening[2];

    QuestRules() {
        listening[0] = Quest::Offered.Add([this](int index) { offered = index; });
        listening[1] = Quest::Answer.Add([this](const std::string& term) { said = term; });
        Enter();
    }
    // The events are static and outlive the fixture, while both listeners hold its this pointer.
    // Left in place, they would write into a dead object during the next test.
    ~QuestRules() override {
        Quest::Offered.Remove(listening[0]);
        Quest::Answer.Remove(listening[1]);
    }
    // The order matters: save first, so that what a test has stored is there to be read again,
    // then end the old world, restart the device and build the new one. The books are made afresh
    // here, so references into them from before the call are no longer valid.
    void Enter() { // a place, after the program was killed in the one before
        Device::Save();
        world.reset();
        device.Restart();
        world.emplace();
        MakeHub();
        Object& quests = Create("Quests");
        quests.Add<Quest>();
        quests.Add<RaiderQuests>();
        world->Frame(0.02f);
    }
    // These helpers dereference Instance unchecked, so they work only after Enter() has built the
    // objects. Ask for them anew after each Enter().
    static Quest& Quests() { return *Quest::Instance; }
    static QuestBook& Book() { return Quests().book; }
    static RaiderQuests& Raiders() { return *RaiderQuests::Instance; }
    // Hours become seconds here. A negative number sets the clock back.
    static void Pass(double hours) { TrustedClock::Advance(hours * 3600); }
    // Returns "offer" if an errand was offered, otherwise the answer's term without its category,
    // so "Some/NoQuestions" gives "NoQuestions". For a term without a slash, find gives npos, and
    // npos + 1 wraps to 0, so the whole term comes back.
    std::string Talk() {
        offered = -1, said = "";
        Quests().ChekQuestTask();
        return offered >= 0 ? "offer" : said.substr(said.find('/') + 1);
    }
    // Runs one errand from yes to reward and needs a valid offered, so Talk() must have returned
    // "offer" or the test must have set it. The ASSERT leaves this method only: the calling test
    // goes on, with the errand unfinished.
    void Do() { // what he has offered
        Quests().Accept(offered);
        Quests().FindThing(offered);
        ASSERT_EQ(Quests().GetBlueprint(), Book()[offered].item.blueprint);
        Quests().QuestFinish();
    }
    // Serves both books. The result is signed, which is why it is compared with std::ssize further
    // down.
    static auto Count(const QuestBook& book, QuestStatus status) {
        return std::ranges::count(book.taskList, status, &Task::status);
    }
};

} // namespace

// The place is drawn, so one good draw would prove little: twenty fresh first errands must be
// easy, and each must be the same after he has left and come back without accepting.
TEST_F(QuestRules, TheFirstErrandLeadsToNoDeadlyPlaceAlsoWhenHeThinksItOver) {
    for (int i = 0; i < 20; ++i) {
        // With -1 no errand is current, so the next Talk() draws a new one instead of repeating
        // the last offer.
        kQuestCurrentIndex.Set(-1);
        ASSERT_EQ(Talk(), "offer");
        const int first = offered;
        // A copy, because Enter() replaces the book that a reference would point into.
        const Task errand = Book()[first];
        EXPECT_EQ(errand.location.difficulty, DifficultyType::Easy) << errand.location.title;
        Enter(); // he goes to look round, and comes back
        ASSERT_EQ(Talk(), "offer");
        EXPECT_EQ(offered, first);
        EXPECT_EQ(Book()[first].location.title, errand.location.title);
        EXPECT_EQ(Book()[first].item, errand.item);
    }
    // An offer already stored with another place must be mended on loading. SaveQuest has to come
    // before Enter(), which reads the book from storage. The check has force only while row 6 of
    // the table is not Easy itself.
    Book()[offered].location = QuestTables::Get().locations[6]; // as earlier versions left it
    Book().SaveQuest(offered);
    Enter();
    ASSERT_EQ(Talk(), "offer");
    EXPECT_EQ(Book()[offered].location.difficulty, DifficultyType::Easy);
}

// Errand 9 continues errand 8. It must stay away after 8 was broken off by a death, and may come
// once 8 has been finished.
TEST_F(QuestRules, NoErrandGoesOnFromOneThatCameToNothing) {
    constexpr int parts = 8, moreParts = 9; // "The fridge drives!"
    kQuestPreviousIndex.Set(0);
    kQuestCurrentIndex.Set(parts);
    // Accepted by number, without Talk(), so that errand 8 runs whatever would have been drawn.
    Quests().Accept(parts);
    Quests().FindThing(parts);
    Quests().QuestDelete(); // he died on the way back
    // Draws up to 200 times and stops at the first offer of errand 9. Talk() clears offered
    // beforehand, so an older offer can't be mistaken for a new one. False means that it did not
    // turn up in 200 draws.
    const auto isOffered = [this] {
        for (int i = 0; i < 200; ++i) {
            kQuestCurrentIndex.Set(-1);
            Talk();
            if (offered == moreParts)
                return true;
        }
        return false;
    };
    EXPECT_FALSE(isOffered());
    kQuestCurrentIndex.Set(parts);
    // Do() works on offered, which still holds whatever the last draw brought.
    offered = parts;
    Do();
    kQuestPreviousIndex.Set(0); // he never wants the same thing twice running
    EXPECT_TRUE(isOffered());
}

// Declining costs nothing: the same errand is offered again. After four finished errands he pauses
// for twelve hours, and an accepted errand stops further offers until it is over.
TEST_F(QuestRules, HeRestsAfterFourInARowAndOffersTheSameUntilItIsTaken) {
    ASSERT_EQ(Talk(), "offer");
    const int first = offered;
    ASSERT_EQ(Talk(), "offer"); // declined
    EXPECT_EQ(offered, first);
    for (int i = 0; i < 4; ++i) {
        ASSERT_EQ(Talk(), "offer") << i;
        Do();
    }
    EXPECT_EQ(Talk(), "NoQuestions");
    // 11.9 hours and then 0.2 more make 12.1, so the two checks enclose the end of the twelve
    // hours from both sides.
    Pass(11.9);
    EXPECT_EQ(Talk(), "NoQuestions");
    Pass(0.2);
    EXPECT_EQ(Talk(), "offer");
    // Once the pause is over the count towards the next one starts from 0 again.
    EXPECT_EQ(kQuestLimit.Get(), 0);
    Quests().Accept(offered);
    EXPECT_EQ(Talk(), "CompleteCurrQuest");
}

// The deadline is a week from accepting, but it is acted on only when a place is entered. TimeLeft
// drops what is less than an hour: 25 hours read "1d 01h", and half an hour reads "0d 00h".
TEST_F(QuestRules, AWeekIsLeftForIt) {
    ASSERT_EQ(Talk(), "offer");
    const int taken = offered;
    Quests().Accept(taken);
    // SecondsLeft returns an optional; it may be dereferenced here because Accept has just stored
    // a date.
    EXPECT_EQ(TimeLeft(*Book().SecondsLeft(taken)), "7d 00h");
    EXPECT_EQ(TimeLeft(25 * 3600), "1d 01h");
    EXPECT_EQ(TimeLeft(1800), "0d 00h");
    // 7 * 24 - 1 = 167 hours leave one hour of the week, so entering a place keeps the errand.
    Pass(7 * 24 - 1);
    Enter();
    EXPECT_EQ(Book()[taken].status, QuestStatus::Agree);
    // Two hours more make 169, one past the week. The status changes with the next Enter(), not
    // with the clock.
    Pass(2);
    EXPECT_EQ(Book()[taken].status, QuestStatus::Agree) << "not while he is on his way";
    Enter();
    EXPECT_EQ(Book()[taken].status, QuestStatus::In);
    EXPECT_EQ(Talk(), "offer");
}

// The stored date must read the same in another language. A clock that was set back must not
// stretch the deadline or the pause, and a date that can't be read must not end the errand.
TEST_F(QuestRules, DatesOutliveTheLanguageAndAChangedClock) {
    ASSERT_EQ(Talk(), "offer");
    const int taken = offered;
    Quests().Accept(taken);
    const std::string key = "QuestTime_" + std::to_string(taken);
    const std::string stored = PlayerPrefsExtend::GetString(key);
    Locale::SetLanguage("ru");
    Enter();
    EXPECT_EQ(Book().SecondsLeft(taken), 7 * 86400);
    EXPECT_EQ(PlayerPrefsExtend::GetString(key), stored);
    Locale::SetLanguage("en");
    // Ten days back would leave 17 days of a 7-day term. Instead half of the full term is
    // expected: 3.5 days for the errand and 6 of the 12 hours for the pause.
    Pass(-10 * 24);
    EXPECT_EQ(Book().SecondsLeft(taken), 3.5 * 86400);
    EXPECT_EQ(Talk(), "CompleteCurrQuest");
    EXPECT_NEAR(Quests().PauseLeft(), 6 * 3600, 1);

    // Text that is no stored date gives an empty optional. Were that taken for 0 seconds, the
    // errand would end at the next Enter().
    PlayerPrefsExtend::SetString(key, "31.12.2029 6 Uhr");
    EXPECT_FALSE(Book().SecondsLeft(taken));
    Enter();
    EXPECT_EQ(Book()[taken].status, QuestStatus::Agree) << "no date is no deadline";
}

// What counts is the thing, not the errand's number: another errand that wants the same item as
// errand 5 is passed over too. The fixed seeds make a failing draw repeatable.
TEST_F(QuestRules, HeNeverWantsTheSameThingTwiceRunningIfHeHasAChoice) {
    for (int seed = 0; seed < 30; ++seed) {
        Random::Seed(static_cast<std::uint64_t>(seed));
        kQuestCurrentIndex.Set(-1);
        kQuestPreviousIndex.Set(5);
        ASSERT_EQ(Talk(), "offer");
        EXPECT_NE(Book()[offered].item.index, Book()[5].item.index);
    }
    // Now each errand wants the same item, so the rule would leave nothing to offer. It has to
    // give way then.
    for (const int i : Book().Numbers())
        Book()[i].item = Book()[5].item;
    kQuestCurrentIndex.Set(-1);
    EXPECT_EQ(Talk(), "offer") << "there is nothing else";
}

// Follows one errand through a death with empty hands, a death with the thing in the bag, and the
// next errand after it, together with the lines the player reads about them.
TEST_F(QuestRules, ALostThingCanBeFoundAgainAndDeathEndsTheErrand) {
    ASSERT_EQ(Talk(), "offer");
    Quests().Accept(offered);
    Quests().QuestDelete();
    EXPECT_EQ(Book()[offered].status, QuestStatus::Agree) << "he had nothing to lose";
    // Sets the status directly: from TakeItem on a death has something to take, so the second
    // QuestDelete ends what the first left alone.
    Book().SetStatus(offered, QuestStatus::TakeItem);
    Quests().QuestDelete();
    EXPECT_EQ(Book()[offered].status, QuestStatus::In);
    EXPECT_EQ(Quests().GetBlueprint(), -1);
    // ASSERT, since front() on an empty list is undefined. The one entry is no running errand but
    // the note on the one that ended, and find(...) == 0 means that it begins with these words.
    ASSERT_EQ(RunningQuests().size(), 1u);
    EXPECT_EQ(RunningQuests().front().text.find("Errand over: "), 0u) << "he reads why it is gone";
    EXPECT_NE(DetailOf(RunningQuests().front()).description, "");
    EXPECT_EQ(Talk(), "offer");
    Quests().Accept(offered);
    // Still one entry: accepting the next errand has put its line in place of the note.
    ASSERT_EQ(RunningQuests().size(), 1u);
    EXPECT_EQ(RunningQuests().front().text.find("Errand over: "), std::string::npos);
    Quests().FindThing(offered);
    EXPECT_EQ(DetailOf(RunningQuests().front()).goal, "") << "he has it: nothing is wanted any more";
}

// Runs through the whole book. The set drops repeats, so its size reaches Quest::k only if no
// number was offered twice.
TEST_F(QuestRules, AllErrandsCanBeDoneAndThenThereAreNewOnes) {
    std::set<int> done;
    for (int i = 0; i < Quest::k; ++i) {
        // Thirteen hours are more than the twelve of his pause, so the rest after four in a row
        // never gets in the way.
        Pass(13);
        ASSERT_EQ(Talk(), "offer") << i;
        done.insert(offered);
        Do();
    }
    EXPECT_EQ(done.size(), static_cast<std::size_t>(Quest::k)) << "each once";
    EXPECT_FALSE(kQuestActive.Get());
    // After the last one the book starts over: the errands whose table row is not locked are back
    // to In, and the locked ones are not.
    EXPECT_EQ(Count(Book(), QuestStatus::In),
              std::ranges::count(QuestTables::Get().adventurer, false, &QuestRow::locked));
    Pass(13);
    Enter();
    EXPECT_EQ(Talk(), "offer");
}

// Damaged values are written straight to storage, for one errand and two raiders' tasks. Loading
// must replace just these, log the bad errand and leave the accepted one as it was.
TEST_F(QuestRules, ADamagedErrandCostsThatOneOnly) {
    ASSERT_EQ(Talk(), "offer");
    Quests().Accept(offered);
    // Number 7 is spoiled, or 8 if 7 is the one he has accepted, so that the damage never hits the
    // running errand.
    const int bad = offered == 7 ? 8 : 7;
    const Task good = Book()[offered];
    PlayerPrefsExtend::SetInt("QuestItem_" + std::to_string(bad), 99999);
    // The raiders' tasks are stored under the same kinds of key. The unknown status 77 has to
    // become In, and the count of -5 has to become 0.
    PlayerPrefsExtend::SetInt("QuestStatus_30", 77);
    PlayerPrefsExtend::SetInt("QuestCountFact_29", -5);
    Enter();
    EXPECT_EQ(Book()[offered].item.index, good.item.index);
    EXPECT_EQ(Book()[offered].location.scene, good.location.scene);
    EXPECT_EQ(Book()[offered].status, QuestStatus::Agree);
    EXPECT_NE(Book()[bad].item.index, ItemName{99999});
    EXPECT_EQ(Raiders().book[30].status, QuestStatus::In);
    EXPECT_EQ(Raiders().book[29].countFact, 0);
    EXPECT_TRUE(device.Logged("Errand " + std::to_string(bad)));
}

// A brace left in the text means that a placeholder was not filled in. The language is shared by
// the whole program, so it is set back to English at the end.
TEST_F(QuestRules, EveryErrandHasItsWords) {
    for (const char* language : {"en", "ru"}) {
        Locale::SetLanguage(language);
        for (const int i : Book().Numbers())
            for (const std::string& text : {Description(Book()[i]), Goal(Book()[i])}) {
                EXPECT_FALSE(text.empty()) << language << i;
                EXPECT_EQ(text.find('{'), text.npos) << text;
            }
    }
    Locale::SetLanguage("en");
}

// --- the raiders'

TEST_F(QuestRules, TheRaidersAskForASetAndProposeARaidWhenItIsDone) {
    // Five tasks run at once: one Red, one Yellow and three Green. With the last of them done a
    // raid is proposed, and the story passes through tasks 38 and 39 until nothing is left.
    Raiders().GenerateRaidersStartedQuests();
    const auto running = [](QuestGroup group) {
        return std::ranges::count_if(Raiders().book.taskList, [group](const Task& task) {
            return task.status == QuestStatus::Agree && task.group == group;
        });
    };
    EXPECT_EQ(running(QuestGroup::Red), 1);
    EXPECT_EQ(running(QuestGroup::Yellow), 1);
    EXPECT_EQ(running(QuestGroup::Green), 3);
    // Gold for skipping the five running tasks.
    PlayerState::Instance->SaveGold(1000);
    for (const int i : Raiders().book.Numbers())
        Raiders().RaiderQuestSkip(i, false); // what does not run costs nothing
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::RaidProposed);
    // No errand was accepted here, so the 1 is the raiders' task: NumberQuests of the errands
    // counts theirs too.
    EXPECT_EQ(Quests().NumberQuests(), 1);
    EXPECT_EQ(Raiders().book[38].status, QuestStatus::Agree);
    Raiders().RaidersCloseCoordOpenShare();
    EXPECT_EQ(Raiders().book[39].status, QuestStatus::Agree);
    Raiders().RaidersShare();
    EXPECT_EQ(Quests().NumberQuests(), 0);
}

// Some tasks need a recipe that costs a skill point. At level 1 none may be asked for even with a
// point to spend, at level 10 without points none either, and with one point at most one.
TEST_F(QuestRules, TheyAskForNothingThatHeCantMake) {
    struct Case {
        float level;
        int points, most;
    };
    for (const auto& [level, points, most] : {Case{1, 1, 0}, {10, 0, 0}, {10, 1, 1}}) {
        PlayerState::Instance->SaveLVL(level, false);
        // ChangePoints takes a difference: with 3 points in hand and 1 wanted, it gets -2. It is
        // worked out after the level is set, so it holds whatever the new level brought.
        PlayerState::Instance->ChangePoints(points - PlayerState::Instance->points);
        for (std::uint64_t seed = 0; seed < 40; ++seed) {
            Random::Seed(seed);
            Raiders().GenerateRaidersStartedQuests();
            int toLearn = 0;
            for (const int i : {24, 27, 30, 32, 40, 41, 42, 43}) // each takes a skill point
                toLearn += Raiders().book[i].Running();
            EXPECT_LE(toLearn, most) << "level " << level << ", seed " << seed;
            // What he can't make is replaced by other tasks, not left out: the set still has five.
            EXPECT_EQ(Count(Raiders().book, QuestStatus::Agree), 5);
            // Puts the tasks back, so that the next seed draws from a full book.
            Raiders().RaidersQuestsReject();
        }
    }
}

// Task 28 wants two errands run, so it may be asked for only while he will still give that many
// before his pause. With 4 - run left, it must turn up after 0, 1 and 2 errands, and must not
// after 3 and 4.
TEST_F(QuestRules, TheyAskForNoErrandsThatTheAdventurerHasNotGot) {
    constexpr int errands = 28, wanted = 2;
    for (int run = 0; run <= 4; ++run) { // after the fourth he rests
        int asked = 0;
        // Sixty draws, because the task is drawn by chance and one draw without it says nothing.
        for (std::uint64_t seed = 0; seed < 60; ++seed) {
            Random::Seed(seed);
            Raiders().GenerateRaidersStartedQuests();
            asked += Raiders().book[errands].Running();
            Raiders().RaidersQuestsReject();
        }
        EXPECT_EQ(asked > 0, 4 - run >= wanted) << run << " errands run";
        Quests().ChekQuestTask();
        // Current() may be empty, as in the last round, when four errands are behind him and he
        // rests.
        if (const auto errand = Quests().Current()) {
            Quests().Accept(*errand);
            Quests().FindThing(*errand);
            Quests().GetBlueprint();
            Quests().QuestFinish();
        }
    }
    Pass(13);
    EXPECT_GE(Quests().LeftBeforePause(), wanted);
}

// The list shows the shorter of two times, the task's own week and what is left to the camp. With
// 14 hours set for the camp it shows 14, and 10 after four more hours, while the book still counts
// down from its seven days.
TEST_F(QuestRules, TheirTasksLastNoLongerThanTheirCamp) {
    constexpr int zikhtels = 23;
    const QuestBook& book = Raiders().book;
    Raiders().book.AgreeQuest(zikhtels);
    EXPECT_EQ(RaidersEntry(book, zikhtels).secondsLeft, 7 * 86400);
    TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp], 14 * 3600);
    EXPECT_EQ(RaidersEntry(book, zikhtels).secondsLeft, 14 * 3600);
    Pass(4);
    EXPECT_EQ(RaidersEntry(book, zikhtels).secondsLeft, 10 * 3600);
    EXPECT_EQ(book.SecondsLeft(zikhtels), 7 * 86400 - 4 * 3600) << "what is stored stays";
}

// Kills, crafted things and finished errands each reach the task that asks for them, and what has
// been counted outlasts a restart.
TEST_F(QuestRules, TheyCountWhatHeDoesForThem) {
    for (const int i : {23, 28, 30, 31})
        Raiders().book.AgreeQuest(i);
    for (int kills = 0; kills < 4; ++kills)
        Raiders().RaiderQuestKillFinish("Zikhtel");
    // Neither an empty name nor another enemy may count, so after these two calls the number is
    // still 4. The fifth Zikhtel then completes task 23.
    Raiders().RaiderQuestKillFinish("");
    Raiders().RaiderQuestKillFinish("Headcrab");
    Enter();
    EXPECT_EQ(Raiders().book[23].countFact, 4);
    Raiders().RaiderQuestKillFinish("Zikhtel");
    EXPECT_EQ(Raiders().book[23].status, QuestStatus::Success);
    Raiders().RaiderQuestCraftFinish(ItemName::Weapons_Pickaxe);
    EXPECT_EQ(Raiders().book[30].status, QuestStatus::Success);
    // The pickaxe that completes task 30 must not count for task 31, which runs at the same time.
    EXPECT_EQ(Raiders().book[31].countFact, 0);
    for (int errands = 0; errands < 2; ++errands) {
        Pass(13);
        ASSERT_EQ(Talk(), "offer");
        Do();
    }
    EXPECT_EQ(Raiders().book[28].status, QuestStatus::Success);
    // Rejecting ends the whole set and puts the finished tasks back to In as well, not just those
    // still running.
    Raiders().RaidersQuestsReject();
    EXPECT_EQ(kRaiderStatus.Get(), RaiderStatus::Ended);
    EXPECT_EQ(Count(Raiders().book, QuestStatus::In), std::ssize(Raiders().book.taskList));
}
