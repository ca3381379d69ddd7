#include "hud/death_screen.hpp"

#include "analytics/analytics_manager.hpp"
#include "building/building_assistant.hpp"
#include "core/game_manager.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "hero/drone_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "quests/quest.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"
#include "sound/background_music.hpp"

#include <boost/algorithm/string/replace.hpp>

#include <algorithm>

namespace game {
using namespace rt;

namespace {

// "1 d 2 h 3 m 5 s"; days and hours only when there are any.
std::string TimeAlive(std::int64_t seconds) {
    struct Unit {
        std::int64_t value;
        const char *term, *otherwise;
        bool always;
    };
    const Unit units[] = {{seconds / 86400, "Death_Popup/Day_Char", "d", false},
                          {seconds / 3600 % 24, "Death_Popup/Hour_Char", "h", false},
                          {seconds / 60 % 60, "Death_Popup/Minute_Char", "m", true},
                          {seconds % 60, "Death_Popup/Second_Char", "s", true}};
    std::string text;
    for (const Unit& unit : units)
        if (unit.always || unit.value > 0)
            text += (text.empty() ? "" : " ") + std::to_string(unit.value) + " " +
                    Locale::TextOr(unit.term, unit.otherwise);
    return text;
}

} // namespace

void DeathScreen::Write(const char* text, const std::string& value) const {
    const Object* found = deathPopUp ? deathPopUp->object->FindBelow(text) : nullptr;
    if (auto* shown = found ? found->Get<Text>() : nullptr)
        shown->SetText(value);
}

// One order fits: the corpse in the place holds what the bag held, so that has to leave the store first, and
// with "Die" set nothing writes it there again.
void DeathScreen::SaveAfterDeath() {
    if (GameManager::Instance)
        GameManager::Instance->SaveInventory();
    if (LocationSaverLoader* place = LocationSaverLoader::Instance.Get()) {
        place->DeleteInventory();
        place->SaveLocation("");
    }
    const DateTime now = TrustedClock::LocalNow();
    const std::string alive =
        TimeAlive(std::max<std::int64_t>(0, now.ToUnix() - GameManager::dateLiveInGame().ToUnix()));
    Write("aliverecTextTime", alive);
    GameManager::SetDateLiveInGame(now);
    PlayerPrefsX::SetBool("Die", true);
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->GameplaySurviveTime(alive);
}

void DeathScreen::ShowDeathPopup() {
    if (deathPopUp) {
        deathPopUp->Show();
        if (AudioSource* voice =
                AudioSettings::Instance().SetMixerSound(deathPopUp->object->Get<AudioSource>()))
            voice->Play();
    }
    BackgroundMusicManager::isSilent = true;
    UpdateCountDroneDeadPopUp();
    if (BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode())
        BuildingAssistant::Instance->HideBuildingMode();
    const LocationSettings* place = LocationSettings::Instance.Get();
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    if (!place || !place->ReanimatePosition || !hero)
        return;
    auto* agent = hero->object->Get<NavAgent>();
    if (agent)
        agent->SetEnabled(false);
    hero->object->transform.SetPosition(place->ReanimatePosition->transform.Position());
    if (agent)
        agent->SetEnabled(true);
}

void DeathScreen::UpdateCountDroneDeadPopUp() {
    if (callDrone) // pale without one, yet it leads to where they are sold
        callDrone->alpha = PlayerState::Reanimator() > 0 ? 1 : 0.4f;
    Write("HelpTextReanimate",
          boost::replace_all_copy(Locale::TextOr("Death_Popup/HelpTextReanimate_Label", "{0}"), "{0}",
                                  std::to_string(PlayerState::Reanimator())));
}

void DeathScreen::SetCountReanimator(int count) {
    if (textReanimator) {
        textReanimator->object->SetActive(count > 0);
        if (count > 0)
            textReanimator->SetText(std::to_string(count));
    }
    UpdateCountDroneDeadPopUp();
}

void DeathScreen::ReanimateStart() {
    GameManager* hub = GameManager::Instance.Get();
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    const Object* drone = LoadTemplate("Drone/Drone");
    if (!hub || !hero || !hero->IsDead() || !drone || FindFirst<DroneController>())
        return;
    const int left = PlayerState::Reanimator() - 1;
    if (left < 0)
        return GameManager::OpenStore("buy reanimator", "medicine");
    hub->SaveReanimator(left);
    SetCountReanimator(left);
    Instantiate(*drone, hero->object->transform.Position() + spawnPointDrone, Quat(1, 0, 0, 0));
    if (deathPopUp)
        deathPopUp->Hide();
    BackgroundMusicManager::isSilent = false;
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->ReanimateTap();
}

void DeathScreen::LoadHomeLocationAfterDeath() {
    GameManager* hub = GameManager::Instance.Get();
    auto* hero = PlayerMainCharacterController::Instance.Get();
    if (!hub || !hero || !hero->IsDead())
        return;
    if (!PlayerPrefsExtend::HasKey("TimeAtHome"))
        GameManager::WriteTimestamp("TimeAtHome", TrustedClock::LocalNow());
    InventoryManager::RemoveAllItemsInventory();
    InventoryManager::RemoveAllCurrentEquippableItems();
    if (Quest::Instance)
        Quest::Instance->QuestDelete();
    hub->Recover();
    hub->SetCurrentLocation("Level01");
    hub->difficulty = DifficultyType::None;
    hero->Ressurect();
    LoadScene("Level01");
    if (AnalyticsManager::Instance)
        AnalyticsManager::Instance->ResurrectTap();
}

} // namespace game
