/*
 * Keeps the quests that were taken from acceptance to reward, stores them under a name and draws
 * them as a list. The shared log does the work, while the two logs derived from it decide what
 * counts as already held, by kind or by the very object, and where news appears. On each update
 * the log looks for a player if it has none, drops quests that no longer exist and lets the rest
 * refresh their progress, which the drawing then reads. Payment needs a quest that is both in the
 * list and marked as done, and takes it out of the list.
 */
#include "rpglayer/quests/player_quest_manager.hpp"

#include "core/player_prefs_extend.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/floating_text.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/text_lists.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(PlayerQuestManager)
REGISTER_COMPONENT(RpgQuestManager)

static void DrawLines(const std::vector<QuestBase*>& quests, float left, Align align) {
    float width = 0;
    bool done = false;
    Gui::Style style{.fontSize = 16, .align = align};
    for (const QuestBase* quest : quests) {
        width = std::max(width, Gui::LabelSize(quest->QuestDisplay, &style).x + 20);
        done |= quest->IsSuccess;
    }
    const std::string where = done ? Caption("Get your reward: Quests") : "";
    width = std::max(width, Gui::LabelSize(where, &style).x + 20);
    // The labels span 300 from left. On the right side the plate ends 10 beyond them and grows
    // leftwards with the text; on the left side it starts 10 before them.
    const float x = align == Align::UpperRight ? left + 310 - width : left - 10;
    // done counts as one more line, for the hint about the reward. Two quests, one of them done,
    // make 4 lines and a plate 126 high.
    const auto lines = static_cast<float>(quests.size() + 1 + done);
    Gui::Picture({x, 102, width, 30 * lines + 6}, "bar", {0, 0, 0, 0.45f}); // readable on grass too
    Gui::Label({left, 110, 300, 30}, Caption("Quests"), &style);
    float y = 140;
    for (const QuestBase* quest : quests) {
        style.text = quest->IsSuccess ? Colour{0.1f, 1, 0.1f, 1} : Colour{1, 0.85f, 0.05f, 1};
        Gui::Label({left, y, 300, 30}, quest->QuestDisplay, &style);
        y += 30;
    }
    style.text = {};
    Gui::Label({left, y, 300, 30}, where, &style);
}

std::vector<QuestBase*> QuestLog::Living() const {
    std::vector<QuestBase*> living;
    for (const auto& quest : Quests)
        if (quest)
            living.push_back(quest.Get());
    return living;
}

// Finds the held quest of the same kind by comparing the addresses of the type records, and hands
// back the given quest when none is held.
QuestBase& QuestLog::GetExistQuest(QuestBase& refQuest) const {
    for (QuestBase* held : Living())
        if (&held->Type() == &refQuest.Type())
            return *held;
    return refQuest;
}

void QuestLog::AddQuest(QuestBase& quest) {
    if (QuestHavedCheck(quest) || !Player)
        return;
    Log::Info("Add Quest {}", quest.QuestName);
    if (quest.Player)
        addText(Caption("Quest ") + quest.QuestName + Caption(" Accepted"), NewsPlace(quest));
    // Starts the progress afresh, which is why a quest already held is turned away above: taking
    // it again would lose its count.
    quest.Initialize(*Player);
    Quests.emplace_back(quest);
}

void QuestLog::RemoveQuest(QuestBase& quest) {
    if (!QuestHavedCheck(quest))
        return;
    Log::Info("Remove Quest {}", quest.QuestName);
    // Compares the object itself, not its kind, so pass the held quest, as GetExistQuest finds it.
    std::erase(Quests, &quest);
}

void QuestLog::ReadEventMessage(const std::string& message) {
    for (QuestBase* quest : Living())
        quest->ActioneMessage(message);
}

void QuestLog::QuestCompleteCheck(QuestBase& quest) {
    Log::Info("Quest Check");
    if (!quest.IsSuccess || std::ranges::none_of(Quests, [&](auto& held) { return held == &quest; }))
        return;
    quest.Rewarded();
    if (quest.Player)
        addText(Caption("Quest Complete"), NewsPlace(quest));
    // Taken out before HandedIn is raised, so listeners find it gone and a second call with it
    // pays nothing.
    std::erase(Quests, &quest);
    HandedIn();
}

void QuestLog::addText(const std::string& text, Vec3 position) {
    if (!TextFloating)
        return;
    if (auto* label = Instantiate(*TextFloating, position, FromYaw(0)).Get<FloatingText>())
        label->Text = text;
}

void QuestLog::SaveQuests(const std::string& name) {
    std::string kinds;
    for (QuestBase* quest : Living()) {
        quest->SaveQuest(name);
        kinds += std::string(quest->Type().record.name) + "|";
    }
    Log::Info("Name Quests {}", kinds);
    PlayerPrefsExtend::SetString("QUEST_" + name, kinds);
}

void QuestLog::LoadQuests(const std::string& name) {
    Quests.clear();
    for (const std::string& kind : Parts(PlayerPrefsExtend::GetString("QUEST_" + name), '|')) {
        if (kind.empty())
            continue;
        const ComponentType* type = QuestKind(kind);
        if (!type) {
            Log::Warning("There is no quest {}", kind);
            continue;
        }
        Log::Info("Add quest {}", kind);
        // QuestKind answers only with types derived from QuestBase, and this cast relies on that.
        Quests.emplace_back(static_cast<QuestBase&>(Create(kind).Add(*type)));
    }
    for (QuestBase* quest : Living()) {
        quest->LoadQuest(name);
        // Neither the texts nor IsSuccess are stored, so both are worked out again once the
        // progress is read.
        quest->Info();
        quest->Checking();
    }
}

void QuestLog::OnUpdate() {
    if (!Player)
        Player = FindFirst<PlayerManagerDB>();
    std::erase_if(Quests, [](auto& quest) { return !quest; });
    for (QuestBase* quest : Living()) {
        // Quests made by LoadQuests have not been through Initialize and get their player here.
        quest->Player = Player;
        quest->UpdateQuest();
    }
}

// --- the player's

bool PlayerQuestManager::QuestHavedCheck(const QuestBase& quest) const {
    return std::ranges::any_of(Living(), [&](auto* held) { return &held->Type() == &quest.Type(); });
}

// quest.Player must be set; AddQuest and QuestCompleteCheck test it before they ask for the place.
Vec3 PlayerQuestManager::NewsPlace(const QuestBase& quest) const {
    return quest.Player->object->transform.Position();
}

void PlayerQuestManager::DrawQuestList() {
    const auto quests = Living();
    if (quests.empty())
        return;
    DrawLines(quests, Width() - 350, Align::UpperRight);
}

// --- the older log

bool RpgQuestManager::QuestHavedCheck(const QuestBase& quest) const {
    return std::ranges::any_of(Quests, [&](auto& held) { return held == &quest; });
}

void RpgQuestManager::OnStart() {
    for (QuestBase* quest : Living())
        QuestPreparing(*quest);
}

void RpgQuestManager::OnGui() {
    const auto quests = Living();
    if (!quests.empty())
        DrawLines(quests, 50, Align::UpperLeft);
    // Starts and steps like the rows in DrawLines, so that a button stands beside its quest.
    float y = 140;
    for (QuestBase* quest : quests) {
        if (Gui::Button({250, y, 50, 20}, Caption("Info"))) {
            currentQuestShowing = quest;
            showQuest = true;
        }
        y += 30;
    }
    if (showQuest && currentQuestShowing)
        DrawWindow();
}

void RpgQuestManager::DrawWindow() {
    QuestBase& quest = *currentQuestShowing;
    const Gui::Box window{Width() / 2 - 150, Height() / 2 - 100, 300, 200};
    Gui::Panel(window, Caption("Quest ") + quest.QuestName);
    Gui::BeginGroup(window);
    Gui::Label({10, 30, 280, 120}, quest.Description);
    if (Gui::Button({10, 160, 80, 25}, Caption("Abaddon"))) {
        RemoveQuest(quest);
        showQuest = false;
    }
    if (Gui::Button({210, 160, 80, 25}, Caption("Close")))
        showQuest = false;
    Gui::EndGroup();
}

} // namespace game::rpg
