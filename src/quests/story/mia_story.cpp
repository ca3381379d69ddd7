/*
 * Leads the player through the chain of steps, message by message. ShowNextMessage goes by the
 * status of the current step: it speaks the briefing, then hands over to Accept, Thank or Advance.
 * Statuses are stored as the chain moves, and OnStart picks up from them in the next place. When
 * no step can follow, EndAllMiaQuests stores where the chain rests, and OnStart looks from there
 * whether one can come now.
 */
#include "quests/story/mia_quests.hpp"

#include "core/first_steps.hpp"
#include "core/game_scenes.hpp"
#include "core/hints.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/run_notes.hpp"
#include "core/shops_state.hpp"
#include "quests/story/find.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(MiaQuests)

namespace {

using enum MiaQuestStatus;

constexpr int kExperiencedLevel = 6;

// She sends nobody where nothing stands yet.
bool CanGoTo(const std::string& scene) {
    // A step without a scene can be done anywhere. An archived scene passes whether or not a file
    // of it is found.
    return scene.empty() || Content::Exists("scenes/" + scene + ".json") ||
           std::ranges::find(GameScenes::archivedScenes, scene) != GameScenes::archivedScenes.end();
}

// She has other words for who comes without what he was to find, or has cheated the raiders of their share.
std::string ThanksFor(const MiaQuest& quest) {
    const std::string& usual = quest.messagesFinish.front();
    const bool cheated =
        quest.type == MiaQuestType::RaidersShare && kRaiderStatus.Get() == RaiderStatus::Offended;
    // For index 12 the usual term is Quest_popup/MiaQuestMsg_12_9, and who comes without the find
    // gets it with _Without at the end. That goes before _Cheated, and a variant without a text
    // falls back to the usual term.
    const std::string other = usual + (!HasFound(quest.index) ? "_Without" : cheated ? "_Cheated" : "");
    return Locale::TextOr(other, "").empty() ? usual : other;
}

} // namespace

void MiaQuests::OnCreate() {
    if (!PlayerState::Instance)
        return;
    // Set even when the quests are off, since CloseQuest has something to do then as well.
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
    TimerDestroyLocations::Vanished.Add(*this, [this](const EventPlace& place) {
        const MiaQuest* waits = UnderWay();
        if (waits && waits->type == MiaQuestType::ExchangeWithTrader && &place == &kEventPlaces[kVendor])
            ShopsState::Instance->HoldTrader(); // the player is fetching what he wants
        const auto bringBack = [this] {
            if (const MiaQuest* quest = UnderWay())
                BringBackToMap(*quest);
        };
        CallLater(bringBack, 0); // others may go in the same frame
    });
    miaQuestsEndIndex = kMiaQuestsEndIndex.Get();
    // NextAfter asks anew whether the next step's place stands. If so, the step starts with its
    // briefing and the rest is over; if not, the chain goes on resting and the stored place stays.
    if (const int next = miaQuestsEndIndex >= 0 ? NextAfter(miaQuestsEndIndex) : -1; next >= 0) {
        taskList[static_cast<std::size_t>(next)].status = Briefing;
        miaQuestsEndIndex = -1;
        kMiaQuestsEndIndex.Set(-1);
        SaveMiaQuestsList();
    }
    // The order decides which step is taken up when several have one of these statuses. The
    // assignment runs on every pass, so with none found miaCurrentQuest ends at -1 and Current
    // gives null.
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
        SayRemark();
    } else if (quest->status == Success && !quest->silentFor.empty()) {
        ThankSoon(1); // by then it is known who lives here
    } else if (!SayRemark()) {
        ShowNextMessage();
    }
    Changed();
}

MiaQuest* MiaQuests::Current() {
    return miaCurrentQuest >= 0 ? &taskList[static_cast<std::size_t>(miaCurrentQuest)] : nullptr;
}

bool MiaQuests::Awaits(MiaQuestType type) {
    const MiaQuest* step = Instance ? Instance->Current() : nullptr;
    return step && step->type == type;
}

int MiaQuests::GetCurrentQuestStatus(MiaQuestStatus status) {
    // The result is a place in taskList, not MiaQuest::index; the two may differ, and Advance
    // converts between them.
    const auto found = std::ranges::find(taskList, status, &MiaQuest::status);
    return found == taskList.end() ? -1 : static_cast<int>(found - taskList.begin());
}

int MiaQuests::NumberTasks() {
    const bool callsLater = Said.Empty() && HasNews(); // nobody hears her on the map
    // Each of the two flags adds 0 or 1. They are never both set, because HasNews is false while
    // AwaitsDeath holds.
    return static_cast<int>(std::ranges::count(taskList, Agree, &MiaQuest::status)) + AwaitsDeath() +
           callsLater;
}

bool MiaQuests::HasNews() {
    const MiaQuest* quest = Current();
    return quest && (quest->status == Briefing || quest->status == Success || quest->status == NextQuest) &&
           !AwaitsDeath();
}

bool MiaQuests::AwaitsDeath() {
    const MiaQuest* quest = Current();
    return quest && quest->status == Success && !quest->silentFor.empty() && !HasFallen(*quest);
}

// --- messages

void MiaQuests::Say(const std::string& term) const {
    Said(Locale::TextOr(term, term)); // an empty one would leave nothing to tap
}

void MiaQuests::Remark(const std::string& term) {
    // Stored before anything is said, so it outlasts a moment or a place in which he can't listen.
    // There is room for one: a second remark replaces one still unsaid.
    kMiaRemark.Set(term);
    Changed();
    ThankNow();
}

bool MiaQuests::SayRemark() {
    const std::string term = kMiaRemark.Get();
    // With nobody listening to Said the term stays stored, for a place where she can be heard.
    if (term.empty() || Said.Empty())
        return false;
    kMiaRemark.Forget();
    Say(term);
    return true;
}

void MiaQuests::ShowNextMessage() {
    MiaQuest* quest = Current();
    // While the chain rests, each call says one more farewell, and silence follows when
    // SayFarewell has none left.
    if (!quest || Said.Empty() || (miaQuestsEndIndex >= 0 && !SayFarewell()))
        return FellSilent();
    if (miaQuestsEndIndex >= 0)
        return;
    if (quest->status == Briefing) {
        const auto next = static_cast<std::size_t>(miaCurrentQuestMessageIndex);
        // With two messages the first two calls say numbers 0 and 1, and the third finds 2 and
        // accepts the step. Accept leaves Agree, which falls silent below, or NextQuest for the
        // first step, which goes on to Advance at once.
        if (next < quest->messagesIn.size()) {
            ++miaCurrentQuestMessageIndex;
            return Say(quest->messagesIn[next]);
        }
        Accept(*quest);
    }
    if (AwaitsDeath())
        ThankSoon(1);
    if (quest->status == Agree || AwaitsDeath()) // a word in between
        return FellSilent();
    if (quest->status == Success)
        Thank(*quest);
    else if (quest->status == NextQuest)
        Advance();
}

void MiaQuests::Accept(MiaQuest& quest) {
    FellSilent();
    // Set before Taken is raised, because UnderWay finds a step by this status alone.
    quest.status = Agree;
    if (quest.type == MiaQuestType::Craft && !quest.items.empty() && quest.items.front().blueprintId >= 0)
        RunNotes::Instance->selectCraftBlueprint = quest.items.front().blueprintId;
    SaveMiaQuestsList();
    Taken(quest);
    StartQuestActition(quest);
    // The first place in the list. This step never reaches Thank, so Done is raised here.
    if (miaCurrentQuest == 0) { // all that it asks for is to listen
        quest.status = NextQuest;
        Done(quest);
    } else {
        // LookAround may finish the step and speak through ThankNow, which would enter
        // ShowNextMessage again while that is still busy with this step.
        CallLater([this] { LookAround(); }, 1);
    }
    Changed();
}

void MiaQuests::Thank(MiaQuest& quest) {
    // Stored before she speaks, so a change of place in the middle of the thanks goes on with the
    // next step and doesn't raise Done twice.
    quest.status = NextQuest;
    PointAtWhatIsWanted(quest, false);
    Done(quest);
    SaveMiaQuestsList();
    Changed();
    // IsMet also lets such a step pass when what the things were for stands already.
    if (quest.type == MiaQuestType::ItemsInInventory && !quest.HasItems())
        return Advance(); // she praises no finds that she hasn't seen
    Say(ThanksFor(quest));
}

// --- the next step

int MiaQuests::NextAfter(int position) const {
    // Steps without a briefing and those already touched, such as CompletedBefore, are passed
    // over. The first one left decides alone: if its place doesn't stand, the chain waits and no
    // later step is tried.
    for (auto i = static_cast<std::size_t>(position + 1); i < taskList.size(); ++i)
        if (taskList[i].status == None && !taskList[i].messagesIn.empty())
            return CanGoTo(taskList[i].location.scene) ? static_cast<int>(i) : -1;
    return -1;
}

void MiaQuests::Advance() {
    // From a step's index to its place in the list. The index has to exist there, since a missing
    // one gives the place past the end.
    const auto at = [this](int index) {
        return static_cast<int>(std::ranges::find(taskList, index, &MiaQuest::index) - taskList.begin());
    };
    const MiaQuest& over = *Current();
    Current()->status = Completed;
    int next = NextAfter(miaCurrentQuest);
    if (over.experienced > 0 && Hints::Done(Hint::TakeAll) &&
        PlayerState::Instance->LVL >= kExperiencedLevel) {
        // One less, because NextAfter begins behind the place it is given: the step named in
        // experienced can be the next itself.
        next = NextAfter(at(over.experienced) - 1);
        BegunLater();
    }
    // The chain is set onto the step named in rests and ends there for now, so the next place
    // continues behind that one.
    if (over.rests > 0 && HasAlready(over.checkItems)) {
        miaCurrentQuest = at(over.rests);
        next = -1;
    }
    if (next < 0)
        return EndAllMiaQuests();
    for (int i = miaCurrentQuest + 1; i < next; ++i)
        if (MiaQuest& passed = taskList[static_cast<std::size_t>(i)]; passed.status == CompletedBefore)
            passed.status = Completed;
    // What she has just asked him to make spares him nothing that she wants done with it.
    const MiaQuest& done = *Current();
    MiaQuest& coming = taskList[static_cast<std::size_t>(next)];
    const bool madeForIt =
        done.type == MiaQuestType::Craft && done.HasItems() && done.checkItems == coming.checkItems;
    miaCurrentQuest = next;
    miaCurrentQuestMessageIndex = 0;
    const bool shared = coming.type == MiaQuestType::RaidersShare && IsMet(coming);
    // What he has already skips briefing and thanks, and ShowNextMessage below advances again at
    // once, perhaps over several steps. A share handed over early skips only the briefing.
    coming.status = !madeForIt && HasAlready(coming.checkItems) ? NextQuest : shared ? Success : Briefing;
    SaveMiaQuestsList();
    Changed();
    ShowNextMessage();
}

// The last words of the whole story, one after another. False: all are said, or the story only rests.
bool MiaQuests::SayFarewell() {
    // A step that could come means that the chain only pauses. NextAfter also gives -1 for one
    // whose place doesn't stand yet, so the farewell is said then too.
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
    // Counts the farewells from here on: SayFarewell raises it first, so the first term ends in 1.
    miaCurrentQuestMessageIndex = 0;
    Changed();
    if (!SayFarewell())
        Say("Quest_popup/MiaQuestMsg_End");
}

} // namespace game
