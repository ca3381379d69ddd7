/*
 * Shows the open daily tasks as rows and pays them on demand. While its window is shown, the page
 * fills the rows anew at each late update from the list that DailyTasks holds, so a paid task
 * vanishes without a message to the page. A row keeps only the task's index; with it the row asks
 * DailyTasks for the reward and then has the page show the gold at its own place.
 */
#include "quests/daily/daily_task_list.hpp"

#include "crafting/sources_of.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/daily/straight_days.hpp"
#include "quests/guide/recipes.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DailyTaskItem)
REGISTER_COMPONENT(DailyTaskList)

// --- a task

void DailyTaskItem::Show(std::size_t index, const DailyTask& task) {
    // The place in the whole list, not among the rows: once task 0 is paid, the first row carries
    // index 1.
    DailyTaskIndex = index;
    const auto item = static_cast<ItemName>(task.itemID);
    const int held = DailyTasks::Held(task);
    icon->Show(item, "");
    std::string text = Locale::TextOr(task.message, "{[item]}: {[countFact]}/{[count]}");
    text = Locale::Fill(text, "count", std::to_string(task.count));
    // Capped: who holds 12 of 10 reads 10/10.
    text = Locale::Fill(text, "countFact", std::to_string(std::min(held, task.count)));
    const ItemDefinition& thing = ItemManager::database()[item];
    std::string asked = thing.nameLocalize();
    std::string where = DailyTables::Get().WhereToFind(item);
    if (where.empty() && !ByHand(item)) // else he has it before him under "Craft"
        where = SourcesOf(thing);
    if (!where.empty())
        asked += " (" + where + ")";
    description->SetText(Locale::Fill(text, "item", asked));
    // The lower bound of 1 keeps a count of 0 from dividing by zero. The percentage below is cut,
    // not rounded: 2 of 3 shows 66%.
    percentSlider->filled =
        std::clamp(static_cast<float>(held) / static_cast<float>(std::max(task.count, 1)), 0.f, 1.f);
    percentText->SetText(fmt::format("{}%", static_cast<int>(percentSlider->filled * 100)));
    rewardText->SetText(std::to_string(task.reward));
    tipsRewardText->SetText("+" + std::to_string(task.reward)); // no price
    buttonAction->SetInteractable(held >= task.count);
}

void DailyTaskItem::GetReward() {
    DailyTasks* tasks = DailyTasks::Instance.Get();
    // The payment is checked there again, as the row may be older than the inventory. A paid task
    // stays in the list, so its index still leads to the reward.
    if (!tasks || !tasks->GetReward(DailyTaskIndex))
        return;
    if (DailyTaskList::Instance)
        DailyTaskList::Instance->ShowReward(*object, tasks->taskList()[DailyTaskIndex].reward);
}

// --- the page

std::string DailyTaskList::TimeText(float seconds) {
    // 3909 seconds give 01h 05m 09s with the default units. Hours start only above 3600, so
    // exactly an hour reads 60m 00s; a negative time reads 00s.
    const int left = std::max(0, static_cast<int>(seconds));
    std::string text;
    const auto add = [&](int number, const char* unit, const char* otherwise, const char* after = " ") {
        text += fmt::format("{:02}{}{}", number, Locale::TextOr(unit, otherwise), after);
    };
    if (left > 3600)
        add(left / 3600, "Death_Popup/Hour_Char", "h");
    if (left > 59)
        add(left > 3600 ? left / 60 % 60 : left / 60, "Death_Popup/Minute_Char", "m");
    add(left % 60, "Death_Popup/Second_Char", "s", "");
    return text;
}

void DailyTaskList::ShowReward(const Object& row, int gold) {
    EffectReward->object->GetInChildren<Text>(true)->SetText("+" + std::to_string(gold));
    auto* place = EffectReward->object->Get<UiRect>();
    // The row and the effect may have different parents, so the row's centre goes through screen
    // coordinates into those of the effect's parent. If that fails, the effect appears where it
    // was last.
    const auto* page = place->object->Parent()->Get<UiRect>();
    if (const auto at = page->ScreenToLocal(row.Get<UiRect>()->OnScreen().Centre()))
        place->SetLocalPosition(*at);
    EffectReward->Show();
    // On the unscaled clock, so that it ends even while the game's time stands still.
    rewardUntil_ = Time().unscaledNow + 1;
}

void DailyTaskList::OnLateUpdate() {
    const auto* window = object->GetInParents<Panel>();
    const DailyTasks* tasks = DailyTasks::Instance.Get();
    if (!tasks || (window && !window->shown))
        return;
    std::size_t shown = 0;
    for (std::size_t i = 0; i < tasks->taskList().size(); ++i)
        if (const DailyTask& task = tasks->taskList()[i]; task.Open())
            Row(*content, *dailyTaskItem, shown++).Get<DailyTaskItem>()->Show(i, task);
    // Rows left from tasks that have been paid since.
    HideRows(*content, shown);
    allDone->SetActive(shown == 0);
    timer->SetText(Locale::TextOr("Quest_popup/DailyTasksTimer", "") + " " + TimeText(tasks->totalTime()));
    days->SetText(Locale::Fill(Locale::TextOr("Quest_popup/StraightDays", ""), "days",
                               std::to_string(kStraightDays.Get())));
    if (EffectReward->shown && Time().unscaledNow > rewardUntil_)
        EffectReward->Hide();
}

} // namespace game
