// The story of Mia, who speaks over the radio and asks for one thing after another. A step goes from Briefing
// over Agree, Success and NextQuest to Completed; whoever reads her messages moves it on.
//   mia_story.cpp       the chain: messages, the next step, pauses
//   story_start.cpp     what happens when a step is taken or done
//   story_hooks.cpp     what the hero does, and which steps that completes
//   story_progress.cpp  how far the player is, as it is stored
#pragma once

#include "core/hook.hpp"
#include "core/stored_value.hpp"
#include "quests/story/mia_quest.hpp"
#include "runtime/scene/world.hpp"

#include <span>

namespace game {

// Where the chain rests until the next place, as a place in the list; -1: it runs.
inline constexpr StoredValue<int> kMiaQuestsEndIndex{"MiaQuestsEndIndex", -1};
inline constexpr StoredValue<std::string> kMiaRemark{"MiaRemark"}; // term of what she hasn't yet said

inline constexpr const char *kRaidersScene = "RaiderCamp",
                            *kTipOff = "TipOffFromRaiders"; // the house that the raiders know of

class MiaQuests : public rt::Component {
public:
    static inline rt::Ref<MiaQuests> Instance;         // a place may have none, so callers ask first
    static inline rt::Signal<const std::string&> Said; // a message: it stands until the next one or silence
    static inline rt::Signal<> FellSilent;
    static inline rt::Signal<> Changed;                    // another step, or some way on with it
    static inline rt::Signal<const MiaQuest&> Taken, Done; // a step
    static inline rt::Signal<> BegunLater;                 // an experienced player was spared the first steps
    static inline Hook<bool()> MailboxEmpty;
    static inline Hook<bool(const MiaQuest&, ItemName)> Lacks; // the hero has too few of it for that step

    std::vector<MiaQuest> taskList; // by index; places in it are what the numbers below mean

    // --- the chain
    void ShowNextMessage();               // the player has read this one
    void Remark(const std::string& term); // a word in between, as soon as he can listen
    void FinishAnimationPickupRadio();
    int GetCurrentQuestStatus(MiaQuestStatus status);    // the first such step; -1: none
    int NumberTasks();                                   // steps taken and not yet done
    const MiaQuest* CurrentQuest() { return Current(); } // none before it has begun
    static bool Awaits(MiaQuestType type);               // the current step is of that kind
    bool HasNews();                                      // waits until he can listen
    bool AwaitsDeath(); // the step is done, but its words speak of one who lives
    bool IsOver() const { return miaQuestsEndIndex >= 0 && NextAfter(miaQuestsEndIndex) < 0; }
    void RefreshMiaQuest(); // from the first step on, when the next place begins

    // --- what the hero has done
    void MiaHarvestFinish(MiaQuestType type);
    void MiaQuestCraftPickupFinish(ItemName item, std::uint32_t count = 1);
    void MiaQuestCraftCheckFinish(); // the list of recipes was closed
    void MiaQuestCheckItemsInInvetory();
    void MiaQuestCheckBuildings();                              // the window of building was closed
    void MiaQuestKillFinish(const std::string& enemy);          // killed, by its LocalizationNameKey
    void MiaQuestCheckCleared();                                // nobody may have been left before she asked
    void MiaQuestVisitAreaFinish();                             // the hero has come to a place
    void MiaQuestCheckQuestAdventurerTrader(MiaQuestType type); // he has traded
    void MiaQuestCheckMailFinish();                             // the mailbox was read
    void CloseQuest(const std::string& parameter, MiaQuestType type);

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(MiaQuests, (rt::Component), ThankNow, MiaQuestCheckItemsInInvetory, MiaQuestCheckCleared)

private:
    MiaQuest* Current();
    void Accept(MiaQuest& quest);
    void ThankSoon(float seconds) { CallLater("ThankNow", seconds); }
    void ThankNow(); // if there is anything to thank for, or to remark
    bool SayRemark();
    void Thank(MiaQuest& quest);
    void Advance();
    int NextAfter(int position) const; // the step that comes then; -1: none, or its place doesn't stand yet
    void EndAllMiaQuests();
    bool SayFarewell();
    void Say(const std::string& term) const;

    void StartQuestActition(const MiaQuest& quest);
    static void PointAtWhatIsWanted(const MiaQuest& quest, bool shown); // arrows over it
    static void BringBackToMap(const MiaQuest& quest); // where it sends him, if nothing stands there
    void PutRadio();
    void PickUpRadio(); // by himself, as soon as he has arrived

    void LookAround();  // what she asks for may be done already
    void BringHunted(); // whom she sends him to kill or for brains lives there

    MiaQuest* UnderWay(); // the step that he has taken on; none: she still speaks, or says nothing
    // She thanks after a pause, in seconds.
    void FinishIfMet(std::initializer_list<MiaQuestType> kinds, float pause);
    void Finish(MiaQuest& quest, float pause);
    void Count(MiaQuestType type, float pause); // one more of that
    void NoteEarlyShare();

    void SaveMiaQuestsList();
    void LoadMiaQuestsList();
    void CloseGaps();

    rt::Ref<rt::Object> radio_;
    bool miaQuestsOn = false;
    bool toldKindsApart_ = false; // in this place
    int miaCurrentQuest = -1, miaCurrentQuestMessageIndex = 0;
    int miaQuestsEndIndex = -1;
};

bool HasFallen(const MiaQuest& step);      // whom the step is silent for
bool WaitsForLevel(const MiaQuest& quest); // the place of it comes to nobody weaker
// Whether the player has one of them, or has built one at home.
bool CheckInventory(std::span<const ItemName> items);
bool CheckInstalledBuild(std::span<const ItemName> items);
std::span<const ItemName> ThatServeAs(MiaQuestCheckItems group); // in the bag, the best first
bool HasAlready(MiaQuestCheckItems group);                       // false for None
bool IsMet(const MiaQuest& quest); // what it asks for is so, whoever brought it about
// Infected that hunt the hero at once, from as far away as the place allows; up to three.
void SpawnWalkers(const char* kind = "Enemy/Zombie_new", std::size_t count = 3);

} // namespace game
