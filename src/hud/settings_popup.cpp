/*
 * Joins the settings window to its panel: opening clears the changed flag and names the place,
 * closing sends the flag out through Closed. Whatever switches a setting in between has to raise
 * settingsChanging, or the listeners are told that nothing changed.
 */
#include "hud/settings_popup.hpp"

#include "core/cloud_save_controller.hpp"
#include "core/game_scenes.hpp"
#include "core/visited_place.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SettingsPopup)

void SettingsPopup::OnCreate() {
    Instance = this;
    auto* panel = object->Get<Panel>();
    if (!panel)
        return;
    panel->shownEvent.Add(*this, [this] {
        settingsChanging = false;
        ShowPlace();
    });
    panel->hiddenEvent.Add(*this, [this] { Closed(settingsChanging); });
}

void SettingsPopup::ShowPlace() const {
    const std::string stored = kLocNameLocalizeKey.Get();
    // The map has no name of its own here, so the text keeps its former term.
    if (!locationName || ActiveSceneName() == GameScenes::map)
        return;
    if (ActiveSceneName() == GameScenes::home)
        locationName->SetTerm("Destinations_Name/Home");
    else if (!stored.empty())
        locationName->SetTerm(stored);
}

void SettingsPopup::OnClickButtonSave() {
    CloudSaveController::SaveGame(true);
}

} // namespace game
