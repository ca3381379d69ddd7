#include "quests/story/mia_quests.hpp"

#include "core/game_manager.hpp"
#include "core/hints_done.hpp"
#include "core/item_names.hpp"
#include "core/raider_status.hpp"
#include "items/item_database.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/story/find.hpp"
#include "quests/story/sight.hpp"
#include "quests/story/still_needed.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/event_place.hpp"

#include <array>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MiaQuests)

namespace {

using enum MiaQuestStatus;

constexpr int kExperiencedLevel = 6, kExperiencedStart = 19; // the step that he begins with
constexpr int kRadioStep = 34, kAfterRadioStep = 39;         // who has a radio needs none of those between
constexpr int kRadioPartsStep = 32, kPlaceRadioStep = 35, kCallRaidersStep = 53;

// She sends nobody where nothing stands yet.
bool CanGoTo(const std::string& scene) {
    return scene.empty() || Content::Exists("scenes/" + scene + ".json") ||
           std::ranges::find(GameScenes::archivedScenes, scene) != GameScenes::archivedScenes.end();
}

// Why its arrow leads to wood or stones: the first few things that it still takes.
std::string Missing(const MiaQuest& step) {
    std::string things;
    int named = 0;
    for (const auto& [item, count] : StillNeeded(step))
        if (named++ < 3)
            things += (things.empty() ? "" : ", ") + ItemManager::database()[item].nameLocalize() + " " +
                      std::to_string(count);
    return things.empty() ? "" : Locale::Fill(Locale::TextOr("HUD/Missing", ""), "things", things);
}

} // namespace

void MiaQuests::OnCreate() {
    if (!GameManager::Instance)
        return;
    Instance = this;
    miaQuestsOn = kMiaQuestsOn.Get();
    if (miaQuestsOn)
        LoadMiaQuestsList();
}

void MiaQuests::OnStart() {
    if (!miaQuestsOn || taskList.empty() || ActiveSceneName() == "bunker_starting")
        return;
    CallEvery("MiaQuestCheckItemsInInvetory", 1, 1); // things come to him in many ways
    CallEvery("MiaQuestCheckCleared", 1, 1);         // by then all who live here stand
    miaQuestsEndIndex = kMiaQuestsEndIndex.Get();
    if (const int next = miaQuestsEndIndex >= 0 ? NextAfter(miaQuestsEndIndex) : -1; next >= 0) {
        taskList[static_cast<std::size_t>(next)].status = Briefing;
        miaQuestsEndIndex = -1;
        kMiaQuestsEndIndex.Set(-1);
        SaveMiaQuestsList();
    }
    for (const MiaQuestStatus status : {AnimationPickupRadio, Agree, Briefing, Success, NextQuest})
        if (miaCurrentQuest = GetCurrentQuestStatus(status); miaCurrentQuest >= 0)
            break;
    const MiaQuest* quest = Current();
    if (!quest)
        return;
    if (quest->status == AnimationPickupRadio) {
        if (ActiveSceneName() == GameScenes::home)
            PutRadio();
    } else if (quest->status == Agree) {
        PointAtWhatIsWanted(*quest, true);
        BringBackToMap(*quest);
        LookAround();
    } else {
        ShowNextMessage();
    }
    Changed();
}

MiaQuest* MiaQuests::Current() {
    return miaCurrentQuest >= 0 ? &taskList[static_cast<std::size_t>(miaCurrentQuest)] : nullptr;
}

int MiaQuests::GetCurrentQuestStatus(MiaQuestStatus status) {
    const auto found = std::ranges::find(taskList, status, &MiaQuest::status);
    return found == taskList.end() ? -1 : static_cast<int>(found - taskList.begin());
}

int MiaQuests::NumberTasks() {
    return static_cast<int>(std::ranges::count(taskList, Agree, &MiaQuest::status));
}

bool TakesRadio(const MiaQuest& quest) {
    const std::string &goal = quest.location.scene, &way = quest.way.scene, &here = ActiveSceneName();
    if (here == "RaiderCamp" || here == kTipOff)
        return false; // he has found them
    return quest.type == MiaQuestType::FindPasswordBunker ||
           (kRaiderStatus.Get() == RaiderStatus::NoContact &&
            (goal == "RaiderCamp" || way == "RaiderCamp" ||
             (goal == kTipOff && !kEventPlaces[kRaidersTarget].OnMap())));
}

const MiaQuest* MiaQuests::FirstToDo() {
    using enum ItemName;
    const MiaQuest* quest = Current();
    if (!quest || quest->status != Agree || !TakesRadio(*quest))
        return quest;
    const bool hears =
        CheckInstalledBuild(std::array{FurnitureCompleted_RadioCompleted, FurnitureCompleted_ImprovedRadio});
    if (hears && (quest->type == MiaQuestType::FindPasswordBunker || quest->index == kCallRaidersStep))
        return quest;
    const auto step = [this](int index) { return *std::ranges::find(taskList, index, &MiaQuest::index); };
    const std::array set{Furniture_Radio};
    again_ = step(hears                                             ? kCallRaidersStep
                  : CheckInventory(set) || CheckInstalledBuild(set) ? kPlaceRadioStep
                                                                    : kRadioStep);
    again_.status = Agree;
    if (!again_.items.empty())
        again_.source = step(kRadioPartsStep).source;
    for (ItemMiaQuest& wanted : again_.items)
        wanted.countFact = 0;
    return &again_;
}

std::string MiaQuests::ShortMessage() {
    int running = GetCurrentQuestStatus(Agree);
    if (running < 0)
        running = GetCurrentQuestStatus(AnimationPickupRadio);
    if (running < 0)
        return "";
    const MiaQuest& quest =
        running == miaCurrentQuest ? *FirstToDo() : taskList[static_cast<std::size_t>(running)];
    if (&quest == &again_ && quest.index == kPlaceRadioStep &&
        CheckInstalledBuild(std::array{ItemName::Furniture_Radio}))
        return Locale::TextOr("HUD/AssembleRadio", "Assemble the radio at home");
    if (const auto station = ToPlace(quest))
        return Locale::Fill(Locale::TextOr("HUD/PlaceFirst", "Place at home first: {[thing]}"), "thing",
                            ItemManager::database()[*station].nameLocalize());
    if (quest.index == kCallRaidersStep && kRaiderStatus.Get() != RaiderStatus::NoContact)
        return Locale::TextOr("HUD/VisitRaiders", "Visit the raiders' camp: it is on your map");
    if (quest.location.scene == kTipOff && !IsHere(quest.location) && !kEventPlaces[kRaidersTarget].OnMap())
        return Locale::TextOr("HUD/AskRaiders", "Ask the raiders' boss where the house is");
    const bool sees = (IsHere(quest.location) && StillToSee(quest.index)) || StillToFind(quest.index);
    std::string text = Counted(quest.shortMessage + (sees ? "_Here" : ""), quest);
    if (const int left = quest.type == MiaQuestType::Kill_All && IsHere(quest.location) ? LivingEnemies() : 0)
        text += " (" + std::to_string(left) + ")";
    if (quest.type == MiaQuestType::Craft || quest.type == MiaQuestType::CraftInPlant ||
        quest.type == MiaQuestType::Building)
        text += Missing(quest);
    if (WaitsForLevel(quest))
        text += " " + Locale::Fill(Locale::TextOr("HUD/FromLevel", ""), "level",
                                   std::to_string(EventCalendar::leastLevel));
    return text;
}

// --- messages

void MiaQuests::Say(const std::string& term) const {
    Said(Locale::TextOr(term, term)); // an empty one would leave nothing to tap
}

void MiaQuests::ShowNextMessage() {
    MiaQuest* quest = Current();
    if (!quest || Said.Empty() || (miaQuestsEndIndex >= 0 && !SayFarewell()))
        return FellSilent();
    if (miaQuestsEndIndex >= 0)
        return;
    if (quest->status == Briefing) {
        const auto next = static_cast<std::size_t>(miaCurrentQuestMessageIndex);
        if (next < quest->messagesIn.size()) {
            ++miaCurrentQuestMessageIndex;
            return Say(quest->messagesIn[next]);
        }
        Accept(*quest);
    }
    if (quest->status == Agree) // a word in between
        return FellSilent();
    if (quest->status == Success)
        Thank(*quest);
    else if (quest->status == NextQuest)
        Advance();
}

void MiaQuests::Accept(MiaQuest& quest) {
    FellSilent();
    quest.status = Agree;
    if (quest.type == MiaQuestType::Craft && !quest.items.empty() && quest.items.front().blueprintId >= 0)
        GameManager::Instance->selectCraftBlueprint = quest.items.front().blueprintId;
    SaveMiaQuestsList();
    Taken(quest);
    StartQuestActition(quest);
    if (miaCurrentQuest == 0) { // all that it asks for is to listen
        quest.status = NextQuest;
        Done(quest);
    } else {
        CallLater([this] { LookAround(); }, 1);
    }
    Changed();
}

void MiaQuests::Thank(MiaQuest& quest) {
    quest.status = NextQuest;
    PointAtWhatIsWanted(quest, false);
    Done(quest);
    SaveMiaQuestsList();
    Changed();
    const std::string &thanks = quest.messagesFinish.front(),
                      without = thanks + "_Without"; // what he was to find
    Say(HasFound(quest.index) || Locale::TextOr(without, "").empty() ? thanks : without);
}

// --- the next step

int MiaQuests::NextAfter(int position) const {
    for (auto i = static_cast<std::size_t>(position + 1); i < taskList.size(); ++i)
        if (taskList[i].status == None && !taskList[i].messagesIn.empty())
            return CanGoTo(taskList[i].location.scene) ? static_cast<int>(i) : -1;
    return -1;
}

void MiaQuests::Advance() {
    const auto at = [this](int index) {
        return static_cast<int>(std::ranges::find(taskList, index, &MiaQuest::index) - taskList.begin());
    };
    Current()->status = Completed;
    int next = NextAfter(miaCurrentQuest);
    if (miaCurrentQuest == 0 && kHintTakeAll.Get() != 0 && GameManager::Instance->LVL >= kExperiencedLevel) {
        next = NextAfter(at(kExperiencedStart) - 1);
        BegunLater();
    }
    if (miaCurrentQuest == at(kRadioStep) && HasAlready(MiaQuestCheckItems::Radio)) {
        miaCurrentQuest = at(kAfterRadioStep);
        next = -1;
    }
    if (next < 0)
        return EndAllMiaQuests();
    for (int i = miaCurrentQuest + 1; i < next; ++i)
        if (MiaQuest& passed = taskList[static_cast<std::size_t>(i)]; passed.status == CompletedBefore)
            passed.status = Completed;
    // What she has just asked him to make spares him nothing that she wants done with it.
    const MiaQuest &done = *Current(), &coming = taskList[static_cast<std::size_t>(next)];
    const bool madeForIt =
        done.type == MiaQuestType::Craft && done.HasItems() && done.checkItems == coming.checkItems;
    miaCurrentQuest = next;
    miaCurrentQuestMessageIndex = 0;
    Current()->status = !madeForIt && HasAlready(coming.checkItems) ? NextQuest : Briefing;
    SaveMiaQuestsList();
    Changed();
    ShowNextMessage();
}

// The last words of the whole story, one after another. False: all are said, or the story only rests.
bool MiaQuests::SayFarewell() {
    if (NextAfter(miaCurrentQuest) >= 0)
        return false;
    const std::string term =
        "Quest_popup/MiaQuestMsg_Farewell_" + std::to_string(++miaCurrentQuestMessageIndex);
    const bool more = !Locale::TextOr(term, "").empty();
    if (more)
        Say(term);
    return more;
}

// Until the hero comes to another place, or for good.
void MiaQuests::EndAllMiaQuests() {
    SaveMiaQuestsList();
    miaQuestsEndIndex = miaCurrentQuest;
    kMiaQuestsEndIndex.Set(miaQuestsEndIndex);
    miaCurrentQuestMessageIndex = 0;
    Changed();
    if (!SayFarewell())
        Say("Quest_popup/MiaQuestMsg_End");
}

} // namespace game
