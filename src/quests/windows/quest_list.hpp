#pragma once

#include "inventory/ui_window.hpp"
#include "quests/errands/quest.hpp"
#include "quests/windows/quest_texts.hpp"

namespace rt {
class Image;
class Text;
class Toggle;
} // namespace rt

namespace game {

class GoldQuestion;

// A quest in the list. A touch shows all about it.
class QuestItem : public rt::Component {
public:
    rt::Ref<rt::Text> description, timer;
    rt::Ref<rt::Image> icon;
    rt::Ref<rt::Object> tick, chosen;

    void Show(const QuestEntry& quest, bool isChosen);
    void Choose(); // by the row's button
    DESCRIBE(QuestItem, (rt::Component), description, timer, icon, tick, chosen, Choose)

private:
    QuestEntry quest_;
};

// All that the player has taken on, and what to do next for it. The tab "Tabs/Tasks" turns up the page
// "Tasks" beside "Tabs". Tabs without a page are hidden, and so is a single one; asked for, they turn up the
// quests.
class QuestList : public rt::Component {
public:
    static inline rt::Signal<int> Opened; // with so many quests

    rt::Ref<rt::Panel> window;
    std::vector<rt::Ref<rt::Toggle>> toggles; // by ToggleType
    rt::Ref<rt::Object> content, questItem;   // the rows of the page of quests, and what they are made of
    rt::Ref<rt::Text> avatarName, description, goal, prizeText, gold;
    rt::Ref<rt::Image> avatarImage, prizeImage;
    rt::Ref<rt::Text> tasksCounter, questCounter; // on the tabs: how many are open
    rt::Ref<rt::Object> way; // the button that shows the goal on the map of the world; only there
    rt::Ref<rt::Object> raidersButtons, buttonComplete, buttonSkip; // to hand over, and to be spared for gold
    rt::Ref<rt::Text> skipPrice;
    rt::Ref<rt::Panel> dialog;           // why nothing is handed over here
    rt::Ref<GoldQuestion> question;      // before he does it
    bool flagDialogueWithRaider = false; // the list was opened by their boss, until it closes

    void OnToggle(ToggleType page);
    void ShowTask(const QuestEntry& quest);
    void ShowWay();
    void OnGoldStore();
    void AskToSkip();
    void RaiderQuestSkip();
    void RaiderQuestFinish();
    void RaidersQuestsReject();

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(QuestList, (rt::Component), window, toggles, content, questItem, avatarName, description, goal,
             prizeText, avatarImage, prizeImage, tasksCounter, questCounter, way, gold, raidersButtons,
             buttonComplete, buttonSkip, skipPrice, dialog, question, ShowWay, OnGoldStore, AskToSkip,
             RaiderQuestSkip, RaiderQuestFinish, RaidersQuestsReject)

private:
    rt::Object* Page(std::size_t toggle) const;
    void ShowQuestList();
    void AfterRaiders(); // one of their tasks is done
    QuestEntry chosen_;
    double shownAt_ = 0; // real seconds: the time left goes on
};

} // namespace game
