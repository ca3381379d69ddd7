#pragma once

#include "core/hook.hpp"
#include "quests/errands/quest_book.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// What the raiders ask for, in sets: several at a time, and when all are done the raid is proposed. Nothing
// here needs to know where they are: their camp calls it, and so does what the hero does.
class RaiderQuests : public rt::Component {
public:
    static inline rt::Ref<RaiderQuests> Instance; // a place may have none, so callers ask first
    static inline Hook<bool()> ProposeRaid;       // by a raider beside the hero; false: there is none

    QuestBook book{20}; // behind the adventurer's

    bool Asked() const;                          // a set is under way
    static std::string Hunted(const Task& task); // a kind by its name in NPCs; "": none
    void GenerateRaidersStartedQuests();
    void RaiderQuestKillFinish(const std::string& enemy); // killed, by its LocalizationNameKey
    void RaiderQuestCheckCleared();                       // nobody may have been left before they asked
    void RaiderQuestCraftFinish(ItemName item);           // made by hand
    void RaiderQuestAdventurer();                         // he has done an errand
    // Spared for gold, or with the things handed over. atCamp: while he talks to them.
    void RaiderQuestSkip(int number, bool atCamp);
    void RaiderQuestFinish(int number, bool atCamp);
    void RaidersCloseCoordOpenShare(); // he comes along on the raid
    void RaidersShare();               // the loot is shared, or not
    void RaidersQuestsReject();
    void ClearQuestsRaiders(); // their camp is gone

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(RaiderQuests, (rt::Component), RaiderQuestCheckCleared)

private:
    template<class Wanted, class Act> void ForEach(Wanted wanted, Act act);
    void GenerateRaidersQuests(QuestGroup group, int countQuests);
    void BringHunted(); // where those live whom they want killed, there are enough
    void Advance(int number);
    void Complete(int number, bool atCamp);
    void CheckingRaiderQuestsFinished(bool atCamp);
};

} // namespace game
