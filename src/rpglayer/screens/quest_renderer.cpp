#include "rpglayer/quests/player_quest_manager.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/panels.hpp"
#include "runtime/text/log.hpp"

namespace game::rpg {
using namespace rt;

void QuestRenderer::Draw(const std::vector<Ref<QuestBase>>& quests, const std::string& headertext,
                         QuestRenderMode mode) {
    if (!Show)
        return;
    Begin({300, 380});
    if (CloseButton(190, 330)) {
        Show = false;
        step = 0;
    } else if (step == 1) {
        DrawQuest();
    } else {
        DrawList(quests, mode);
    }
    End(310, headertext);
}

void QuestRenderer::DrawList(const std::vector<Ref<QuestBase>>& quests, QuestRenderMode mode) {
    const auto height = static_cast<float>(40 * quests.size());
    scrollPosition = Gui::BeginScroll({0, 40, 300, 290}, scrollPosition, {0, 50, 280, height});
    float y = 50;
    for (const auto& quest : quests) {
        if (!quest)
            continue;
        quest->Info();
        const bool taken = mode == QuestRenderMode::Active;
        if (Gui::Button({10, y, 275, 35}, taken ? quest->QuestDisplay : quest->QuestName)) {
            currentQuestShowing = quest;
            step = 1;
            if (!taken)
                Log::Info("{}", quest->object->Name());
        }
        y += 40;
    }
    Gui::EndScroll();
}

void QuestRenderer::DrawQuest() {
    auto* log = FindFirst<PlayerQuestManager>();
    if (!log || !currentQuestShowing) {
        step = 0;
        return;
    }
    const bool taken = log->QuestHavedCheck(*currentQuestShowing);
    if (taken)
        currentQuestShowing = log->GetExistQuest(*currentQuestShowing);
    QuestBase& quest = *currentQuestShowing;
    const bool done = taken && quest.IsSuccess;
    const Gui::Style title{.fontSize = 16, .text = {0, 0, 0, 1}, .align = Align::UpperLeft};
    const Gui::Style plain{.fontSize = 16, .align = Align::UpperLeft};
    Gui::Label({20, 50, 280, 200}, Caption("Quest ") + quest.QuestName, &title);
    Gui::Label({20, 80, 260, 120}, done ? quest.FinishText : quest.Description, &plain);
    if (!Gui::Button({10, 330, 100, 40}, Caption(done ? "Complete" : taken ? "Abandoned" : "Accept")))
        return;
    if (done)
        log->QuestCompleteCheck(quest);
    else if (taken)
        log->RemoveQuest(quest);
    else
        log->AddQuest(quest);
    Show = false;
    step = 0;
}

} // namespace game::rpg
