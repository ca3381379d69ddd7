/*
 * Draws the tasks of a day, stores them with the date of the next draw and pays for them. On
 * creation a stored list is taken over if its day still runs, else a new one is drawn; the same
 * happens when the countdown ends during play. Once the inventory is loaded, rare things that open
 * tasks need are laid into boxes of the place, a single time for each component. Both ways to a
 * reward end in the same payment, which stores the list and tells the listeners.
 */
#include "quests/daily/daily_tasks.hpp"

#include "core/game_scenes.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "core/xml_helper.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/loot_generator.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/reward.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/daily/straight_days.hpp"
#include "quests/errands/quest.hpp"
#include "quests/errands/quest_date.hpp"
#include "quests/guide/all_his.hpp"
#include "quests/guide/recipes.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <map>
#include <numeric>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DailyTasks)

namespace {

constexpr StoredValue<std::string> kTasks{"DailyTasks"};
constexpr const char* kNext = "DailyTaskTimeNext"; // a date

struct StoredTasks {
    std::vector<DailyTask> Tasks;
    static std::span<const FieldRule> FieldRules() {
        static constexpr FieldRule rules[] = {{.field = "Tasks", .itemName = "task"}};
        return rules;
    }
    DESCRIBE(StoredTasks, (), Tasks)
};

// So many different numbers below `size`, in the order in which they were drawn.
std::vector<int> Draw(int count, int size) {
    std::vector<int> all(static_cast<std::size_t>(size));
    std::iota(all.begin(), all.end(), 0);
    count = std::min(count, size);
    // A shuffle that stops early: place i gets one of the numbers not drawn yet, the upper bound
    // of Random::Int being excluded. For 2 out of 5 two swaps are enough, and the other three
    // numbers are cut off.
    for (int i = 0; i < count; ++i)
        std::swap(all[static_cast<std::size_t>(i)], all[static_cast<std::size_t>(Random::Int(i, size))]);
    all.resize(static_cast<std::size_t>(count));
    return all;
}

// Medicines also at his own table and in the laboratories.
const CraftingBlueprint* RecipeFor(ItemName item) {
    // The other stations are searched only if the tables name no place for the item: what can be
    // found needn't be made there.
    const CraftingBlueprint* recipe = Made(item);
    if (recipe || !DailyTables::Get().WhereToFind(item).empty())
        return recipe;
    using enum BlueprintCategory;
    for (const BlueprintCategory station : {MedicalTable, ChemicalLabratory2, ChemicalLabratory3})
        for (const CraftingBlueprint& one : InventoryManager::GetBlueprints(station))
            if (!one.resultItems.empty() && one.resultItems.front().item == item)
                return &one;
    return nullptr;
}

// What is rare of that, or of what he makes it from.
void Want(std::map<ItemName, int>& wanted, ItemName item, int count) {
    // A rare item is entered in full, since LayWhatIsRare subtracts what he has of it; doing so
    // here too would count it twice.
    if (DailyTables::Get().IsRare(item)) {
        wanted[item] += count;
        return;
    }
    // For the rest only what is lacking goes on to the parts: 3 wanted, 1 held and a recipe with 2
    // of a rare part make 4 of that part. The descent ends at rare items, at items without a
    // recipe and where he has enough.
    const int lacking = count - CountHis(item, Within::Reach);
    if (const CraftingBlueprint* recipe = lacking > 0 ? RecipeFor(item) : nullptr)
        for (const ItemAmountRow& part : recipe->requiredItems)
            Want(wanted, part.item, lacking * static_cast<int>(part.amount));
}

} // namespace

void DailyTasks::OnCreate() {
    Instance = this;
    // The order matters: the list is read only if there is a date and it isn't past, so tasks of
    // an earlier day never come back.
    if (!SetTotalTime() || totalTime_ < 0 || !LoadDailyTasksList())
        GenDailyTasksList();
}

void DailyTasks::OnUpdate() {
    totalTime_ -= Time().unscaledDelta;
    // Drawing sets the countdown anew, so this happens once and not in each frame.
    if (totalTime_ < 0)
        GenDailyTasksList();
    // Before the inventory is loaded he would seem to lack everything.
    if (!laid_ && InventoryManager::wasInventoryLoaded) {
        laid_ = true;
        LayWhatIsRare();
    }
}

// As much as he lacks with him and at home: what he lays aside there doesn't grow by it. What lies with a
// body of his far away he isn't sent to.
void DailyTasks::LayWhatIsRare() const {
    std::vector<BoxTrigger*> boxes = Boxes();
    std::erase_if(boxes, [](const BoxTrigger* box) {
        return !box->object->Get<InventoryItemPercentageLootGenerator>(); // his own, or made for one thing
    });
    if (boxes.empty() || ActiveSceneName() == GameScenes::home)
        return;
    // Summed over all tasks first, so that two of them that need the same rare thing don't both
    // count on the one piece he has.
    std::map<ItemName, int> wanted;
    for (const DailyTask& task : tasks_)
        if (task.Open())
            Want(wanted, task.itemID, task.count);
    for (const auto& [rare, count] : wanted) {
        // What lies in the boxes here counts too: 4 wanted, 1 his and 2 in boxes leave 1 to lay.
        // Without that a return to the place could add the same again.
        int lacking = count - CountHis(rare, Within::Reach);
        for (const BoxTrigger* box : boxes)
            for (const ItemPtr& item : box->items())
                if (item && item->ID() == rare)
                    lacking -= static_cast<int>(item->currentStackSize);
        BoxTrigger& box = *boxes[static_cast<std::size_t>(Random::Int(0, static_cast<int>(boxes.size())))];
        if (lacking > 0) { // as one stack: a box has 25 cells
            ItemList items = box.items();
            // Empty cells are null pointers; they go before the new stack is appended.
            std::erase(items, nullptr);
            items.push_back(NewItem(rare, static_cast<std::uint32_t>(lacking)));
            box.SetItems(std::move(items));
        }
        box.ShowOnMap(); // he may have emptied it the day before
    }
}

void DailyTasks::OnPause(bool paused) {
    if (!paused)
        SetTotalTime(); // frames count no time in the background
}

bool DailyTasks::SetTotalTime() {
    // Without a readable date the time is 0 and the answer false, which makes OnCreate draw.
    const auto left = QuestDate::SecondsLeft(kNext, kSecondsADay, kSecondsADay);
    totalTime_ = static_cast<float>(left.value_or(0));
    return left.has_value();
}

// Beginners gather materials; whoever has come for four days gets some of everything.
void DailyTasks::GenDailyTasksList() {
    const auto& kinds = DailyTables::Get().kinds;
    // Written even if there are no kinds: else the time would stay below 0 and each frame would
    // try again.
    QuestDate::WriteIn(kNext, kSecondsADay);
    SetTotalTime();
    tasks_.clear();
    if (kinds.empty())
        return;
    constexpr int beginner = 3; // days
    const int level = PlayerState::Instance ? PlayerState::Instance->LVL : 0;
    if (kStraightDays.Get() <= beginner) {
        const std::vector<int> entries = kinds.front().EntriesFor(level);
        // All entries are shuffled, not just three, so that the next one can replace any that is
        // above his level or asks for an item already taken.
        for (const int entry : Draw(kinds.front().Size(), kinds.front().Size())) {
            const DailyTask task = kinds.front().Task(static_cast<int>(tasks_.size()) + 1, entry);
            if (std::ranges::binary_search(entries, entry) &&
                std::ranges::find(tasks_, task.itemID, &DailyTask::itemID) == tasks_.end())
                tasks_.push_back(task); // the same rope would be paid twice
            if (tasks_.size() == DailyQuestCount)
                break;
        }
    } else
        for (const int kind : Draw(static_cast<int>(kinds.size()), static_cast<int>(kinds.size()))) {
            // Each kind comes up at most once, so the tasks are of different kinds. One without a
            // suitable entry is passed over, and there may be fewer than three in the end.
            const DailyKind& drawn = kinds[static_cast<std::size_t>(kind)];
            const std::vector<int> entries = drawn.EntriesFor(level);
            if (entries.empty() || tasks_.size() == DailyQuestCount)
                continue;
            const int entry = Random::Int(0, static_cast<int>(entries.size()));
            tasks_.push_back(drawn.Task(kind + 1, entries[static_cast<std::size_t>(entry)]));
            // The list is still being filled and is sorted afterwards: a listener must copy what
            // it wants to keep.
            Drawn(tasks_.back());
        }
    std::ranges::sort(tasks_, {}, &DailyTask::index);
    SaveDailyTasksList();
    Quest::Changed();
}

void DailyTasks::SaveDailyTasksList() const {
    kTasks.Set(ToXml(StoredTasks{tasks_}, "DailyTasks",
                     {.declaration = false, .namespaces = false, .indent = false}));
}

// False when nothing of it can be read: then the player would wait for a day.
bool DailyTasks::LoadDailyTasksList() {
    StoredTasks stored;
    std::string error;
    if (const std::string text = kTasks.Get(); !FromXml(text, stored, &error)) {
        Log::Warning("Daily tasks: {}", error);
        // From a damaged text the tasks that are still whole are saved.
        stored.Tasks = XMLHelper::WholeElements<DailyTask>(text, "task");
    }
    std::erase_if(stored.Tasks, [](const DailyTask& task) {
        return task.status == DailyTaskStatus::None || !ItemManager::database().Find(task.itemID);
    });
    tasks_ = std::move(stored.Tasks);
    // Paid tasks stay in the list, so a day on which all is done doesn't count as empty and isn't
    // drawn again.
    return !tasks_.empty();
}

int DailyTasks::NumberTasks() const {
    return static_cast<int>(std::ranges::count_if(tasks_, &DailyTask::Open));
}

int DailyTasks::Held(const DailyTask& task) {
    return static_cast<int>(InventoryManager::GetItemCount(static_cast<ItemName>(task.itemID)));
}

bool DailyTasks::GetReward(std::size_t index) {
    // All is checked before anything changes; the index comes from a row and may be out of date.
    if (index >= tasks_.size() || tasks_[index].status != DailyTaskStatus::Agree ||
        Held(tasks_[index]) < tasks_[index].count)
        return false;
    Pay(tasks_[index]);
    return true;
}

bool DailyTasks::GetRewardWithoutThings(const DailyTask& task) {
    // Compared by content, as the caller's task may be a copy from a list that has been replaced.
    // What he holds isn't asked.
    const auto open = std::ranges::find_if(tasks_, [&](const DailyTask& other) {
        return other.status == DailyTaskStatus::Agree && other.index == task.index &&
               other.itemID == task.itemID && other.count == task.count;
    });
    if (open == tasks_.end())
        return false;
    Pay(*open);
    return true;
}

// The task is a reference into tasks_ and is still used after the gold is given: nobody may draw a
// new list in between.
void DailyTasks::Pay(DailyTask& task) {
    const PlayerPrefsExtend::OneCommit together;
    task.status = DailyTaskStatus::Success; // first: a second tap finds it paid
    SaveDailyTasksList();
    Reward{.gold = task.reward}.Give();
    Done(task);
    Quest::Changed();
}

} // namespace game
