#pragma once

#include "quests/errands/quest_book.hpp"
#include "runtime/scene/component.hpp"
#include "runtime/scene/signal.hpp"

namespace game {

enum class ToggleType { Task, Quest, Note }; // pages of the list of quests

// The adventurer's errands. One runs at a time: he asks for a thing that lies in a box of some place, gives a
// week for it and pays when he has it. After some in a row he needs a rest.
class Quest : public rt::Component {
public:
    static constexpr int k = 20;           // so many he knows of
    static inline rt::Ref<Quest> Instance; // a place may have none, so callers ask first
    static inline rt::Signal<> Changed;    // a quest has begun, gone on or ended, whoever gave it
    static inline rt::Signal<> Delivered;  // he has his thing, and the hero his pay
    static inline rt::Signal<int> Offered; // the errand of that number
    static inline rt::Signal<const std::string&> Answer; // he has none; the term that says why
    static inline rt::Signal<ToggleType> OpenListWnd;    // the list of quests is asked for, at that page

    QuestBook book{0};

    void ChekQuestTask(); // the hero talks to him, with nothing to hand over
    void Accept(int number);
    std::optional<int> Current() const; // the errand that is offered or runs
    const Task* Sought() const;         // the errand whose thing he doesn't carry
    std::optional<int> Lost() const;    // the last errand, if it came to nothing
    double PauseLeft() const;           // seconds
    int LeftBeforePause() const;        // errands
    bool SeeksHere() const;             // what he wants lies in this place
    bool IsFoundQuestItem(ItemName item) const;
    void FindThing(int number); // the hero has it: what follows on this errand can be given from now on
    int GetBlueprint();         // by which he takes what was found; -1: nothing yet
    void QuestFinish();         // he has it
    void QuestDelete();         // the running one, after a death: it can be taken again

    int NumberQuests() const; // open ones, whoever gave them
    int NumberTasks() const;  // of this day

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(Quest, (rt::Component))

private:
    void GetQuestList();
    void CreateQuestList();
    void OpenTaskWnd();
    std::optional<int> GenerateQuest();
    bool QuestExist() const;
    void EndOverdue();
    void GiveUp(int number);
    void Found(ItemName item);
    void AddQuestItemInBox();
    void MissWhatIsLost();

    int finishedQuestIndex = -1; // that is being handed over
    bool addition = false;       // the things that are asked for are still to be put into their boxes
};

} // namespace game
