// The HUD's way to the windows, and the badges that call there.
#include "building/building_assistant.hpp"
#include "characters/hunted.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/player_state.hpp"
#include "core/presses.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_auto_play.hpp"
#include "hud/hud_windows.hpp"
#include "hud/journal/note_window.hpp"
#include "hud/menu_exit.hpp"
#include "hud/status.hpp"
#include "quests/errands/quest.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/windows/quest_list.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "store/energy_refill.hpp"

namespace game {
using namespace rt;

void Status::OpenBagWnd() {
    HudWindows::Bag();
}

void Status::OpenSettingsWnd() {
    if (BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode)
        BuildingAssistant::Instance->HideBuildingMode();
    if (SettingsPanel)
        SettingsPanel->Show();
}

void Status::OnRulesWnd() {
    Presses::Made(Press::Rules);
}

void Status::OnStore() {
    Game::OpeningStore("Basket button", "");
    Presses::Made(Press::Store);
}

void Status::OnCrafting() {
    if (!HudWindows::Crafting())
        AddQuestMessage(Locale::TextOr("HUD/NoCrafting", "There is nothing to craft with here"));
    Presses::Made(Press::Crafting);
}

// The radio's story comes first for a beginner, the tasks of the day for all others.
void Status::OnQuest() {
    constexpr int beginner = 9; // last level, and last of the story's quests
    const bool story = MiaQuests::Instance && PlayerState::Instance &&
                       PlayerState::Instance->LVL <= beginner &&
                       MiaQuests::Instance->GetCurrentQuestStatus(MiaQuestStatus::Agree) <= beginner;
    Quest::OpenListWnd(story ? ToggleType::Quest : ToggleType::Task);
}

void Status::OnNote() {
    const int found = NoteWindow::kNotesCounter.Get() + 1;
    if (found > NoteWindow::NONES_MAX)
        return;
    NoteWindow::kNotesCounter.Set(found);
    unread_ = found;
    ReadInPeace();
}

// Its page would cover whoever comes for him, what Mia says meanwhile, and a box that he is emptying.
void Status::ReadInPeace() {
    constexpr double peace = 4; // seconds: the next one may be on his way
    const auto* hero = Hunted::Instance.Get();
    if (hero && (hero->IsDead() || hero->HuntingEnemiesCount > 0))
        troubled_ = Time().now;
    const auto* byHimself = TheHero::Get<HeroAutoPlay>();
    const bool waits = unread_ > 0 && unread_ == NoteWindow::kNotesCounter.Get(); // none in a game begun anew
    if (!waits || Time().now - troubled_ < peace || (byHimself && byHimself->AutoFlag()) || Time().scale < 1)
        return;
    const auto* journal = FindFirst<QuestList>();
    if (MenuExit::AnyOpen() && !(journal && journal->window->shown))
        return;
    unread_ = 0;
    Quest::OpenListWnd(ToggleType::Note);
}

void Status::ShowCounters() {
    HudWindows::ShowCounters(ShopCounter, QuestCounterAll);
}

void Status::OnSetCountBlueprints() {
    StatResearchPointChanged();
    HudWindows::ShowBlueprints(BlueprintsCounter);
}

// At home he rests better on what he has built.
void Status::CheckEnergyBuff() {
    if (!energyBuff)
        return;
    const int more = ActiveSceneName() == GameScenes::home ? EnergyRefill::MoreAtHome() : 0;
    energyBuff->SetActive(more > 0);
    if (const Object* text = energyBuff->FindBelow("HP"))
        text->Get<Text>()->SetText("+" + std::to_string(more) + "%");
}

} // namespace game
