/*
 * Runs the errands from the offer to the reward; the book holds the tasks, stored values the
 * current, previous and lost one and the pause. An errand goes from In to Agree when he accepts,
 * to TakeItem when its thing reaches a bag, and to Success on delivery. Asking leads through
 * ChekQuestTask and OpenTaskWnd to an offer, where a new errand is drawn if none is open. At the
 * start of a place overdue errands are given up, and once the inventory is loaded the things
 * sought there are put into boxes. For delivery GetBlueprint must come before QuestFinish, which
 * relies on the index it notes.
 */
#include "quests/errands/quest.hpp"

#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/saving.hpp"
#include "enemies/boss_fight/boss_fight.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/doors/hidden_room.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/daily/daily_tasks.hpp"
#include "quests/errands/quest_date.hpp"
#include "quests/errands/quest_keys.hpp"
#include "quests/errands/quest_tables.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <ranges>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Quest)

namespace {

constexpr int kErrandsInARow = 3;    // after one more he rests
constexpr double kDaysOfPause = 0.5; // until he thinks of something new

std::optional<double> Pause() { // seconds left, below 0 once it is over
    constexpr double longest = kDaysOfPause * kSecondsADay;
    return QuestDate::SecondsLeft(kQuestNext, longest, longest / 2);
}

// The list must not be empty: there would be no element to return.
template<class T> T Any(const std::vector<T>& list) {
    return list[static_cast<std::size_t>(Random::Int(0, static_cast<int>(list.size())))];
}

// He has brought nothing yet: nobody dies for a reward that he doesn't know, nor for the story's first
// errand.
bool ForBeginners() {
    return !kQuestPreviousIndex.Exists() || MiaQuests::Awaits(MiaQuestType::CompleteQuestAdventurer);
}
bool IsGentle(const Task& task) {
    // The gentle places are the first ones of the table, so its order matters. They are compared
    // by title alone.
    const QuestTables& tables = QuestTables::Get();
    return std::ranges::any_of(
        tables.locations | std::views::take(tables.gentleLocations),
        [&](const QuestLocation& place) { return place.title == task.location.title; });
}

// In a room whose door wants a card that he doesn't carry, or whose boss he would have to fight for it.
bool IsLockedAway(const BoxTrigger* box) {
    const auto hides = [box](const auto& cover) {
        return HiddenRoom::Covers(cover, box->object->transform.Position());
    };
    // A door with a boss hides its room even from somebody who carries the card. A door that is no
    // card reader and has no boss locks nothing away.
    return std::ranges::any_of(FindAll<DoorObject>(), [&](const DoorObject* door) {
        const auto* reader = dynamic_cast<const CardAccessObject*>(door);
        const bool lacksCard = reader && InventoryManager::GetItemCount(reader->AccessCard) == 0;
        return (lacksCard || door->object->Get<BossFight>()) &&
               std::ranges::any_of(door->hiddenRoomObjects, hides);
    });
}

void MarkBoxes(const std::vector<BoxTrigger*>& boxes) {
    for (BoxTrigger* box : boxes)
        box->SearchingForQuestItem();
}

} // namespace

void Quest::OnCreate() {
    if (!PlayerState::Instance)
        return;
    // Set only with a player's state; OnStart takes it as the sign that this component may work.
    Instance = this;
    // The stored count tells whether there has ever been a list.
    kQuestCount.Exists() ? GetQuestList() : CreateQuestList();
}

void Quest::GetQuestList() {
    book.taskList = Errands();
    book.RestoreProgress();
    for (const int i : book.Numbers())
        if (!book.RestoreDrawn(i)) {
            Log::Warning("Errand {} is damaged: there is a new one in its place", i);
            // A finished errand keeps its status, or it would be asked for a second time.
            if (book[i].status != QuestStatus::Success)
                book[i] = Errand(i);
            book.SaveQuest(i);
        }
}

void Quest::CreateQuestList() {
    const PlayerPrefsExtend::OneCommit together;
    book.taskList = Errands();
    kQuestCount.Set(k + static_cast<int>(QuestTables::Get().raiders.size()));
    book.SaveQuestList();
}

void Quest::OnStart() {
    if (Instance != this)
        return;
    addition = kQuestActive.Get();
    // Before OnUpdate lays anything, so that no box gets the thing of an errand that has run out.
    if (addition)
        EndOverdue();
    auto bags = InventoryManager::GetLootToCollections();
    if (ItemCollectionBase* quickSlots = ItemCollectionBase::FindByName("Skillbar"))
        bags.push_back(quickSlots); // a bottle may come there at once
    for (ItemCollectionBase* bag : bags)
        bag->OnAddedItem.Add(*this, [this](const ItemList& items, std::uint32_t, bool) {
            // Whatever way a thing comes into a bag, it is noticed here; Found sorts out what no
            // errand wants.
            for (const ItemPtr& item : items)
                Found(item->ID());
        });
    MiaQuests::Changed.Add(*this, [] { Changed(); }); // her steps are counted with them
    Changed();
}

void Quest::OnUpdate() {
    if (!addition || !InventoryManager::wasInventoryLoaded)
        return;
    addition = false;
    // In this order: a lost thing sets its errand back to Agree, and only for such errands is a
    // thing put into a box.
    MissWhatIsLost();
    AddQuestItemInBox();
}

// Eaten, thrown away, or lost with a game that ended while he lay dead: it can be found again.
void Quest::MissWhatIsLost() {
    for (const int i : book.Numbers())
        if (book[i].status == QuestStatus::TakeItem &&
            InventoryManager::GetItemCount(book[i].item.index) == 0)
            book.SetStatus(i, QuestStatus::Agree);
}

void Quest::EndOverdue() {
    // An errand without a readable time counts as 0 seconds left and goes on.
    for (const int i : book.Numbers())
        if (book[i].Running() && book.SecondsLeft(i).value_or(0) < 0)
            GiveUp(i);
}

void Quest::GiveUp(int index) {
    const PlayerPrefsExtend::OneCommit together;
    book.GiveBack(index);
    // Remembered so that he can still bring the thing if he gets it back: see OpenTaskWnd. As the
    // pause is forgotten, he can ask for another errand at once.
    kQuestLost.Set(index);
    kQuestCurrentIndex.Set(-1);
    QuestDate::Forget(kQuestNext);
}

// --- he asks for something

void Quest::ChekQuestTask() {
    const auto left = Pause();
    // Only a running pause turns him away: after more than three errands in a row, or while one is
    // still open. Without a pause, or after it, the window opens.
    if (left && *left >= 0) {
        if (kQuestLimit.Get() > kErrandsInARow)
            return Answer("Quest_popup/NoQuestions");
        if (QuestExist())
            return Answer("Quest_popup/CompleteCurrQuest");
    }
    OpenTaskWnd();
    // Only a pause that has run out starts the row anew; one that was forgotten after a delivery
    // lets the count go on.
    if (left && *left < 0)
        kQuestLimit.Set(0);
}

double Quest::PauseLeft() const {
    return std::max(0.0, Pause().value_or(0));
}

int Quest::LeftBeforePause() const {
    // With none delivered 4 are left, with three 1. After the fourth it is 0 while the pause
    // lasts, then 4 again.
    const int inARow = kQuestLimit.Get();
    if (inARow <= kErrandsInARow)
        return kErrandsInARow + 1 - inARow;
    return PauseLeft() > 0 ? 0 : kErrandsInARow + 1;
}

std::optional<int> Quest::Current() const {
    const int index = kQuestCurrentIndex.Get();
    // The range is tested first, since the stored index is -1 when there is no errand and the book
    // is read with it.
    const bool open =
        index >= 0 && index < k && (book[index].status == QuestStatus::In || book[index].Running());
    return open ? std::optional(index) : std::nullopt;
}

std::optional<int> Quest::Lost() const {
    const int index = kQuestLost.Get();
    return index >= 0 && index < k && book[index].status == QuestStatus::In ? std::optional(index)
                                                                            : std::nullopt;
}

const Task* Quest::Sought() const {
    const auto running = Current();
    // Goes by what he carries, not by the status: with the thing in his bag he seeks nothing, even
    // if its errand isn't at TakeItem yet.
    const bool sought =
        running && book[*running].Running() && InventoryManager::GetItemCount(book[*running].item.index) == 0;
    return sought ? &book[*running] : nullptr;
}

void Quest::OpenTaskWnd() {
    const auto lost = Lost();
    const bool fetched = lost && InventoryManager::GetItemCount(book[*lost].item.index) > 0; // where he fell
    // The given-up errand becomes the current one again, so that it is offered instead of a new
    // one and the thing isn't in vain.
    if (fetched)
        kQuestCurrentIndex.Set(*lost);
    auto index = Current();
    // A beginner's offer is made easier only before he accepts it: a running errand, or one whose
    // thing he has brought, stays as it is.
    const bool gentle = !fetched && ForBeginners() && !(index && book[*index].Running());
    if (!index || (gentle && book[*index].type == QuestType::Static))
        index = GenerateQuest();
    if (!index)
        return;
    if (gentle && !IsGentle(book[*index])) {
        // Only the place is taken from the new draw; what he is to bring stays the same.
        book[*index].location = Errand(*index, true).location;
        book.SaveQuest(*index);
    }
    Offered(*index);
}

std::optional<int> Quest::GenerateQuest() {
    const auto tooEarly = [this](int number) { // his words go on from an errand that isn't done
        return std::ranges::any_of(QuestTables::Get().unlocks, [&](const QuestUnlock& unlock) {
            return unlock.opens == number && book[unlock.found].status != QuestStatus::Success;
        });
    };
    const auto open = [&] {
        std::vector<int> all;
        for (const int i : book.Numbers())
            if (book[i].status == QuestStatus::In && !tooEarly(i))
                all.push_back(i);
        return all;
    };
    std::vector<int> candidates = open();
    // Nothing left to offer: the whole list starts anew, and the unlocks are checked against the
    // new book.
    if (candidates.empty()) {
        CreateQuestList();
        candidates = open();
    }
    const auto isStatic = [this](int i) { return book[i].type == QuestType::Static; };
    const int previous = kQuestPreviousIndex.Get() < 0 ? 1 : kQuestPreviousIndex.Get();
    constexpr std::size_t choice = 5; // enough to avoid what he has just got
    // With five or more to choose from, those that want the same item as the previous errand drop
    // out, unless that would leave none. A negative previous index counts as 1.
    if (candidates.size() >= choice && previous < k) {
        std::vector<int> others;
        std::ranges::copy_if(candidates, std::back_inserter(others),
                             [&](int i) { return book[i].item.index != book[previous].item.index; });
        if (!others.empty())
            candidates = others;
    }
    // A beginner gets a Static errand only if there is nothing else.
    if (ForBeginners() && std::ranges::any_of(candidates, [&](int i) { return !isStatic(i); }))
        std::erase_if(candidates, isStatic);
    if (candidates.empty())
        return {};
    kQuestCurrentIndex.Set(Any(candidates));
    return Current();
}

bool Quest::QuestExist() const {
    return book.Running() > 0 || (RaiderQuests::Instance && RaiderQuests::Instance->Asked());
}

void Quest::Accept(int index) {
    const PlayerPrefsExtend::OneCommit together;
    // The pause runs from the moment he accepts, not from the delivery.
    QuestDate::WriteIn(kQuestNext, kDaysOfPause * kSecondsADay);
    kQuestLost.Forget();
    book.AgreeQuest(index);
    // He may have the thing already, and then no bag would report it. This must follow AgreeQuest,
    // as Found looks only at errands with the status Agree.
    if (InventoryManager::GetItemCount(book[index].item.index) > 0)
        Found(book[index].item.index);
}

// --- it lies in a box

static bool LeadsHere(const Task& task) {
    return task.status == QuestStatus::Agree && IsHere(task.location);
}

bool Quest::SeeksHere() const {
    return std::ranges::any_of(book.taskList, LeadsHere);
}

bool Quest::IsFoundQuestItem(ItemName item) const {
    return std::ranges::any_of(book.taskList,
                               [&](const Task& task) { return LeadsHere(task) && task.item.index == item; });
}

void Quest::AddQuestItemInBox() {
    std::vector<BoxTrigger*> boxes = Boxes();
    // What he can't get at is no place for a thing. If no box remains, nothing is laid here.
    std::erase_if(boxes, IsLockedAway);
    for (int i = 0; i < k && !boxes.empty(); ++i) {
        const ItemName wanted = book[i].item.index;
        // A box that holds the thing from an earlier visit is enough; a second one isn't added.
        if (LeadsHere(book[i]) &&
            std::ranges::none_of(boxes, [wanted](const BoxTrigger* box) { return box->Holds(wanted); }))
            Any(boxes)->AddItem(wanted);
    }
    MarkBoxes(boxes);
}

void Quest::FindThing(int number) {
    book.SetStatus(number, QuestStatus::TakeItem);
    // The errand that follows is opened here, but GenerateQuest offers it only once this one is
    // delivered.
    for (const QuestUnlock& unlock : QuestTables::Get().unlocks)
        if (unlock.found == number)
            book.SetStatus(unlock.opens, QuestStatus::In);
}

void Quest::Found(ItemName item) {
    bool found = false;
    // One thing serves all accepted errands that want it, with a single message. A second piece
    // finds none at Agree and ends below without a word.
    for (const int i : book.Numbers())
        if (book[i].status == QuestStatus::Agree && book[i].item.index == item) {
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

int Quest::GetBlueprint() {
    for (const int i : book.Numbers())
        if (book[i].status == QuestStatus::TakeItem) {
            // Noted for QuestFinish. If nothing is ready the old index stays, which does no harm
            // because the status is tested there again.
            finishedQuestIndex = i;
            return book[i].item.blueprint;
        }
    return -1;
}

void Quest::QuestFinish() {
    const int index = finishedQuestIndex;
    if (index < 0 || book[index].status != QuestStatus::TakeItem)
        return;
    const PlayerPrefsExtend::OneCommit together;
    book.SetStatus(index, QuestStatus::Success);
    // Must come before the current index is cleared, or the previous errand would be -1.
    kQuestPreviousIndex.Set(kQuestCurrentIndex.Get());
    kQuestCurrentIndex.Set(-1);
    const int inARow = kQuestLimit.Get() + 1;
    // After the first three the pause is dropped and he has the next errand at once. With the
    // fourth it stays, and ChekQuestTask turns him away until it is over.
    if (inARow <= kErrandsInARow)
        QuestDate::Forget(kQuestNext);
    kQuestLimit.Set(inARow);
    // When every errand is done the list begins again, so there is always something to offer.
    if (std::ranges::all_of(book.taskList,
                            [](const Task& task) { return task.status == QuestStatus::Success; })) {
        kQuestActive.Set(false);
        CreateQuestList();
    }
    // Last, so that listeners find the new state.
    Delivered();
}

void Quest::QuestDelete() {
    const int index = kQuestCurrentIndex.Get();
    // Only an errand whose thing has been found is given up; one that is still being sought goes
    // on.
    if (kQuestActive.Get() && index >= 0 && index < k && book[index].status == QuestStatus::TakeItem)
        GiveUp(index);
}

int Quest::NumberTasks() const {
    return DailyTasks::Instance ? DailyTasks::Instance->NumberTasks() : 0;
}

int Quest::NumberQuests() const {
    // Errands, raiders and Mia's steps together; whoever isn't there counts as 0.
    return book.Running() + (RaiderQuests::Instance ? RaiderQuests::Instance->book.Running() : 0) +
           (MiaQuests::Instance ? MiaQuests::Instance->NumberTasks() : 0);
}

} // namespace game
