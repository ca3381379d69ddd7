#pragma once

#include "core/hook.hpp"
#include "quests/errands/quest_book.hpp"
#include "quests/quest.hpp"

namespace game {

// What the raiders ask for, in sets: several at a time, and when all are done the raid is proposed. Nothing
// here needs to know where they are: their camp calls it, and so does what the hero does.
class RaiderQuests : public QuestBook, public Quest {
public:
    static inline Hook<bool()> ProposeRaid; // by a raider beside the hero; false: there is none

    void GenerateRaidersStartedQuests();
    void RaiderQuestKillFinish(const std::string& enemy) override;
    void RaiderQuestCheckCleared(); // nobody may have been left before they asked
    void BringHunted();             // where those live whom they want killed, there are enough
    void RaiderQuestCraftFinish(ItemName item) override;
    void RaiderQuestAdventurer(); // he has done an errand
    // Spared for gold, or with the things handed over. atCamp: while he talks to them.
    void RaiderQuestSkip(int index, bool atCamp);
    void RaiderQuestFinish(int index, bool atCamp);
    void RaidersCloseCoordOpenShare(); // he comes along on the raid
    void RaidersShare();               // the loot is shared, or not
    void RaidersQuestsReject();
    void ClearQuestsRaiders(); // their camp is gone

private:
    template<class Wanted, class Act> void ForEach(Wanted wanted, Act act);
    void GenerateRaidersQuests(QuestGroup group, int countQuests);
    void Advance(int index);
    void Complete(int index, bool atCamp);
    void CheckingRaiderQuestsFinished(bool atCamp);
};

} // namespace game
