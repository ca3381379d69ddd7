/*
 * Books the hero's death and carries out the two ways back from it. Save marks him dead in
 * storage, deletes the stored inventory and reports how long he lived. CallDrone and GoHome both
 * refuse unless the hero is dead; the first sends a drone to where he lies, the second empties his
 * inventory, revives him and loads the home scene. Other code follows along through the signals.
 */
#include "hero/after_death.hpp"

#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/saving.hpp"
#include "hero/drone_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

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
    // Each value is what the larger units leave over. With the default letters 3605 seconds give
    // "1 h 0 m 5 s", and 5 seconds give "0 m 5 s".
    const Unit units[] = {{seconds / kSecondsADay, "Death_Popup/Day_Char", "d", false},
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

void AfterDeath::Save() {
    // Has a name so that it lives to the end of the function and spans all the writes below.
    const PlayerPrefsExtend::OneCommit together;
    kDie.Set(true); // from now on nothing stores what he carried
    LocationSaverLoader::DeleteInventory();
    PlayerPrefsExtend::Save();
    const DateTime now = TrustedClock::LocalNow();
    // A clock that was set back would give a negative time; it counts as 0.
    const std::string alive =
        TimeAlive(std::max<std::int64_t>(0, now.ToUnix() - GameManager::dateLiveInGame().ToUnix()));
    // Only after the time lived has been worked out, which needs the old date. The next life
    // counts from this death.
    GameManager::SetDateLiveInGame(now);
    Saved(alive);
}

bool AfterDeath::CallDrone(Vec3 from) {
    GameManager* hub = GameManager::Instance.Get();
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    const Object* drone = LoadTemplate("Drone/Drone");
    // One drone at a time: while one is in the scene, a second call fails.
    if (!hub || !hero || !hero->IsDead() || !drone || FindFirst<DroneController>())
        return false;
    // Asked last, so the store opens only when a reanimator is all that is lacking. None is taken
    // here.
    if (PlayerState::Reanimator() == 0) {
        Game::OpeningStore("buy reanimator", "medicine");
        return false;
    }
    Instantiate(*drone, hero->object->transform.Position() + from, Quat(1, 0, 0, 0));
    DroneCalled();
    return true;
}

void AfterDeath::GoHome() {
    GameManager* hub = GameManager::Instance.Get();
    auto* hero = PlayerMainCharacterController::Instance.Get();
    if (!hub || !hero || !hero->IsDead())
        return;
    // Has to be asked while the hero still lies there, before he is revived and the scene changes.
    // At home nothing is reported.
    const auto* corpse = hero->object->GetInChildren<BoxTrigger>(true);
    const bool leftThings =
        hub->CurrentLocation() != GameScenes::home && corpse &&
        std::ranges::any_of(corpse->items(), [](const ItemPtr& item) { return item != nullptr; });
    InventoryManager::RemoveAllItemsInventory();
    InventoryManager::RemoveAllCurrentEquippableItems();
    GoingHome();
    hub->Recover();
    MoveHero(SceneToEnter{GameScenes::home});
    hero->Ressurect();
    LoadScene(GameScenes::home);
    // The message waits three seconds, until after the change of scene has been asked for. The
    // lambda captures nothing, as hero and corpse may be gone by then.
    if (leftThings)
        hub->CallLater(
            [] {
                News::Meanwhile(
                    Locale::TextOr("EventShowMessage/Message_ThingsLeft", "My things lie where I fell"));
            },
            3);
}

} // namespace game
