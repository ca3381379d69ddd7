// What the adventurer says: what he wants, or why he wants nothing.
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/errands/quest.hpp"
#include "quests/place_on_map.hpp"
#include "quests/windows/quest_marks.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"

#include <cmath>

namespace game {
using namespace rt;

class QuestTask : public Component {
public:
    Ref<Panel> window;
    Ref<Text> title, danger, description, goal;
    Ref<Image> icon;

    void Agree() {
        // The window closes even when there is no Quest to accept the errand.
        if (Quest::Instance)
            Quest::Instance->Accept(i);
        window->Hide();
    }

    void OnCreate() override {
        Quest::Offered.Add(*this, [this](int index) { QuestInfo(index); });
    }
    DESCRIBE(QuestTask, (Component), window, title, danger, description, goal, icon, Agree)

private:
    // Quest::Instance must exist here, since the errand is read from its book without a check. The
    // index is kept for Agree, which accepts the errand shown last; a newer offer replaces it.
    void QuestInfo(int index) {
        i = index;
        const Task& errand = Quest::Instance->book[index];
        title->SetText(PlaceName(errand.location));
        const DangerLook look = DangerAt(errand.location);
        danger->SetText(look.text);
        danger->colour = look.colour;
        description->SetText(Description(errand));
        goal->SetText(Goal(errand));
        icon->sprite = ItemManager::database()[errand.item.index].icon;
        window->Show();
    }
    // No errand has been shown yet.
    int i = -1;
};
REGISTER_COMPONENT(QuestTask)

class QuestDialog : public Component {
public:
    Ref<Panel> window;
    Ref<Text> dialog;

    void OnCreate() override {
        Quest::Answer.Add(*this, [this](const std::string& term) { Message(term); });
    }
    DESCRIBE(QuestDialog, (Component), window, dialog)

private:
    void Message(const std::string& term) {
        // Part hours round up: 3601 seconds read as 2 hours and 1 second as 1, so a pause that
        // still runs never reads as 0. lround turns the whole double into an integer, as to_string
        // would print the double as 2.000000.
        const double hours = std::ceil(Quest::Instance->PauseLeft() / 3600);
        dialog->SetText(Locale::Fill(Locale::TextOr(term, ""), "hours", std::to_string(std::lround(hours))));
        window->Show();
    }
};
REGISTER_COMPONENT(QuestDialog)

} // namespace game
