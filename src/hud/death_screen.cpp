/*
 * Fills and shows the window that comes up at the hero's death, and takes it down again once he is
 * revived on the spot. Showing it closes other windows, silences the background music, brings the
 * reanimator signs up to date and leaves building mode. A revival that succeeds hides the window
 * and lets the music sound again; one that is refused changes nothing here.
 */
#include "hud/death_screen.hpp"

#include "building/building_assistant.hpp"
#include "core/player_death.hpp"
#include "core/player_state.hpp"
#include "hero/after_death.hpp"
#include "hud/menu_exit.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"
#include "sound/background_music.hpp"

#include <boost/algorithm/string/replace.hpp>

namespace game {
using namespace rt;

void DeathScreen::Write(const char* text, const std::string& value) const {
    const Object* found = deathPopUp ? deathPopUp->object->FindBelow(text) : nullptr;
    if (auto* shown = found ? found->Get<Text>() : nullptr)
        shown->SetText(value);
}

// The killer is looked up as a term of its own, "Butcher" as "Death_Popup/Of_Butcher", and goes
// into the sentence as it was passed where there is no such term.
void DeathScreen::ShowKiller(const std::string& killer) {
    const Object* found = deathPopUp ? deathPopUp->object->FindBelow("Alive") : nullptr;
    if (auto* label = found ? found->Get<LocalisedText>() : nullptr) {
        label->SetParameter("killer", Locale::TextOr("Death_Popup/Of_" + killer, killer), false);
        label->SetTerm("Death_Popup/By");
    }
}

void DeathScreen::ShowTimeAlive(const std::string& alive) {
    Write("aliverecTextTime", alive);
}

void DeathScreen::ShowDeathPopup() {
    MenuExit::CloseAll(); // some would lie over it
    if (deathPopUp) {
        deathPopUp->Show();
        if (AudioSource* voice =
                AudioSettings::Instance().SetMixerSound(deathPopUp->object->Get<AudioSource>()))
            voice->Play();
    }
    // Holds on after this call; in this class ReanimateStart is what clears it.
    BackgroundMusicManager::isSilent = true;
    SetCountReanimator(PlayerState::Reanimator());
    if (BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode)
        BuildingAssistant::Instance->HideBuildingMode();
}

void DeathScreen::UpdateCountDroneDeadPopUp() {
    if (callDrone) // pale without one, yet it leads to where they are sold
        callDrone->alpha = PlayerState::Reanimator() > 0 ? 1 : 0.4f;
    // Without a translation the fallback is the bare placeholder, so the number still shows.
    Write("HelpTextReanimate",
          boost::replace_all_copy(Locale::TextOr("Death_Popup/HelpTextReanimate_Label", "{0}"), "{0}",
                                  std::to_string(PlayerState::Reanimator())));
}

void DeathScreen::SetCountReanimator(int count) {
    if (textReanimator) {
        textReanimator->object->SetActive(count > 0);
        if (auto* sign = textReanimator->object->GetInParents<CanvasGroup>()) // his first death explains it
            sign->alpha = count > 0 && kDieCounts.Exists() ? 1 : 0; // also when they are counted anew
        if (count > 0)
            textReanimator->SetText(std::to_string(count));
    }
    // Outside the test above, so the button and the help text follow the count even where there is
    // no textReanimator.
    UpdateCountDroneDeadPopUp();
}

void DeathScreen::ReanimateStart() {
    // Has to come first: while it is refused, the window must stay, as it also offers the way
    // home.
    if (!AfterDeath::CallDrone(spawnPointDrone))
        return;
    if (deathPopUp)
        deathPopUp->Hide();
    BackgroundMusicManager::isSilent = false;
}

} // namespace game
