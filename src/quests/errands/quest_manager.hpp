#pragma once

#include "quests/raiders/raider_quests.hpp"
#include "runtime/scene/component.hpp"

namespace game {

// The adventurer's errands. One runs at a time: he asks for a thing that lies in a box of some place, gives a
// week for it and pays when he has it. After some in a row he needs a rest.
class QuestManager : public rt::Component, public RaiderQuests {
public:
    static QuestManager* Get() { return dynamic_cast<QuestManager*>(Instance.Get()); }

    static inline rt::Signal<int> Offered;               // the errand of that position
    static inline rt::Signal<const std::string&> Answer; // he has none; the term that says why
    static inline rt::Signal<ToggleType> ListAsked;

    void ChekQuestTask(); // the hero talks to him, with nothing to hand over
    void Accept(int index);
    std::optional<int> Current() const; // the errand that is offered or runs
    double PauseLeft() const;           // seconds
    bool SeeksHere() const;             // what he wants lies in this place

    bool IsFoundQuestItem(ItemName item) override;
    int GetBlueprint() override;
    void QuestFinish() override;
    void QuestDelete() override;
    int NumberQuests() override;
    int NumberTasks() override;
    void OpenListWnd(ToggleType page) override { ListAsked(page); }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(QuestManager, (rt::Component), RaiderQuestCheckCleared)

private:
    void OpenTaskWnd();
    std::optional<int> GenerateQuest();
    bool QuestExist() const;
    void EndOverdue();
    void GiveUp(int index);
    void Found(ItemName item);
    void AddQuestItemInBox();
    void MissWhatIsLost();

    int finishedQuestIndex = -1; // that is being handed over
    bool addition = false;       // the things that are asked for are still to be put into their boxes
};

} // namespace game
