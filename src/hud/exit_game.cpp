/*
 * Answers the back key and asks whether to end the game. A press is spent on the first thing that
 * applies: the topmost window, then building mode, and at last the question. As the question comes
 * up it saves, and chooses its words by whether that worked and where the next start leads.
 */
#include "hud/exit_game.hpp"

#include "building/building_assistant.hpp"
#include "core/first_steps.hpp"
#include "core/game_scenes.hpp"
#include "core/saving.hpp"
#include "hud/menu_exit.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/view.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ExitGame)

bool ExitGame::AsksBeforeLoss() {
    const auto* exit = FindFirst<ExitGame>();
    auto* question = exit && exit->Exit_popup ? exit->Exit_popup->Get<Panel>() : nullptr;
    // Saves only if the question can be asked and isn't up yet. A second attempt to close finds it
    // shown and gets false, so the game can end though saving fails.
    if (!question || question->shown || PlayerPrefsExtend::Save())
        return false;
    question->Show();
    return true;
}

void ExitGame::Exit() {
    World::Current().Quit(); // saves all
    Decided("Exit");
}

void ExitGame::Stay() {
    if (auto* panel = Exit_popup ? Exit_popup->Get<Panel>() : nullptr)
        panel->Hide();
    Decided("Cancel");
}

void ExitGame::OnCreate() {
    if (auto* panel = Exit_popup ? Exit_popup->Get<Panel>() : nullptr)
        panel->shownEvent.Add(*this, [this] {
            const bool saved = PlayerPrefsExtend::Save(); // or he would leave in the belief that all is safe
            const std::string next = SceneOfNextStart();
            // A failed save outranks the place, and a scene that is neither map nor home gets the
            // bunker's words.
            if (nextStart)
                nextStart->SetTerm(!saved                     ? "Exit_Popup/Text_Unsaved"
                                   : next == GameScenes::map  ? "Exit_Popup/Text"
                                   : next == GameScenes::home ? "Exit_Popup/Text_Home"
                                                              : "Exit_Popup/Text_Bunker");
        });
}

void ExitGame::OnUpdate() {
    if (!Input::KeyDown("Escape"))
        return;
    if (MenuExit::CloseTopmost())
        return;
    BuildingAssistant* assistant = BuildingAssistant::Instance.Get();
    if (assistant && assistant->isBuildingMode) {
        assistant->HideBuildingMode();
        return;
    }
    // Tested last, so a late key still closes a window or ends building, but doesn't raise the
    // question.
    if (BackKeyCameLate())
        return;
    for (const Ref<Object>& shown : {Exit_popup, BlackBg})
        if (auto* panel = shown ? shown->Get<Panel>() : nullptr)
            panel->Show();
        else if (shown)
            shown->SetActive(true);
}

} // namespace game
