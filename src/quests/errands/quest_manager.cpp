/*
 * Runs the errands that fill the first k places of the task list, from the talk that offers one to
 * the handover. ChekQuestTask refuses or raises Offered with an errand's index, Accept starts its
 * week, Found reacts when the thing reaches the bag, and GetBlueprint followed by QuestFinish ends
 * it. On entering a place, OnStart drops overdue errands, and the first OnUpdate with a loaded
 * inventory puts wanted things into boxes. The stored current index, limit and pause date carry
 * the state between these steps.
 */
#include "quests/errands/quest_manager.hpp"

#include "characters/base_character_controller.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/container_object.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/errands/quest_date.hpp"
#include "quests/errands/quest_keys.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(QuestManager)

namespace {

// QuestFinish forgets the pause date while the count is at most 3. The fourth errand makes it 4, a
// date then stays, and ChekQuestTask answers NoQuestions while it lies ahead.
constexpr int kErrandsInARow = 3; // after one more he rests

// The list must not be empty: GenerateQuest and AddQuestItemInBox check that before they draw.
template<class T> T Any(const std::vector<T>& list) {
    return list[static_cast<std::size_t>(Random::Int(0, static_cast<int>(list.size())))];
}

// Where a thing can lie: in none that somebody carries or has left behind.
std::vector<BoxTrigger*> Boxes() {
    std::vector<BoxTrigger*> boxes;
    for (const ContainerObject* container : FindAll<ContainerObject>()) {
        auto* box = container->object->Get<BoxTrigger>();
        if (box && !box->isLoot && !box->object->GetInParents<BaseCharacterController>())
            boxes.push_back(box);
    }
    return boxes;
}

void MarkBoxes(const std::vector<BoxTrigger*>& boxes) {
    for (BoxTrigger* box : boxes)
        box->SearchingForQuestItem();
}

} // namespace

void QuestManager::OnCreate() {
    // Without a PlayerState this isn't made Instance, so OnStart returns early, addition stays
    // false and OnUpdate does nothing.
    if (!PlayerState::Instance)
        return;
    Instance = this;
    Open();
}

void QuestManager::OnStart() {
    if (Instance != this)
        return;
    addition = kQuestActive.Get();
    // Overdue errands are dropped before OnUpdate fills the boxes, so their things are no longer
    // put there.
    if (addition)
        EndOverdue();
    const auto bags = InventoryManager::GetLootToCollections();
    if (!bags.empty())
        bags.front()->OnAddedItem.Add(*this,
                                      [this](const ItemCollectionBase::Items& items, std::uint32_t, bool) {
                                          for (const ItemPtr& item : items)
                                              Found(item->ID());
                                      });
    MiaQuests::Changed.Add(*this, [] { Changed(); }); // her steps are counted with them
    CallLater([this] { BringHunted(); }, 0);          // once all who live here stand
    CallEvery("RaiderQuestCheckCleared", 1, 1);
    Changed();
}

void QuestManager::OnUpdate() {
    // MissWhatIsLost counts what is carried; before the inventory is loaded, a found thing could
    // count as 0 and its errand fall back to Agree.
    if (!addition || !InventoryManager::wasInventoryLoaded)
        return;
    addition = false;
    // Comes before the boxes are filled, so that an errand set back to Agree can get its thing
    // again in the same pass.
    MissWhatIsLost();
    AddQuestItemInBox();
}

// Eaten, thrown away, or lost with a game that ended while he lay dead: it can be found again.
void QuestManager::MissWhatIsLost() {
    for (int i = 0; i < k; ++i)
        if ((*this)[i].status == QuestStatus::TakeItem &&
            InventoryManager::GetItemCount((*this)[i].item.index) == 0)
            SetStatus(i, QuestStatus::Agree);
}

void QuestManager::EndOverdue() {
    // A running errand without a readable date counts as 0 seconds left, which is not below 0, so
    // it goes on.
    for (int i = 0; i < k; ++i)
        if ((*this)[i].Running() && SecondsLeft(i).value_or(0) < 0)
            GiveUp(i);
}

void QuestManager::GiveUp(int index) {
    const PlayerPrefsExtend::OneCommit together;
    GiveBack(index);
    // An errand with status In still counts as open in Current, so without this the same one would
    // be offered again instead of a new draw.
    kQuestCurrentIndex.Set(-1);
    QuestDate::Forget(kQuestNext);
}

// --- he asks for something

void QuestManager::ChekQuestTask() {
    constexpr double pause = kDaysOfPause * QuestDate::kDay;
    const auto left = QuestDate::SecondsLeft(kQuestNext, pause, pause / 2);
    // With no date, or one that has passed, neither refusal applies, and OpenTaskWnd offers the
    // errand in hand or draws one.
    if (left && *left >= 0) {
        if (kQuestLimit.Get() > kErrandsInARow)
            return Answer("Quest_popup/NoQuestions");
        if (QuestExist())
            return Answer("Quest_popup/CompleteCurrQuest");
    }
    OpenTaskWnd();
    if (left && *left < 0)
        kQuestLimit.Set(0);
}

double QuestManager::PauseLeft() const {
    return std::max(0.0, QuestDate::SecondsLeft(kQuestNext, QuestDate::kDay, QuestDate::kDay).value_or(0));
}

std::optional<int> QuestManager::Current() const {
    const int index = kQuestCurrentIndex.Get();
    const bool open =
        index >= 0 && index < k && ((*this)[index].status == QuestStatus::In || (*this)[index].Running());
    return open ? std::optional(index) : std::nullopt;
}

void QuestManager::OpenTaskWnd() {
    auto index = Current();
    if (!index)
        index = GenerateQuest();
    if (index)
        Offered(*index);
}

std::optional<int> QuestManager::GenerateQuest() {
    const auto open = [this] {
        std::vector<int> all;
        for (int i = 0; i < k; ++i)
            if ((*this)[i].status == QuestStatus::In)
                all.push_back(i);
        return all;
    };
    std::vector<int> candidates = open();
    if (candidates.empty()) {
        CreateQuestList();
        candidates = open();
    }
    const int previous = kQuestPreviousIndex.Get() < 0 ? 1 : kQuestPreviousIndex.Get();
    constexpr std::size_t choice = 5; // enough to avoid what he has just got
    // With 6 open errands of which 2 want the previous thing, the draw is among the other 4; with
    // 4 open, all 4 take part. If every one wants the previous thing, the full set is kept.
    if (candidates.size() >= choice && previous < k) {
        std::vector<int> others;
        std::ranges::copy_if(candidates, std::back_inserter(others),
                             [&](int i) { return (*this)[i].item.index != (*this)[previous].item.index; });
        if (!others.empty())
            candidates = others;
    }
    if (candidates.empty())
        return {};
    const int drawn = Any(candidates);
    // Stored at once, so that talking to him again before accepting finds this errand through
    // Current.
    kQuestCurrentIndex.Set(drawn);
    return drawn;
}

bool QuestManager::QuestExist() const {
    return std::ranges::any_of(taskList, [](const Task& task) {
        return task.Running() ||
               (task.status == QuestStatus::Success && task.stater == QuestStarter::Raiders);
    });
}

void QuestManager::Accept(int index) {
    const PlayerPrefsExtend::OneCommit together;
    AgreeQuest(index);
    // A thing already carried is not added anew, so the bag is checked here, and after AgreeQuest,
    // because Found looks only at errands with status Agree.
    const auto bags = InventoryManager::GetLootToCollections();
    if (!bags.empty() && bags.front()->Find((*this)[index].item.index))
        Found((*this)[index].item.index);
}

// --- it lies in a box

static bool LeadsHere(const Task& task) {
    return task.status == QuestStatus::Agree && IsHere(task.location);
}

bool QuestManager::SeeksHere() const {
    // The list has to hold at least k tasks, or begin() + k would run past its end.
    return std::any_of(taskList.begin(), taskList.begin() + k, LeadsHere);
}

bool QuestManager::IsFoundQuestItem(ItemName item) {
    return std::any_of(taskList.begin(), taskList.begin() + k,
                       [&](const Task& task) { return LeadsHere(task) && task.item.index == item; });
}

void QuestManager::AddQuestItemInBox() {
    const std::vector<BoxTrigger*> boxes = Boxes();
    for (int i = 0; i < k && !boxes.empty(); ++i) {
        const ItemName wanted = (*this)[i].item.index;
        // A thing that some box already holds isn't added again, so two errands for the same one
        // share it.
        if (LeadsHere((*this)[i]) &&
            std::ranges::none_of(boxes, [wanted](const BoxTrigger* box) { return box->Holds(wanted); }))
            Any(boxes)->AddItem(wanted);
    }
    MarkBoxes(boxes);
}

void QuestManager::Found(ItemName item) {
    bool found = false;
    for (int i = 0; i < k; ++i)
        if ((*this)[i].status == QuestStatus::Agree && (*this)[i].item.index == item) {
            FindThing(i);
            found = true;
        }
    if (!found)
        return;
    MarkBoxes(Boxes());
    News::Urgent(Locale::TextOr("Quest_popup/Found", "That's it. Back to the adventurer"));
    CallLater([] { PlayerPrefsExtend::Save(); },
              0); // else a kill could leave the quest without its thing
}

// --- he gets it, or not

int QuestManager::GetBlueprint() {
    for (int i = 0; i < k; ++i)
        if ((*this)[i].status == QuestStatus::TakeItem) {
            finishedQuestIndex = i;
            return (*this)[i].item.blueprint;
        }
    return -1;
}

void QuestManager::QuestFinish() {
    // Set by GetBlueprint, which has to come first; the status check makes a second call for the
    // same errand do nothing.
    const int index = finishedQuestIndex;
    if (index < 0 || (*this)[index].status != QuestStatus::TakeItem)
        return;
    const PlayerPrefsExtend::OneCommit together;
    SetStatus(index, QuestStatus::Success);
    // Copied before the index is cleared, since GenerateQuest uses it to avoid the same thing next
    // time.
    kQuestPreviousIndex.Set(kQuestCurrentIndex.Get());
    kQuestCurrentIndex.Set(-1);
    const int inARow = kQuestLimit.Get() + 1;
    if (inARow <= kErrandsInARow)
        QuestDate::Forget(kQuestNext);
    kQuestLimit.Set(inARow);
    if (std::all_of(taskList.begin(), taskList.begin() + k,
                    [](const Task& task) { return task.status == QuestStatus::Success; })) {
        kQuestActive.Set(false);
        CreateQuestList();
    }
    RaiderQuestAdventurer();
}

void QuestManager::QuestDelete() {
    const int index = kQuestCurrentIndex.Get();
    // Only an errand whose thing was found is given back; one still at Agree keeps its status and
    // deadline.
    if (kQuestActive.Get() && index >= 0 && index < k && (*this)[index].status == QuestStatus::TakeItem)
        GiveUp(index);
}

int QuestManager::NumberTasks() {
    return DailyTasks::Instance ? DailyTasks::Instance->NumberTasks() : 0;
}

int QuestManager::NumberQuests() {
    // Unlike the scans up to k, this goes over the whole list, so running raiders' tasks count as
    // well.
    const auto running = static_cast<int>(std::ranges::count_if(taskList, &Task::Running));
    return running + (MiaQuests::Instance ? MiaQuests::Instance->NumberTasks() : 0);
}

} // namespace game
