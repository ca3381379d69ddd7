/*
 * Runs the raiders' tasks from the drawing of a set to the proposal of a raid. Tasks are drawn by
 * weight among those the hero is able to do, and agreed in the book, which holds their status and
 * progress. Kills, crafted things and errands go through Advance; payment and handed-over things
 * finish a task directly. Both ways meet in Complete, after which CheckingRaiderQuestsFinished
 * decides whether the set is over, gives it back and opens the task that leads to the raid.
 */
#include "quests/raiders/raider_quests.hpp"

#include "core/game.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "crafting/learning.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/errands/quest_keys.hpp"
#include "quests/errands/quest_tables.hpp"
#include "quests/guide/recipes.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_life.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RaiderQuests)

namespace {

bool Running(const Task& task) {
    return task.status == QuestStatus::Agree;
}
auto RunningOf(QuestType type) {
    return [type](const Task& task) { return Running(task) && task.type == type; };
}
auto Of(QuestType type) {
    return [type](const Task& task) { return task.type == type; };
}
bool Any(const Task&) {
    return true;
}
// That he has yet to spend on learning it. A reinforced shirt takes another one, which lies nowhere.
int PointsFor(ItemName item) {
    const CraftingBlueprint* recipe = ByHand(item);
    // What has no recipe by hand costs nothing to learn, and here the recursion ends. Recipes
    // therefore must not lead back to themselves through their parts.
    if (!recipe)
        return 0;
    int points = IsLearned(*recipe) ? 0 : recipe->accessPoints;
    // The parts count even if the recipe itself is learned. An unlearned recipe for 2 points with
    // an unlearned part for 1 makes 3; once the recipe is learned, 1 is left.
    for (const ItemAmountRow& part : recipe->requiredItems)
        points += PointsFor(part.item);
    return points;
}
// What he can't make yet nobody can ask of him, nor more errands than the adventurer has before he rests.
bool CanBeDone(const Task& task, int points) {
    // The whole count has to fit in before the pause: with 2 errands left, a task for 3 is not
    // drawn.
    if (task.type == QuestType::CompleteQuestAdventurer)
        return !Quest::Instance || Quest::Instance->LeftBeforePause() >= task.count;
    const CraftingBlueprint* recipe = ByHand(task.item.index);
    // The recipe decides for a task of another type too, if its item can be made by hand. Without
    // such a recipe only a Craft task is ruled out.
    return recipe ? IsReachable(*recipe) && PointsFor(task.item.index) <= points
                  : task.type != QuestType::Craft;
}

} // namespace

// The names have to match those passed to RaiderQuestKillFinish exactly. The empty string marks a
// task that is no hunt for one kind.
std::string RaiderQuests::Hunted(const Task& task) {
    return task.type == QuestType::Kill_Flush      ? "Flush"
           : task.type == QuestType::Kill_Headcrab ? "Headcrab"
           : task.type == QuestType::Kill_Zikhtel  ? "Zikhtel"
                                                   : "";
}

void RaiderQuests::OnCreate() {
    if (!PlayerState::Instance)
        return;
    Instance = this;
    book.taskList = RaidersTasks();
    book.RestoreProgress();
    if (!kQuestActive.Get())
        book.SaveQuestList();
}

void RaiderQuests::OnStart() {
    // OnCreate leaves Instance alone without a PlayerState, and a later component takes it over.
    // Only the current one may listen, or an errand would count more than once.
    if (Instance != this)
        return;
    Quest::Delivered.Add(*this, [this] { RaiderQuestAdventurer(); });
    CallLater([this] { BringHunted(); }, 0); // once all who live here stand
    // Called by its name, which therefore has to stay in DESCRIBE. Repeating it also catches a
    // place that was already empty when the task was agreed, where no kill would set off the
    // check.
    CallEvery("RaiderQuestCheckCleared", 1, 1);
}

// The condition is tested right before each act, so a task is judged by what acts on earlier ones
// have left. That matters when completing one ends the set: all are given back before the loop
// reaches the next.
template<class Wanted, class Act> void RaiderQuests::ForEach(Wanted wanted, Act act) {
    for (const int i : book.Numbers())
        if (wanted(book[i]))
            act(i);
}

bool RaiderQuests::Asked() const {
    return std::ranges::any_of(book.taskList, [](const Task& task) {
        // A finished task keeps Success until the set is given back, so a set with some tasks done
        // is still under way.
        return task.Running() || task.status == QuestStatus::Success;
    });
}

// --- a set is handed out

void RaiderQuests::GenerateRaidersStartedQuests() {
    if (!PlayerState::Instance)
        return;
    constexpr int known = 10; // of reputation
    // A newcomer gets tasks of all three groups, up to five in all. From a reputation of 10 on,
    // one group is chosen by the dice: 0.2 gives one red task, 0.5 two yellow, 0.9 three green.
    // Fewer come if too few can be done.
    if (PlayerState::Instance->Reputation() < known) {
        GenerateRaidersQuests(QuestGroup::Red, 1);
        GenerateRaidersQuests(QuestGroup::Yellow, 1);
        GenerateRaidersQuests(QuestGroup::Green, 3);
        return;
    }
    const float dice = Random::Unit();
    if (dice < 0.33f)
        GenerateRaidersQuests(QuestGroup::Red, 1);
    else if (dice < 0.66f)
        GenerateRaidersQuests(QuestGroup::Yellow, 2);
    else
        GenerateRaidersQuests(QuestGroup::Green, 3);
}

// Draws up to countQuests different tasks of the group, the heavier ones more often, and agrees
// them at once. It stops early when nothing that can be done is left.
void RaiderQuests::GenerateRaidersQuests(QuestGroup group, int countQuests) {
    int points = PlayerState::Instance->points; // one isn't enough to learn two things
    // Points that running tasks will need are set aside first, never below 0: of 3 points, two
    // tasks for 2 each leave 1, then 0. So groups drawn one after another share the same points.
    ForEach(Running, [&](int i) { points = std::max(0, points - PointsFor(book[i].item.index)); });
    std::vector<int> left;
    ForEach([&](const Task& task) { return task.group == group && CanBeDone(task, points); },
            [&](int i) { left.push_back(i); });
    for (; countQuests > 0 && !left.empty(); --countQuests) {
        float all = 0;
        for (const int i : left)
            all += static_cast<float>(book[i].weight);
        // With weights 1, 3 and 6 and a draw of 0.35, rest starts at 3.5. The first task takes off
        // 1, and the 2.5 that remain are less than 3, so the second is drawn.
        float rest = all * Random::Unit();
        auto drawn = std::ranges::find_if(left, [&](int i) {
            const auto weight = static_cast<float>(book[i].weight);
            return rest < weight || (rest -= weight, false);
        });
        // Rounding can carry the walk past the end; then the last one is taken. The loop condition
        // guarantees that there is one.
        if (drawn == left.end())
            --drawn;
        book.AgreeQuest(*drawn);
        points -= PointsFor(book[*drawn].item.index);
        left.erase(drawn);
        // What the remaining points no longer cover drops out: with 3 points, after a task for 2,
        // another for 2 goes and one for 1 stays.
        std::erase_if(left, [&](int i) { return !CanBeDone(book[i], points); });
    }
}

// --- what the hero does for it

void RaiderQuests::Advance(int number) {
    // One call counts one. With a count of 3, the third call stores 3 and completes the task.
    const int done = book[number].countFact + 1;
    book.SetProgress(number, done);
    if (done >= book[number].count)
        Complete(number, false);
}

void RaiderQuests::RaiderQuestKillFinish(const std::string& enemy) {
    // An empty name has to be refused, because Hunted gives the same for tasks that are no hunt
    // and they would all advance.
    ForEach([&](const Task& task) { return Running(task) && !enemy.empty() && Hunted(task) == enemy; },
            [this](int i) { Advance(i); });
    RaiderQuestCheckCleared();
}

void RaiderQuests::RaiderQuestCheckCleared() {
    ForEach([](const Task& task) { return RunningOf(QuestType::Kill_All)(task) && IsCleared(task.location); },
            [this](int i) { Complete(i, false); });
}

void RaiderQuests::BringHunted() {
    ForEach(
        [](const Task& task) {
            // Only the number still wanted is asked for: of 5 with 2 killed, 3.
            return Running(task) && !Hunted(task).empty() && std::ranges::any_of(task.grounds, IsHere);
        },
        [this](int i) { BringEnough(Hunted(book[i]), book[i].count - book[i].countFact); });
}

void RaiderQuests::RaiderQuestCraftFinish(ItemName item) {
    ForEach([item](const Task& task) { return RunningOf(QuestType::Craft)(task) && task.item.index == item; },
            [this](int i) { Advance(i); });
}

void RaiderQuests::RaiderQuestAdventurer() {
    ForEach(RunningOf(QuestType::CompleteQuestAdventurer), [this](int i) { Advance(i); });
}

void RaiderQuests::RaiderQuestSkip(int number, bool atCamp) {
    PlayerState* hub = PlayerState::Instance.Get();
    const Task& task = book[number];
    // Tasks without a group, which belong to no drawn set, can't be bought off, and neither can
    // one that isn't running.
    if (!hub || !Running(task) || task.group == QuestGroup::None)
        return;
    // Holds payment and completion together in one commit, so that the gold isn't stored as gone
    // while the task is still open.
    const PlayerPrefsExtend::OneCommit together;
    if (!hub->Pay(static_cast<float>(task.price)))
        return Game::LackingGold("Quests", task.price);
    Complete(number, atCamp);
}

void RaiderQuests::RaiderQuestFinish(int number, bool atCamp) {
    const Task& task = book[number];
    const auto count = static_cast<std::uint32_t>(task.count);
    // Checked before anything is taken, so too few things change nothing. From more than enough
    // only the count goes: 12 for a task of 10 leave 2.
    if (!RunningOf(QuestType::TakeItem)(task) || InventoryManager::GetItemCount(task.item.index) < count)
        return;
    const PlayerPrefsExtend::OneCommit together;
    InventoryManager::RemoveItem(task.item.index, count);
    Complete(number, atCamp);
    PlayerPrefsExtend::Save();
}

// --- the end of a set

void RaiderQuests::Complete(int number, bool atCamp) {
    // Marked first, since the check that follows counts the finished and the running tasks.
    book.Finish(number);
    CheckingRaiderQuestsFinished(atCamp);
}

void RaiderQuests::CheckingRaiderQuestsFinished(bool atCamp) {
    int done = 0, running = 0;
    ForEach([](const Task& task) { return task.group != QuestGroup::None; },
            [&](int i) {
                done += book[i].status == QuestStatus::Success;
                running += Running(book[i]);
            });
    // Over when at least one is done and none runs. Without the first condition, a book from which
    // nothing was drawn would count as a finished set.
    if (done == 0 || running > 0)
        return;
    kRaiderStatus.Set(RaiderStatus::RaidProposed);
    // The camp's time is only ever raised here: a longer time that it has left stays as it is.
    if (const EventPlace& camp = kEventPlaces[kRaiderCamp]; camp.OnMap()) // he has to hear it there
        TimerDestroyLocations::SetLeft(camp, std::max(kTimeForTarget, EventLife(camp).Left().value_or(0)));
    // Everything goes back before the coordinates task is agreed, or that one would be given back
    // too. It also clears the finished tasks, so they don't end a set a second time.
    ForEach(Any, [this](int i) { book.GiveBack(i); });
    ForEach(Of(QuestType::GetCoordinates), [this](int i) { book.AgreeQuest(i); });
    if (MiaQuests::Instance)
        MiaQuests::Instance->CloseQuest("", MiaQuestType::None);
    // Away from the camp nobody is asked to propose it. There the news stands in only if no raider
    // is beside him.
    if (!atCamp || !ProposeRaid())
        News::Urgent(Locale::TextOr("Raiders/AllQuestComplete_Popup", "The raiders have another proposal"));
}

void RaiderQuests::RaidersCloseCoordOpenShare() {
    ForEach(Of(QuestType::GetCoordinates), [this](int i) { book.GiveBack(i); });
    ForEach(Of(QuestType::ShareLoot), [this](int i) { book.AgreeQuest(i); });
}

void RaiderQuests::RaidersShare() {
    ForEach(Of(QuestType::ShareLoot), [this](int i) { book.GiveBack(i); });
}

void RaiderQuests::RaidersQuestsReject() {
    ForEach(Any, [this](int i) { book.GiveBack(i); });
    kRaiderStatus.Set(RaiderStatus::Ended);
    TimerDestroyLocations::SetLeft(kEventPlaces[kRaiderCamp],
                                   0); // else it would be long until they call again
}

void RaiderQuests::ClearQuestsRaiders() {
    EventCalendar::Send(kHumanitarianAid);
    PlayerPrefsExtend::SetInt(kEventPlaces[kRaiderCamp].Key("ActiveLockSave"), 0);
    // Progress goes back to 0 as well, so that what was counted for this camp doesn't carry into a
    // later set.
    ForEach(Any, [this](int i) {
        book.SetProgress(i, 0);
        book.GiveBack(i);
    });
}

} // namespace game
