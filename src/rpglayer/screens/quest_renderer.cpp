/*
 * Draws either a list of quests or a single one, for the player's own quests and a trader's offers
 * alike. The view follows step: a press in DrawList stores the quest and sets it to 1, and
 * DrawQuest passes the player's choice on to PlayerQuestManager, closes the panel and sets it back
 * to 0. Both ask that manager whether a quest is already taken.
 */
#include "rpglayer/quests/player_quest_manager.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/panels.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/log.hpp"

namespace game::rpg {
using namespace rt;

void QuestRenderer::Draw(const std::vector<Ref<QuestBase>>& quests, const std::string& headertext,
                         QuestRenderMode mode) {
    if (!Show)
        return;
    Begin({300, 380});
    // Closing replaces the content for this call, but End still has to run for the Begin above.
    // With step at 0 the panel comes up with the list next time.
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
    const bool own = mode == QuestRenderMode::Active;
    if (own && quests.empty())
        Gui::Label({20, 60, 260, 200}, Caption("You have no quests. The trader gives some."));
    const auto* log = FindFirst<PlayerQuestManager>();
    // Each quest takes 40, so five make 200. Null entries count here but take no row below, which
    // only leaves some room at the end.
    const auto height = static_cast<float>(40 * quests.size());
    scrollPosition = Gui::BeginScroll({0, 40, 300, 290}, scrollPosition, {0, 50, 280, height});
    float y = 50;
    for (const auto& quest : quests) {
        if (!quest)
            continue;
        quest->Info();
        const bool taken = log && log->QuestHavedCheck(*quest);
        // Without a log, taken is false, so log isn't followed when null, and GetExistQuest is
        // asked only for a quest the log has.
        const bool done = taken && log->GetExistQuest(*quest).IsSuccess;
        const Gui::Style look{.back = done    ? Colour{0.1f, 0.45f, 0.15f, 0.95f}
                                      : taken ? Colour{0.13f, 0.17f, 0.23f, 0.9f}
                                              : Colour{0.3f, 0.36f, 0.42f, 0.95f}};
        if (Gui::Button({10, y, 275, 35}, own ? quest->QuestDisplay : quest->QuestName, &look)) {
            currentQuestShowing = quest;
            step = 1;
            if (!own)
                Log::Info("{}", quest->object->Name());
        }
        y += 40;
    }
    Gui::EndScroll();
}

void QuestRenderer::DrawQuest() {
    auto* log = FindFirst<PlayerQuestManager>();
    // Falls back to the list, which is drawn from the next call on.
    if (!log || !currentQuestShowing) {
        step = 0;
        return;
    }
    const bool taken = log->QuestHavedCheck(*currentQuestShowing);
    // Switches from the quest that was picked, which may be a trader's, to the log's own entry, so
    // that IsSuccess and the texts below come from there. The reference has to be taken after
    // this.
    if (taken)
        currentQuestShowing = log->GetExistQuest(*currentQuestShowing);
    QuestBase& quest = *currentQuestShowing;
    const bool done = taken && quest.IsSuccess;
    const Gui::Style title{.fontSize = 16, .text = {0, 0, 0, 1}, .align = Align::UpperLeft};
    const Gui::Style plain{.fontSize = 16, .align = Align::UpperLeft};
    Gui::Label({20, 50, 280, 200}, Caption("Quest ") + quest.QuestName, &title);
    Gui::Label({20, 80, 260, 120}, done ? quest.FinishText : quest.Description, &plain);
    if (taken && !done) {
        const Gui::Style small{.fontSize = 13, .align = Align::LowerLeft};
        Gui::Label({12, 270, 270, 55}, Caption("To abandon it loses what you have done for it."), &small);
    }
    // One button serves three cases, and its caption follows the same two flags as the call below:
    // done completes, taken but not done removes, not taken adds.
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
