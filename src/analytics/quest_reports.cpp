// What is reported of tasks, the story and the first steps.
#include "analytics/analytics_manager.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "quests/windows/quest_list.hpp"
#include "runtime/interface/rect.hpp"

namespace game {

namespace {

using Hub = AnalyticsManager;

const int lists = QuestList::Opened.Add([](int quests) { Hub::Report(Reported::QuestMenuOpen, {quests}); });
// Daily tasks and story steps share the same two reports; the flag tells them apart, true here and
// false for the story.
const int newTasks = DailyTasks::Drawn.Add([](const DailyTask& task) {
    Hub::Report(Reported::NewQuest, {task.questID, true});
});
const int doneTasks = DailyTasks::Done.Add([](const DailyTask& task) {
    Hub::Report(Reported::QuestComplete, {task.questID, true});
});

// The story step with index 12 goes by "MiaQuest_12", both when taken and when done, so the two
// reports can be matched.
std::string IdOf(const MiaQuest& step) {
    return "MiaQuest_" + std::to_string(step.index);
}
const int newSteps = MiaQuests::Taken.Add([](const MiaQuest& step) {
    Hub::Report(Reported::NewQuest, {IdOf(step), false});
});
const int doneSteps = MiaQuests::Done.Add([](const MiaQuest& step) {
    Hub::Report(Reported::QuestComplete, {IdOf(step), false});
    // Steps up to and including HintBuilding also count as tutorial. This rests on the order of
    // the enum: a value put in before HintBuilding joins them, one added after it stays out.
    if (step.keyAction <= MiaQuestKeyAction::HintBuilding)
        Hub::Report(Reported::TutorialWorldSteps, {rt::EnumName(step.keyAction)});
});
const int laterStarts =
    MiaQuests::BegunLater.Add([] { Hub::Report(Reported::MiaQuestStartExperiencedPlayers); });
const int firstSteps = Tutorial4BunkerStarting::Passed.Add(
    [](BunkerSteps step) { Hub::Report(Reported::TutorialBunkerSteps, {rt::EnumName(step)}); });

} // namespace

} // namespace game
